// Players who go on as soon as the menu is there: what it has to show still reaches them, and nothing sticks.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/menu/StartLevelButtonView.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

constexpr const char* MenuFromTheSecondLevelOn = R"({"datas": [{"unlockLevelNumber": 2}]})";

class HastyPlayer : public GameFixture {
public:
    explicit HastyPlayer(std::map<std::string, std::string> tables)
        : GameFixture(1, {.tables = WithMenu(std::move(tables))}) {
        UntilScene("2_game");
        WinLevel();
        UntilScene("1_meta");
    }
    // False when the tap doesn't reach it.
    bool Tap(const std::string& what) {
        try {
            Do("tap " + what);
            return true;
        } catch (const CommandFailed&) {
            return false;
        }
    }
    void PlayOn(int framesInTheMenu, int framesInThePopup) {
        Do(fmt::format("frames {}", framesInTheMenu));
        Tap("StartLevel");
        Do(fmt::format("frames {}", framesInThePopup));
        Tap("Start");
    }
    bool IsOpen(std::string_view popup) {
        return Service<Infrastructure::PopupService>().IsPopupOpened(popup);
    }

private:
    static std::map<std::string, std::string> WithMenu(std::map<std::string, std::string> tables) {
        tables.emplace("MainMenuUnlockConfig", MenuFromTheSecondLevelOn);
        return tables;
    }
};

// Whether a tap on Play would be lost.
bool IsPlayHeld(GameFixture& game) {
    const auto& hud = game.Service<Infrastructure::MainUIProvider>().Hud();
    const Engine::SceneObject& play = hud.Part<Features::MainMenu::StartLevelButtonView>().Object();
    const Engine::SceneObject* hit = game.Game().GetUi().HitTest(play.Rectangle().WorldRect().Center());
    return hit && hit->Find<Infrastructure::UIElementTapBlocker>() &&
           !game.Service<Infrastructure::PopupService>().IsAnyOpened();
}

TEST(Arrival, ALevelTakesTapsThoughAPopupWasAboutToOpen) {
    HastyPlayer game({{"AdsConfig", R"({"datas": [{"rateUsMinLvlNumber": 2}]})"}});
    game.Do("tap StartLevel");
    game.Do("until popup PreBoostersPopup");
    game.Do("frames 30");
    game.Do("tap Start");
    game.UntilScene("2_game");
    game.Run(2);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup 2");
}

TEST(Arrival, SuperSpeedIsToldAlsoToWhoPlaysOnAtOnce) {
    HastyPlayer game(
        {{"SuperSpeedConfig", R"({"superSpeedData": [{"isFeatureEnabled": true, "announceLevel": 1,
                                               "unlockLevel": 1, "maxWinCount": 1}]})"}});
    game.PlayOn(18, 30);
    game.Run(1);
    ASSERT_TRUE(game.IsOpen("ItemTutorialPopup"));
    EXPECT_FALSE(game.IsOpen("PreBoostersPopup"));
    EXPECT_FALSE(game.Service<Features::SuperSpeed::SuperSpeedController>().HasNews());
}

// The tutorial comes on this level only.
TEST(Arrival, ATutorialOfTheMenuComesBeforeTheNextLevel) {
    HastyPlayer game({{"TutorialConfiguration",
                       R"({"groupData": [{"tutorialGroup": "RewardTrackUnlock", "enabled": true}]})"},
                      {"RewardTrackConfig", R"({"feature": [{"isEnabled": true, "unlockLevel": 2}],
                           "trackData": [{"id": 1, "startDay": 0, "endDay": 6}], "targets": [{"item": "SpecialMagicLamp"}],
                           "rewards": [{"id": 1, "sn": 1, "cc": 9, "rj": "{}"}]})"}});
    game.PlayOn(18, 30);
    game.Run(2);
    EXPECT_EQ(game.Do("state")["tutorial"].AsText(), "RewardTrackUnlockTutorial");
}

TEST(Arrival, ALevelOnTheListWaitsForTheTutorialsOfTheMenu) {
    HastyPlayer game({{"TutorialConfiguration", R"({"lockLevelStartUntilTutorialData": [2]})"}});
    EXPECT_TRUE(IsPlayHeld(game));
    game.Run(4);
    EXPECT_FALSE(IsPlayHeld(game));
}

TEST(Arrival, AnInvitationIsGivenWhenItsPopupOpens) {
    HastyPlayer game({{"LavaQuestConfig", R"({"fe": [{"en": true, "swv": 1, "lv": 2, "du": 3600, "lc": 600}],
        "ic": [{"en": true, "na": "face-panda", "ba": "frame-sky"}], "ch": [{"id": 7}],
        "re": [{"id": 7, "ri": "coins-bag", "rj": "{}"}],
        "st": [{"id": 7, "si": 0, "mi": 9, "ma": 9}, {"id": 7, "si": 1, "mi": 3, "ma": 3}]})"}});
    game.PlayOn(1, 60);
    game.UntilScene("2_game");
    game.WinLevel();
    game.UntilScene("1_meta");
    game.Do("until popup LavaQuestStartPopup 20");
}

// The level is won after the season's last day.
TEST(Arrival, WhatASeasonLeavesBehindIsSeenAlsoByWhoPlaysOnAtOnce) {
    HastyPlayer game({{"SeasonPassConfig", R"({"featureData": [{"en": true, "swv": 1, "lv": 2, "count": 10}],
        "bonusBankData": [{"convert": 20, "apply": 50, "max": 120, "icnt": "coin", "icnb": "coins-bag"}],
        "rewards": [{"sn": 0, "cc": 0,
                     "rj": "{\"currencyOfferRewards\":[{\"currencyType\":\"Coins\",\"amount\":11}]}"}]})"}});
    game.Do("until popup SeasonPassStartEndPopup");
    game.Run(1);
    game.Do("tap Continue");
    game.Run(1);
    game.PlayOn(60, 60);
    game.UntilScene("2_game");
    game.Do("pause");
    game.Do("clock 3456000");
    game.Do("resume");
    game.WinLevel();
    game.UntilScene("1_meta");
    game.PlayOn(6, 30);
    game.Do("until popup SeasonPassStartEndPopup");
    game.Restart(true);
    game.UntilScene("1_meta");
    game.Do("until popup SeasonPassStartEndPopup");
    game.Run(1);
    game.Do("tap Continue");
    game.Do("until popup RewardApplyPopup");
}

// A new player, with the shipped tutorials. Every level brings coins, points and treats, which fly in the menu.
TEST(Arrival, PlayWaitsFourSecondsAtMost) {
    using namespace Features::Level;
    constexpr int FirstMenu = 4;
    GameFixture game(1, {.hasShippedTables = true});
    game.UntilScene("2_game");
    for (int next = 2; next <= 21; ++next) {
        game.Do("stick 0 0");
        game.Run(0.1f);
        auto& table = game.Service<Features::LevelConfiguration::LevelCreateManager>().GetLevelRoot();
        for (CollectableItem* item : table.FindAllBelow<CollectableItem>()) {
            if (item->Group() == ItemGroup::Special)
                game.Service<Features::Events::CollectItemEvent>().Execute(item);
        }
        game.WinLevel();
        if (next >= FirstMenu) {
            game.UntilScene("1_meta");
            float seconds = 0;
            for (; IsPlayHeld(game); seconds += 0.1f) game.Run(0.1f);
            EXPECT_LT(seconds, 4) << "before level " << next;
            game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
        }
        game.Run(0.5f);
        game.UntilScene("2_game");
    }
}

// With the shipped tables. Whoever doesn't hear of the pass, the missions and the quest in these menus gets them
// all at once with the next start.
TEST(Arrival, WhoAlwaysTapsPlayHearsOfEveryEventAllTheSame) {
    using namespace Infrastructure;
    std::string lessons =
        Engine::ContentFolder::BesideProgram().ReadText("tables/TutorialConfiguration.json");
    lessons = std::regex_replace(lessons, std::regex(R"("PlayerProfile", "enabled": true)"),
                                 R"("PlayerProfile", "enabled": false)");  // it belongs to an earlier level
    GameFixture game(1, {.tables = {{"TutorialConfiguration", lessons}}, .hasShippedTables = true});
    game.UntilScene("2_game");
    std::set<std::string> heardOf;
    auto watch = game.Service<PopupService>().OnChangeState.Subscribe(
        [&heardOf](PopupBase& popup, PopupState) { heardOf.insert(popup.Object().Name()); });
    auto tapWhatLeadsOn = [&game] {
        const bool isTaught = game.Do("state").Has("tutorial");
        for (const char* way :
             {"PreBoostersPopup/Content/Tray/Start", "TapAnywhere", "Tray/Close", "Tray/Button",
              "Content/Continue", isTaught ? "MissionWidget" : "StartLevel/Play/Button"}) {
            try {
                game.Do(std::string("tap ") + way);
                return;
            } catch (const CommandFailed&) {
            }
        }
    };
    auto isInMenu = [&game] {
        const Engine::JsonValue state = game.Do("state");
        return state.Has("scene") && state["scene"].AsText() == "1_meta";
    };
    game.Do("level 14");
    for (int level = 14; level <= 17; ++level) {
        game.Run(0.1f);
        game.UntilScene("1_meta");
        for (int tap = 0; tap < 100 && isInMenu(); ++tap) {
            game.Run(0.3f);
            tapWhatLeadsOn();
        }
        game.UntilScene("2_game");
        game.WinLevel();
    }
    EXPECT_THAT(heardOf, testing::IsSupersetOf(
                             {"SeasonPassStartEndPopup", "MissionStatePopup", "LavaQuestStartPopup"}));
}

TEST(Arrival, PlayDoesNotWaitForEveryRewardOfALongTrack) {
    std::string rewards;
    for (int step = 1; step <= 8; ++step)
        rewards +=
            fmt::format(R"({}{{"id": 1, "sn": {}, "cc": 1, "rj": "{{}}"}})", step > 1 ? "," : "", step);
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", MenuFromTheSecondLevelOn},
                                    {"TutorialConfiguration", R"({"lockLevelStartUntilTutorialData": [2]})"},
                                    {"RewardTrackConfig",
                                     fmt::format(R"({{"feature": [{{"isEnabled": true, "unlockLevel": 1}}],
                                         "trackData": [{{"id": 1, "startDay": 0, "endDay": 6}}],
                                         "targets": [{{"item": "SpecialMagicLamp"}}], "rewards": [{}]}})",
                                                 rewards)}}});
    game.UntilScene("2_game");
    game.Service<Features::RewardTrack::RewardTrackStateController>().ApplyCollectedCount(
        Features::Level::CollectableType::SpecialMagicLamp, 7);
    game.WinLevel();
    game.UntilScene("1_meta");
    ASSERT_TRUE(IsPlayHeld(game));
    game.Run(4);
    EXPECT_FALSE(IsPlayHeld(game));
}

}  // namespace
