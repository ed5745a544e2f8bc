// Players who go on as soon as the menu is there: what it has to show still reaches them, and nothing sticks.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/toolkit/popups/PopupService.h"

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

}  // namespace
