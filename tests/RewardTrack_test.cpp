#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/journey/lost/LostItemList.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Events;
using namespace Features::RewardTrack;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using Features::Level::CollectableItem;
using enum Features::Level::CollectableType;

// Three treats in a level; two steps of two and four treats; weekdays until Thursday, then the weekend. The
// game begins on a Monday at noon.
constexpr const char* Table = R"({
    "feature": [{"isEnabled": true, "unlockLevel": 1, "spawnCount": 3, "spawnYPos": 3}],
    "trackData": [{"id": 1, "startDay": 1, "endDay": 4}, {"id": 2, "startDay": 5, "endDay": 0}],
    "targets": [{"item": "SpecialMagicLamp"}, {"item": "SpecialFabergeEgg"}],
    "rewards": [
        {"id": 1, "sn": 2, "cc": 4, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":70}]}"},
        {"id": 1, "sn": 1, "cc": 2, "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":30}]}"},
        {"id": 2, "sn": 1, "cc": 9, "rj": "{}"}]})";

class RewardTrackTest : public testing::Test {
protected:
    RewardTrackTest() {
        Begin();
        Coins().Set(CurrencyType::Coins, 0, "test");
    }
    void Begin() {
        game.UntilScene("2_game");
        game.Do("stick 0 0");
        game.Run(1);
    }
    std::vector<CollectableItem*> Treats() {
        auto& level = game.Service<Features::LevelConfiguration::LevelCreateManager>().GetLevelRoot();
        std::vector<CollectableItem*> treats;
        for (CollectableItem* item : level.FindAllBelow<CollectableItem>()) {
            if (item->Group() == Features::Level::ItemGroup::Special && !item->IsCollected())
                treats.push_back(item);
        }
        return treats;
    }
    void Eat(int count) {
        for (int i = 0; i < count; ++i) game.Service<CollectItemEvent>().Execute(Treats().at(0));
    }
    void Win() {
        game.Service<AllTaskCompleteEvent>().Execute();
        game.Do("until popup LevelCompletePopup");
        game.Run(1);
    }
    std::vector<std::string> ReportedSteps() {
        std::vector<std::string> steps;
        Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event.Has("name") && event["name"].AsText() == "reward_track_reward_received")
                steps.push_back(fmt::format("track {} step {} last {}", event["number1"].AsInt(),
                                            event["number2"].AsInt(), event["number3"].AsInt()));
        }
        return steps;
    }
    void SpendAway(int days) {
        game.Do("pause");
        game.Do("clock " + std::to_string(days * 86400));
        game.Do("resume");
        game.Run(1);
    }
    Wallet& Coins() { return game.Service<Wallet>(); }
    int CoinCount() { return Coins().GetCount(CurrencyType::Coins); }
    RewardTrackStateController& Track() { return game.Service<RewardTrackStateController>(); }

    GameFixture game{1,
                     {.tables = {{"RewardTrackConfig", Table},
                                 {"ResurrectConfig", "{}"},
                                 {"LevelCompleteConfig", R"({"completeReward": [{}]})"},
                                 {"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(RewardTrackTest, PaysForTreatsOfWonLevelsAndShowsItInTheMenu) {
    ASSERT_EQ(Treats().size(), 3u);
    EXPECT_EQ(Treats()[0]->Type(), SpecialMagicLamp);
    Eat(1);
    game.Service<DeathEvent>().ExecuteWithTime();
    game.Do("until popup PreBoostersPopup");
    game.Run(1);
    game.Do("tap \"Try again\"");
    game.Run(1);
    Begin();
    EXPECT_EQ(Track().TryGetCurrentProgress()->collectedCountOnStart, 0) << "a lost level brings nothing";

    int given = 0;  // the missions count them
    auto counting = Track().OnRewardGiven.Subscribe([&] { ++given; });
    Eat(3);
    Win();
    EXPECT_EQ(CoinCount(), 30);
    EXPECT_EQ(given, 1);
    EXPECT_EQ(ReportedSteps(), std::vector<std::string>{"track 1 step 1 last 0"});
    game.Do("tap Continue");
    game.UntilScene("1_meta");
    game.Do("until text 0/2");
    game.Do("until text 1/4");
    game.Do("tap RewardTrack");
    game.Do("until popup RewardTrackStatePopup");
    game.Do("until text \"Grand prize\"");
    game.Game().GetWorld().CheckTree();
}

TEST_F(RewardTrackTest, TheBarAndTheCoinsAreRightAgainForWhoPlaysOnAtOnce) {
    auto& counters = game.Service<Features::Economy::CurrencyHudService>();
    auto shown = [&] { return counters.GetCurrentState(CurrencyType::Coins); };
    Eat(3);
    Win();
    game.Do("tap Continue");
    game.UntilScene("1_meta");
    EXPECT_EQ(shown(), 0) << "the coins come with their step";
    game.Run(1);
    game.Do("tap StartLevel");
    game.Run(1);
    game.Do("tap Play");
    Begin();
    Win();
    game.Do("tap Continue");
    game.UntilScene("1_meta");
    game.Run(2);
    EXPECT_EQ(shown(), 30);
    game.Do("tap RewardTrack");
    game.Do("until popup RewardTrackStatePopup 3");
}

TEST_F(RewardTrackTest, ClosingTheGameAfterAWinLosesNoReward) {
    Eat(3);
    Win();
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_EQ(CoinCount(), 30);
    EXPECT_EQ(Track().TryGetCurrentProgress()->collectedCountOnStart, 1);
}

TEST_F(RewardTrackTest, ALevelThatGoesOnHasTheTreatsThatWereLeft) {
    Eat(1);
    game.Do("pause");
    game.Restart(true);
    game.Do("until popup SettingsPopup");
    EXPECT_EQ(Treats().size(), 2u);
    game.Run(1);
    game.Do("tap Close");
    game.Run(1);
    Eat(1);
    Win();
    EXPECT_EQ(CoinCount(), 30);
}

TEST_F(RewardTrackTest, LostTreatsHaveAPictureOfTheirOwn) {
    auto& kinds = game.Service<Infrastructure::ConfigProvider>().Get<Features::Level::CollectablesConfig>();
    Eat(1);
    for (const char* own : {"", "gift"}) {
        kinds.ReplaceData(fmt::format(
            R"({{"config": [{{"type": "SpecialMagicLamp", "iconName": "lamp", "iconResurrectName": "{}"}}]}})",
            own));
        kinds.Initialize();
        std::string shown;
        for (const auto& item : game.Service<Features::Level::LostItemList>().Get()) {
            if (item.lostItemType == Features::Level::LostItemType::RewardTrackItem) shown = item.icon;
        }
        EXPECT_EQ(shown, *own ? own : "lamp");
    }
}

TEST_F(RewardTrackTest, TheNextTrackWantsAnotherTreat) {
    EXPECT_NEAR(Track().GetTimeUntilReset(), 3.5 * 86400, 10) << "the end of Thursday";
    Eat(1);
    int begun = 0;
    auto counting = Track().OnTrackStateChanged.Subscribe([&] { ++begun; });
    SpendAway(2);
    EXPECT_EQ(begun, 0);
    SpendAway(2);
    EXPECT_EQ(begun, 1);
    EXPECT_EQ(Track().GetCurrentTargetConfig().item, SpecialFabergeEgg);
    Win();
    EXPECT_EQ(Track().TryGetCurrentProgress()->collectedCountOnStart, 0) << "a lamp is no egg";
}

TEST_F(RewardTrackTest, ADayWithoutATrackHidesIt) {
    std::string mondayOnly = Table;
    const std::string weekdays = R"("startDay": 1, "endDay": 4}, {"id": 2, "startDay": 5, "endDay": 0})";
    mondayOnly.replace(mondayOnly.find(weekdays), weekdays.size(), R"("startDay": 1, "endDay": 1})");
    game.UpdateRemoteTable("RewardTrackConfig", mondayOnly);
    game.Restart();
    Begin();
    Eat(3);
    Win();
    SpendAway(1);
    game.Do("tap Continue");
    game.UntilScene("1_meta");
    game.Run(3);
    EXPECT_THROW(game.Do("tap RewardTrack"), CommandFailed);
    EXPECT_EQ(CoinCount(), 30) << "what was won is paid";
}

}  // namespace
