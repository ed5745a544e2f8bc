// Players who go on as soon as the menu is there: what it has to show still reaches them, and nothing sticks.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/menu/StartLevelButtonView.h"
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

}  // namespace
