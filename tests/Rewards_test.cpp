#include <gtest/gtest.h>

#include <filesystem>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/CurrencyRewardDisplayService.h"
#include "quarrow/economy/rewards/FloatingPurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/economy/rewards/RewardContainersConfig.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/rewards/TextKeys.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace {

using namespace Features::Economy;
using Features::Boosters::BoostersManager;
using Features::Boosters::BoosterType;

// The box holds 100 coins, an hour of endless life, and a box that stays closed.
class RewardsTest : public testing::Test {
protected:
    RewardsTest() {
        game.UntilScene("2_game");
        ComplexReward boxed;
        boxed.currencyOfferRewards = {{CurrencyType::Coins, 100}};
        boxed.infiniteLifeReward.timeLengthMinutes = 60;
        boxed.containerId = "box";
        RewardContainerDataConfig boxes{
            {{"box", "box", Engine::ToJson(boxed, Engine::JsonStyle::Reward)}, {"broken", "box", "{"}}};
        game.Service<Infrastructure::ConfigProvider>().Get<RewardContainersConfig>().ReplaceData(
            Engine::ToJson(boxes));
        game.Service<Wallet>().Set(CurrencyType::Coins, 0, "test");
    }
    RewardApplyController& Rewards() { return game.Service<RewardApplyController>(); }
    int Coins() { return game.Service<Wallet>().GetCount(CurrencyType::Coins); }
    int Count(BoosterType type) { return game.Service<BoostersManager>().FindModel(type)->CurrentCount(); }
    // Beside those of all popups, to be looked at.
    static std::string Pictures() {
        std::string folder = Engine::ContentFolder::BesideProgram().Root() + "/../popups/";
        std::filesystem::create_directories(folder);
        return folder;
    }
    Engine::SceneObject& Layer() { return game.Service<Infrastructure::MainUIProvider>().OverPopupRoot(); }
    size_t Flying() { return Layer().FindAllBelow<PoolableFloatingPurchaseRewardItemView>(false).size(); }

    GameFixture game;
};

TEST_F(RewardsTest, ReachThePlayerWhole) {
    const int freezes = Count(BoosterType::TimeFreeze), clocks = Count(BoosterType::BonusClock);
    auto reward = RewardUtils::ConvertFromJson(R"({"noAdsIncluded": true,
        "additionalMaxLifeReward": {"amount": 3}, "containerId": "box",
        "currencyOfferRewards": [{"currencyType": "Coins", "amount": 20}, {"amount": 5}],
        "boosterRewards": [{"boosterType": "BonusClockWinStreak", "amount": 1},
                           {"boosterType": "TimeFreeze", "amount": 2}],
        "preBoosterRewards": [{"boosterType": "BonusClock", "amount": 1}],
        "infinitePreBoosterRewards": [{"boosterType": "BoostBottle", "timeLengthMinutes": 30}]})");
    ASSERT_TRUE(reward);

    std::vector<int> incomes;
    auto changes = game.Service<Wallet>().OnChange.Subscribe([&](const Transaction& change) {
        if (change.currency == CurrencyType::Coins && change.reason == "test")
            incomes.push_back(change.amount);
    });
    Rewards().ApplyComplexReward(*reward, "test");
    EXPECT_EQ(incomes, (std::vector{20, 100})) << "first its own, then the box's";
    EXPECT_EQ(Count(BoosterType::TimeFreeze), freezes + 2);
    EXPECT_EQ(Count(BoosterType::BonusClock), clocks + 1);
    auto& boosters = game.Service<BoostersManager>();
    EXPECT_NEAR(boosters.GetInfiniteSecondsLeft(*boosters.FindModel(BoosterType::BoostBottle)), 1800, 5);
    auto& lives = game.Service<LifeController>();
    EXPECT_EQ(lives.LifeAmount(), lives.GetMaxLifeAmount());
    EXPECT_NEAR(lives.GetInfiniteExpiresSeconds(), 3600, 5);
    EXPECT_TRUE(game.Service<Infrastructure::Advertisement>().IsPremium());

    Engine::LogRecorder log;
    Rewards().ApplyComplexReward(*reward, "test");
    EXPECT_TRUE(log.Contains("NoAds offer already purchased!"));
    EXPECT_EQ(Coins(), 240) << "the rest of the reward is given all the same";
}

TEST_F(RewardsTest, MultiplyTheirCurrencies) {
    struct Case {
        int amount;
        float multiplier;
        int credited;
    };
    for (auto [amount, multiplier, credited] :
         {Case{5, 1.5f, 8}, Case{7, 1.5f, 10}, Case{33554433, 1, 33554433},
          Case{2000000000, 2, 2147483647}}) {
        game.Service<Wallet>().Set(CurrencyType::Coins, 0, "test");
        ComplexReward reward;
        reward.currencyOfferRewards = {{CurrencyType::Coins, amount}};
        Rewards().ApplyComplexReward(reward, "test", true, multiplier);
        EXPECT_EQ(Coins(), credited) << amount << " x " << multiplier;
    }
}

TEST_F(RewardsTest, TellWhatIsInTheirBox) {
    ComplexReward reward;
    reward.currencyOfferRewards = {{CurrencyType::Coins, 20}};
    reward.infiniteLifeReward.timeLengthMinutes = 30;
    reward.containerId = "box";
    ComplexReward whole = Rewards().GetRewardDataIncludeContainer(reward);
    ASSERT_EQ(whole.currencyOfferRewards.size(), 2);
    EXPECT_EQ(whole.currencyOfferRewards[1].amount, 100);
    EXPECT_EQ(whole.infiniteLifeReward.timeLengthMinutes, 90);

    for (const char* id : {"", "Box", "broken"}) {
        reward.containerId = id;
        EXPECT_EQ(Rewards().GetRewardDataIncludeContainer(reward).currencyOfferRewards.size(), 1) << id;
    }
}

TEST_F(RewardsTest, OfCurrenciesAloneAreShownInAPopupOfTheirOwn) {
    auto& display = game.Service<CurrencyRewardDisplayService>();
    display.Schedule(CurrencyType::Coins, 500);
    display.Schedule(CurrencyType::Life, 2);
    display.ExecuteScheduled();
    game.Do("until popup CurrencyRewardDisplayPopup");
    game.Run(1);
    game.Do("shot " + Pictures() + "CurrencyRewardDisplayPopup-full.png");
    game.Do("tap Close");
    game.Do("until closed CurrencyRewardDisplayPopup");
    game.Run(3);
    display.ExecuteScheduled();
    game.Run(1);
    EXPECT_FALSE(game.Service<Infrastructure::PopupService>().IsAnyOpened()) << "nothing is shown twice";
}

// What a feature does that gives a reward.
TEST_F(RewardsTest, AreShownCollectedAndFlyOut) {
    auto& visuals = game.Service<RewardVisualDataService>();
    RewardContainerVisualData data = visuals.GetContainerData(R"({"containerId": "box",
        "currencyOfferRewards": [{"currencyType": "Coins", "amount": 1500}],
        "boosterRewards": [{"boosterType": "TimeFreeze", "amount": 2, "dispAm": true},
                           {"boosterType": "SuperMagnet", "amount": 1}],
        "infinitePreBoosterRewards": [{"boosterType": "BonusClock", "timeLengthMinutes": 30,
                                       "isDisplayTimeText": true, "isDisplayInfinityIcon": true}]})");
    std::vector<RewardItemVisualData> items = data.GetAllItems();
    ASSERT_EQ(items.size(), 6) << "four of its own, two of the box";

    Engine::TaskScope tasks;
    bool isCollected = false;
    auto popup = game.Service<Infrastructure::PopupService>().GetAsync<RewardApplyPopup>().Result();
    tasks.Run(popup->ShowAsync(items, "Picnic rewards", "You left these behind. They are yours!",
                               [&] {
                                   isCollected = true;
                                   popup->Close();
                               },
                               {}));
    game.Run(1);
    game.Do("tap Collect");
    EXPECT_FALSE(isCollected) << "the rewards are still coming";
    game.Run(5);
    EXPECT_TRUE(tasks.IsIdle());
    game.Do("shot " + Pictures() + "RewardApplyPopup-full.png");
    game.Do("tap Collect");
    game.Run(1);
    EXPECT_TRUE(isCollected);
    EXPECT_FALSE(popup) << "it is made anew for the next rewards";

    const Engine::Vec2 middle = Layer().GetTransform().Position();
    tasks.Run(visuals.PlayFloatingIconsAsync(data, middle, {}));
    game.Run(0.9f);
    game.Do("shot " + Pictures() + "flying-rewards.png");
    EXPECT_FALSE(tasks.IsIdle());
    game.Run(2);
    EXPECT_TRUE(tasks.IsIdle());
    EXPECT_EQ(Flying(), 0) << "all are back in their pool";

    Engine::CancellationSource leaving;
    tasks.Run(visuals.PlayFloatingIconsAsync(data, middle, leaving.Token()));
    game.Run(0.3f);
    leaving.Cancel();
    EXPECT_EQ(Flying(), 0);
}

// Some chests stand at the edge.
TEST_F(RewardsTest, FlyWithinTheScreen) {
    auto& visuals = game.Service<RewardVisualDataService>();
    const auto data = visuals.GetContainerData(
        ComplexReward{.currencyOfferRewards = {{CurrencyType::Coins, 12'000}, {CurrencyType::Life, 1}},
                      .boosterRewards = {{BoosterType::TimeFreeze, 1}}});
    const Engine::Rect screen = Layer().Rectangle().WorldRect();
    for (float x : {screen.min.x, screen.Max().x}) {
        Engine::TaskScope tasks;
        tasks.Run(visuals.PlayFloatingIconsAsync(data, {x, screen.Center().y}, {}));
        game.Run(0.9f);
        EXPECT_EQ(Flying(), 3u);
        for (auto* icon : Layer().FindAllBelow<PoolableFloatingPurchaseRewardItemView>(false)) {
            const Engine::Rect place = icon->Object().Rectangle().WorldRect();
            EXPECT_GE(place.min.x, screen.min.x);
            EXPECT_LE(place.Max().x, screen.Max().x);
        }
        game.Run(3);
    }
}

TEST_F(RewardsTest, TwoPresentationsFollowEachOther) {
    auto& unseen = game.Service<UnseenRewards>();
    const ComplexReward coins{.currencyOfferRewards = {{CurrencyType::Coins, 5}}};
    Engine::TaskScope tasks;
    for (std::string_view title : {Infrastructure::LocKeys::Purchase::SuccessPurchase,
                                   Infrastructure::LocKeys::Purchase::TapToCollect}) {
        tasks.Run(unseen.ShowNowAsync({{.rewards = {coins}, .header = std::string(title)}}));
        game.Run(1);
    }
    for (const char* title : {"Thank you!", "Tap to collect"}) {
        game.Do(std::string("until text ") + title);
        game.Run(4);
        game.Do("tap Collect");
        game.Run(1);
    }
    EXPECT_TRUE(tasks.IsIdle());
}

}  // namespace
