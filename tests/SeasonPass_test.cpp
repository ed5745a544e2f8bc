// The season pass as players go through it: levels are won, rewards taken, a month ends. Pictures of its
// screens stand beside the test program.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "engine/net/LocalNetwork.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassStatePopup.h"
#include "quarrow/live_events/season_pass/SeasonPassTrackViews.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::SeasonPass;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using enum SlotViewState;
using Points = SeasonPassRewardController::Points;

// A gift of 1 coin, then 10, 100 and 1000 coins for 10, 20 and 20 points; twice as much for premium players.
// A won level counts 10 points. The bank pays 50 coins for every 20 points.
constexpr const char* Table = R"({
    "featureData": [{"en": true, "swv": 1, "lv": 2, "count": 10}],
    "bonusBankData": [{"convert": 20, "apply": 50, "max": 120, "icnt": "coin", "icnb": "coins-bag"}],
    "rewards": [
        {"sn": 0, "cc": 0, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":1}]}",
         "prj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":2}]}"},
        {"sn": 1, "cc": 10, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":10}]}",
         "prj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":20}]}"},
        {"sn": 2, "cc": 20, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":100}]}",
         "prj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":200}]}"},
        {"sn": 3, "cc": 20, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":1000}]}",
         "prj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":2000}]}"}]})";

class SeasonPassTest : public testing::Test {
protected:
    SeasonPassTest() {
        game.UntilScene("2_game");
        WinLevel();  // the one that opens the pass
        game.Do("until popup SeasonPassStartEndPopup");
        game.Run(1);
        game.Do("tap Continue");
        game.Run(1);
        Coins().Set(CurrencyType::Coins, 0, "test");
    }
    // From the level into the menu.
    void WinLevel() {
        game.WinLevel();
        game.UntilScene("1_meta");
    }
    void PlayAndWin() {
        game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
        game.UntilScene("2_game");
        WinLevel();
    }
    void WinPoints(int levels) {
        auto& finish = game.Service<Features::Events::LevelFinishEvent>();
        for (int i = 0; i < levels; ++i) finish.ExecuteWithWin("level", 2, 0, 0, 1, 1, {}, 0);
    }
    void BuyPremium() {
        game.Service<Features::Economy::RewardApplyController>().ApplyComplexReward(
            {.fullSeasonPassPremium = true, .additionalMaxLifeReward = {3}}, "test");
    }
    void SpendAway(int days) {
        game.Do("pause");
        game.Do("clock " + std::to_string(days * 86400));
        game.Do("resume");
        game.Run(1);
    }
    void OpenPass() {
        game.Do("tap SeasonPassWidget");
        game.Do("until popup SeasonPassStatePopup");
        game.Run(1);
    }
    void OpenPassWithStore() {
        game.UpdateRemoteTable("PublisherSdk", R"({"hasStore": true})");
        game.Restart();
        game.UntilScene("1_meta");
        game.Run(1);
        OpenPass();
    }
    // The steps that analytics has heard of since the last time, "free 1" or "premium bonus 2".
    std::vector<std::string> ReportedSteps() {
        std::vector<std::string> steps;
        Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (!event.Has("name") || event["name"].AsText() != "season_pass_level_up") continue;
            Engine::JsonValue extra = Engine::JsonValue::Parse(event["extra1"].AsText());
            const Engine::JsonNode step(extra);
            const int bonus = step["bonus_number"].AsInt();
            steps.push_back(
                step["track_type"].AsText() +
                (bonus ? " bonus " + std::to_string(bonus) : " " + std::to_string(event["number2"].AsInt())));
        }
        return steps;
    }
    void Shoot(const std::string& name) {
        game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../" + name);
    }
    Wallet& Coins() { return game.Service<Wallet>(); }
    int CoinCount() { return Coins().GetCount(CurrencyType::Coins); }
    SeasonPassManager& Pass() { return game.Service<SeasonPassManager>(); }
    SeasonPassRewardController& Track() { return Pass().GetRewardController(); }
    SlotViewState Free(int step) { return Track().GetSlotState(step, SlotViewType::Free); }
    SlotViewState Premium(int step) { return Track().GetSlotState(step, SlotViewType::InAppPremium); }

    GameFixture game{
        1,
        {.tables = {{"SeasonPassConfig", Table},
                    {"RewardTrackConfig", R"({"feature": [{}], "targets": [{"item": "SpecialMagicLamp"}]})"},
                    {"WinStreakConfig", R"({"winStreakFeatureData": [{}], "winStreakData": [{}]})"},
                    {"LevelCompleteConfig", R"({"completeReward": [{}]})"},
                    {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(SeasonPassTest, PointsOfWonLevelsOpenRewardsToTake) {
    EXPECT_EQ(Free(0), ReadyToClaim);
    EXPECT_EQ(Free(1), LockedByProgress) << "the level that opened the pass came too early";
    WinPoints(2);
    PlayAndWin();
    game.Do("until text Open");
    Shoot("pass-widget.png");
    EXPECT_EQ(Free(1), LockedByProgress) << "until the player has seen the points";
    OpenPass();
    Shoot("pass-filling.png");
    game.Run(4);
    Shoot("pass.png");
    EXPECT_EQ(Free(2), ReadyToClaim);
    EXPECT_EQ(Free(3), LockedByProgress);
    EXPECT_EQ(Premium(2), LockedByInApp);
    EXPECT_EQ(Premium(3), LockedByInAppAndProgress);

    game.Do("tap Claim");
    game.Run(0.5f);
    game.Do("tap Claim");  // the first reward flies over the next one
    game.Run(1);
    const int first = CoinCount();
    EXPECT_GT(first, 0);
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(1);
    EXPECT_EQ(CoinCount(), first);
    EXPECT_EQ(Track().GetReadyToClaimCount(2), 1);
    for (int step : {0, 1, 2, 2, 3}) Track().SetSlotClaimed(step, SlotViewType::Free);
    EXPECT_EQ(CoinCount(), 111) << "each once, and none that is not reached";
    EXPECT_FALSE(Track().SetSlotClaimed(1, SlotViewType::InAppPremium));
    game.Game().GetWorld().CheckTree();
}

// The bar still fills, and the border is on its way.
TEST_F(SeasonPassTest, WhatWasReachedCanBeTakenAtOnce) {
    WinPoints(3);
    OpenPass();
    auto& popups = game.Service<Infrastructure::PopupService>();
    const auto popup = game.Await(popups.GetAsync<SeasonPassStatePopup>());
    popup->Object().FindAllBelow<SeasonPassSlotView>().at(4)->OnClicked.Raise();  // step 2, free
    EXPECT_EQ(CoinCount(), 100);
}

TEST_F(SeasonPassTest, WhatWasShownStaysShownWhenTheGameIsKilled) {
    WinPoints(3);
    OpenPass();
    game.Restart(true);
    game.UntilScene("1_meta");
    EXPECT_EQ(game.Service<SeasonPassManager>().State().collectedCount, 30);
}

TEST_F(SeasonPassTest, AClosedPageLeavesNothingFlying) {
    struct Case {
        int levels;
        float seconds;  // until the spark, the padlock and its sparks fly
    };
    for (auto [levels, seconds] : {Case{1, 0.2f}, {2, 0.5f}, {2, 0.9f}}) {
        SCOPED_TRACE(seconds);
        WinPoints(levels);
        OpenPass();
        game.Run(seconds);
        game.Do("tap Close");
        game.Do("until closed SeasonPassStatePopup");
        const std::string tree = Engine::ToJson(game.Do("tree"));
        EXPECT_EQ(tree.find("PoolableParticleSystem"), tree.npos);
    }
}

TEST_F(SeasonPassTest, AMonthsEndPaysWhatWasLeftBehindAndBeginsAnew) {
    const int lives = game.Service<Features::Economy::LifeController>().GetMaxLifeAmount();
    BuyPremium();
    EXPECT_EQ(game.Service<Features::Economy::LifeController>().GetMaxLifeAmount(), lives + 3);
    WinPoints(3);
    Pass().ApplyScheduledCount();  // the player has looked at them
    WinPoints(7);                  // 20 for the last step, 50 for the bank
    Track().SetSlotClaimed(0, SlotViewType::Free);
    game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
    game.UntilScene("2_game");
    SpendAway(40);
    EXPECT_TRUE(Pass().IsFinishedTime());
    WinPoints(1);
    EXPECT_EQ(Pass().State().scheduledCount, 70) << "nothing counts for a season that is over";

    WinLevel();
    game.Do("until popup SeasonPassStartEndPopup");
    game.Run(1);
    Shoot("pass-end.png");
    EXPECT_EQ(CoinCount(), 1111 + 2222 + 100) << "points count, looked at or not";
    game.Do("tap Continue");
    game.Do("until popup SeasonPassBonusBankRewardPopup");
    game.Do("until text \"Tap to open\"");
    game.Run(1);
    game.Do("tap \"Tap to open\"");
    game.Do("until text 100");
    game.Run(2);
    Shoot("pass-bank.png");
    game.Do("tap 100");
    game.Do("until popup RewardApplyPopup");
    game.Run(4);
    Shoot("pass-rewards.png");
    game.Do("tap Collect");
    game.Do("until popup SeasonPassStartEndPopup");
    game.Do("until text \"1 111\" 3");  // coins, in all that the new season gives everybody
    EXPECT_EQ(Pass().State().startCountTimes, 2);
    EXPECT_EQ(Pass().State().scheduledCount, 10) << "the level that was won since";
    EXPECT_EQ(Pass().State().collectedCount, 0);
    EXPECT_EQ(Premium(0), LockedByInApp);
    EXPECT_EQ(game.Service<Features::Economy::LifeController>().GetMaxLifeAmount(), lives);
}

// The phone has kept the game overnight, and the player goes on at once.
TEST_F(SeasonPassTest, TheFirstLevelOfAMonthCounts) {
    game.Do("pause");
    game.Do(fmt::format("clock {}", static_cast<int>(Pass().GetTimeRest()) + 8 * 3600));
    game.Do("resume");
    game.StartLevel();
    WinLevel();
    EXPECT_EQ(Pass().State().scheduledCount, 10);
    game.Do("until popup SeasonPassStartEndPopup");
}

// Players set their phone's date forward for lives.
TEST_F(SeasonPassTest, ABoughtPassEndsByTrustedTimeOnly) {
    game.Run(5);  // the time server has answered
    BuyPremium();
    game.Do("server refuse");
    SpendAway(40);
    game.Run(10);
    EXPECT_TRUE(Pass().IsInProgress());
    game.Do("server up");
    SpendAway(-40);
    game.Run(10);
    EXPECT_TRUE(Pass().IsInProgress());
    EXPECT_EQ(Premium(0), ReadyToClaim);

    game.Do("server refuse");
    SpendAway(40);
    game.Do("server up");
    SpendAway(1);  // and this time the date is right
    game.Run(10);
    EXPECT_EQ(Pass().State().startCountTimes, 2);
}

// As in many offices. The game server still tells when its race began.
TEST_F(SeasonPassTest, ABoughtPassEndsAlsoWhereTimeServersAreNeverHeard) {
    BuyPremium();
    game.UpdateRemoteTable("CompetitionConfig", R"({
        "featureData": [{"en": true, "lv": 1, "lname": "competition", "lcount": 20, "cDelay": 1}]})");
    game.Restart();
    game.UntilScene("1_meta");
    game.Game().WayToServer()->SetLosses(
        [](std::string_view to) { return to == "127.0.0.1" ? Engine::Loss::Request : Engine::Loss::None; });
    SpendAway(40);
    game.Run(10);
    PlayAndWin();
    game.Run(10);
    EXPECT_EQ(Pass().State().startCountTimes, 2);
}

TEST_F(SeasonPassTest, SwitchingItOffTakesNothingFromItsBuyers) {
    auto lives = [this] { return game.Service<Features::Economy::LifeController>().GetMaxLifeAmount(); };
    const int before = lives();
    BuyPremium();
    game.UpdateRemoteTable("SeasonPassConfig", R"({"featureData": [{"en": false}]})");
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_FALSE(Pass().IsFeatureEnabled());
    game.UpdateRemoteTable("SeasonPassConfig", Table);
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_EQ(lives(), before + 3);
    EXPECT_EQ(Premium(0), ReadyToClaim);
}

TEST_F(SeasonPassTest, AFreeRewardMayCostAnAdvertisement) {
    std::string table = Table;
    table.insert(table.find("\"count\""), "\"ads\": true, ");
    game.UpdateRemoteTable("SeasonPassConfig", table);
    game.UpdateRemoteTable("PublisherSdk", R"({"hasAds": true})");
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(1);
    OpenPass();
    for (auto [ending, coins] : {std::pair("\"Closed early\"", 0), std::pair("Finished", 1)}) {
        game.Do("tap Free/Button");
        game.Run(1);
        game.Do(std::string("tap ") + ending);
        game.Run(1);
        EXPECT_EQ(CoinCount(), coins) << ending;
    }
}

TEST_F(SeasonPassTest, AnalyticsHearsOfEachStepOnce) {
    using Steps = std::vector<std::string>;
    EXPECT_EQ(ReportedSteps(), Steps{"free 0"});
    WinPoints(2);
    EXPECT_EQ(ReportedSteps(), Steps{"free 1"});
    WinPoints(5);
    EXPECT_EQ(ReportedSteps(), (Steps{"free 2", "free 3", "free bonus 1"}));
    BuyPremium();
    EXPECT_EQ(ReportedSteps(),
              (Steps{"premium 0", "premium 1", "premium 2", "premium 3", "premium bonus 1"}));
}

TEST_F(SeasonPassTest, AnalyticsHearsOfWhatIsBoughtTakenAndLeft) {
    WinPoints(3);
    Pass().ApplyScheduledCount();
    WinPoints(4);  // 20 for the last step, 20 for the bank
    game.Do("events");
    BuyPremium();
    Track().SetSlotClaimed(2, SlotViewType::InAppPremium);
    SpendAway(40);
    std::vector<std::string> reports;
    Engine::JsonValue events = game.Do("events");
    for (Engine::JsonNode event : Engine::JsonNode(events)) {
        if (!event.Has("name") || !event["name"].AsText().starts_with("season_pass_")) continue;
        if (event["name"].AsText() == "season_pass_level_up") continue;
        reports.push_back(fmt::format("{} {} {} {}", event["name"].AsText(), event["number1"].AsInt(),
                                      event["number2"].AsInt(), event["extra1"].AsText()));
    }
    EXPECT_EQ(
        reports,
        (std::vector<std::string>{
            R"(season_pass_purchased 1 3 {"track_type":"premium"})",
            R"(season_pass_reward_claimed 1 2 {"reward":[{"reward_id":"Coins","amount":200}],"track_type":"premium"})",
            R"(season_pass_finished 1 3 {"track_type":["free","premium"],"coins":"50"})"}));
}

// The store's trial stand-in is there.
TEST_F(SeasonPassTest, ThePremiumPassIsBoughtOnceASeason) {
    OpenPass();
    EXPECT_THROW(game.Do("tap Activate"), CommandFailed) << "without a store nothing is on sale";
    game.Do("tap Close");
    game.Run(1);

    OpenPassWithStore();
    Shoot("pass-on-sale.png");
    game.Do("tap Activate");
    game.Do("until popup SeasonPassPurchasePopup");
    game.Run(1);
    Shoot("pass-offer.png");
    game.Do("tap Buy");
    game.Do("until popup SeasonPassOfferRewardPopup");
    // The battery is empty before the player has read it.
    game.Restart(true);
    game.UntilScene("1_meta");
    game.Do("until popup SeasonPassOfferRewardPopup");
    game.Run(1);
    Shoot("pass-thanks.png");
    game.Do("tap Continue");
    game.Do("until popup RewardApplyPopup");
    game.Run(4);
    Shoot("pass-bought.png");
    EXPECT_EQ(Premium(0), ReadyToClaim);
    auto& store = game.Service<Infrastructure::IPublisherSdk>();
    EXPECT_TRUE(game.Await(store.GetNonConfirmedProducts()).empty());

    // Paid as the season ended: it is for the next one.
    SpendAway(40);
    game.Await(store.PurchaseProduct({"qw_season_pass_offer"}, "", "", ""));
    store.OnNonConfirmedPurchaseReceived.Raise();
    EXPECT_EQ(game.Await(store.GetNonConfirmedProducts()).size(), 1u);
    Pass().ResetToProgressState();
    game.Run(1);
    EXPECT_EQ(Premium(0), ReadyToClaim);
    EXPECT_TRUE(game.Await(store.GetNonConfirmedProducts()).empty());
}

TEST_F(SeasonPassTest, AnEndedSeasonIsNoLongerForSale) {
    OpenPassWithStore();
    game.Do("tap Activate");
    game.Do("until popup SeasonPassPurchasePopup");
    game.Run(1);
    SpendAway(40);
    game.Do("until closed SeasonPassPurchasePopup");
    EXPECT_THROW(game.Do("tap Activate"), CommandFailed);
}

TEST(BonusBank, PaysForFullStepsUpToItsLimit) {
    const BonusBankData bank{.convertValue = 100, .multiplier = 50, .targetCount = 480};
    struct Case {
        int points, reward, inStep;
    };
    for (auto [points, reward, inStep] :
         {Case{-30, 0, 0}, {99, 0, 99}, {350, 150, 50}, {950, 450, 50}, {1200, 480, 100}}) {
        SCOPED_TRACE(points);
        const BonusBankState state(bank, points);
        EXPECT_EQ(state.GetRewardCount(), reward);
        EXPECT_EQ(state.GetStepCurrentValue(), inStep);
    }
}

}  // namespace
