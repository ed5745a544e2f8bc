#include <gmock/gmock.h>

#include "GameFixture.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/social/account/PlayerMetaData.h"
#include "quarrow/social/account/PlayerProfileData.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/profile/PlayerProfileConfiguration.h"
#include "quarrow/social/profile/PlayerProfileController.h"

namespace {

using Features::PlayerProfile::PlayerProfileController;
using Features::PlayerProfile::PlayerProfileData;

class PlayerProfileTest : public testing::Test {
protected:
    PlayerProfileTest() { game.UntilScene("1_meta"); }
    PlayerProfileData Profile() { return game.Service<PlayerProfileController>().Profile(); }
    void OpenEditor() {
        game.Run(1);
        game.Do("tap Profile");
        game.Do("until popup PlayerProfilePopup");
        game.Run(1);
        game.Do("tap Edit");
        game.Do("until popup PlayerProfileEditPopup");
        game.Run(1);
    }
    void Type(const std::string& name) {
        game.Do("tap NameInput");
        game.Game().Push({.kind = Engine::InputEvent::Kind::KeyDown, .key = Engine::Key::End});
        for (size_t i = 0; i < 20; ++i)
            game.Game().Push({.kind = Engine::InputEvent::Kind::KeyDown, .key = Engine::Key::Backspace});
        game.Game().Push({.kind = Engine::InputEvent::Kind::Text, .text = name});
        game.Run(0.2f);
    }

    GameServer::ApiUser AccountForOthers() {
        const auto& social = game.Service<Features::Social::SocialService>();
        return game.Await(social.Client().GetUsersAsync(*social.Session(), {social.GetPlayerId()}))
            .users.at(0);
    }
    std::optional<std::string> NameForOthers() { return AccountForOthers().displayName; }

    // The menu is there from the start.
    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"}}}};
};

TEST_F(PlayerProfileTest, IsSavedAsItWasChosen) {
    EXPECT_TRUE(Features::PlayerProfile::IsValidName(Profile().displayName)) << Profile().displayName;
    OpenEditor();
    game.Do("tap face-panda");
    game.Run(0.3f);
    game.Do("tap Frame");
    game.Run(0.3f);
    game.Do("tap frame-sky");
    Type("Big_  Bear ");
    game.Do("tap Save");
    game.Do("until closed PlayerProfileEditPopup");
    game.Do("until text \"Big Bear\"");
    EXPECT_THAT(Engine::ToJson(game.Do("events")),
                testing::ContainsRegex("player_profile_name_changed.*player_profile_cosmetic_changed"));
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_EQ(Profile().displayName, "Big Bear");
    EXPECT_EQ(Profile().avatarId, "face-panda");
    EXPECT_EQ(Profile().frameId, "frame-sky");

    // The designers took the picture away.
    game.UpdateRemoteTable("PlayerProfileConfiguration", R"({"featureData": [{"isEnabled": true,
        "defaultAvatar": "face-fox", "defaultFrame": "frame-sky", "isAvatarTabEnabled": true}],
        "avatarData": []})");
    game.Restart();
    game.UntilScene("1_meta");
    EXPECT_EQ(Profile().avatarId, "face-fox");
    // They switch the profile off, and bring it all back.
    for (const char* table : {R"({"featureData": [{"isEnabled": false}]})", ""}) {
        game.UpdateRemoteTable("PlayerProfileConfiguration", table);
        game.Restart();
        game.UntilScene("1_meta");
        EXPECT_EQ(Profile().avatarId, "face-panda");
    }
}

TEST_F(PlayerProfileTest, StaysAsItWasWhenTheServerRefuses) {
    const PlayerProfileData before = Profile();
    game.Game().Server()->RefuseName("Rude");
    OpenEditor();
    game.Do("tap face-panda");
    for (auto [name, alert] : {std::pair{"Rude boy", "Please pick a friendlier name"},
                               {"No", "This name is too short or too long"},
                               {"Nice boy", "No internet connection"}}) {
        SCOPED_TRACE(name);
        if (name == std::string("Nice boy"))
            game.Game().Server()->Answer({.path = "/api/*", .times = -1, .status = 500});
        Type(name);
        game.Do("tap Save");
        game.Do(std::string("until text \"") + alert + "\"");
        game.Run(2);
        EXPECT_EQ(Profile().displayName, before.displayName);
        EXPECT_EQ(Profile().Looks(), before.Looks());
    }
    EXPECT_THROW(game.Do("tap Save"), CommandFailed) << "the last failure closes the popup";
}

TEST_F(PlayerProfileTest, GetsTheOldNameBackWhenOnlyTheLooksAreRefused) {
    const std::string before = Profile().displayName;
    OpenEditor();
    game.Do("tap face-panda");
    Type("Nice boy");
    game.Game().Server()->Answer({.path = "/api/*"});
    game.Game().Server()->Answer({.path = "/api/*", .status = 500});
    game.Do("tap Save");
    game.Do("until closed PlayerProfileEditPopup");
    game.Run(2);
    EXPECT_EQ(Profile().displayName, before);
    EXPECT_EQ(NameForOthers(), before);
}

// The server has taken the new name, and all of its answers get lost.
TEST_F(PlayerProfileTest, TheOthersSeeTheNameThatThePlayerSees) {
    const std::string before = Profile().displayName;
    OpenEditor();
    Type("Nice boy");
    game.Game().Server()->Answer({.path = "/api/*", .dropped = true});
    game.Game().Server()->Answer({.path = "/api/*", .times = 2, .status = 500, .dropped = true});
    game.Do("tap Save");
    game.Do("until closed PlayerProfileEditPopup");
    EXPECT_EQ(Profile().displayName, before);
    EXPECT_EQ(NameForOthers(), "Nice boy");
    game.Run(20);
    EXPECT_EQ(NameForOthers(), before);
}

// Killed before the server's answer, or right after it.
TEST_F(PlayerProfileTest, TheOthersSeeTheFaceThatThePlayerSeesAlsoAfterAKill) {
    const std::string before = Profile().avatarId;
    for (float secondsLater : {0.2f, 0.9f}) {
        OpenEditor();
        game.Do("tap face-panda");
        game.Run(0.3f);
        game.Do("tap Save");
        game.Run(secondsLater);
        game.Restart(true);
        game.UntilScene("1_meta");
        game.Run(3);
        EXPECT_EQ(Profile().avatarId, secondsLater < 0.5f ? before : "face-panda");
        EXPECT_THAT(*AccountForOthers().avatarUrl, testing::HasSubstr(Profile().avatarId));
    }
}

TEST_F(PlayerProfileTest, ARivalsStaysOpenWhileOnesOwnIsSaved) {
    OpenEditor();
    game.Do("tap face-panda");
    game.Run(0.3f);
    game.Do("server delay 3");
    game.Do("tap Save");
    game.Run(0.5f);
    for (int i = 0; i < 2; ++i) {
        game.Do("tap Close");
        game.Run(0.5f);
    }
    game.Await(game.Service<PlayerProfileController>().OpenProfilePopupAsync("Rival", 9, {}, false));
    game.Run(4);
    EXPECT_EQ(Profile().avatarId, "face-panda");
    game.Do("until text Rival 0.1");
}

TEST_F(PlayerProfileTest, LooksOfALaterGameShowAsTheDefaults) {
    game.UpdateRemoteTable("PlayerProfileConfiguration", R"({"featureData": [{"isEnabled": true,
        "defaultAvatar": "face-fox", "defaultFrame": "frame-sky", "isAvatarTabEnabled": true,
        "isFrameTabEnabled": true}], "avatarData": [{"avatarId": "face-later"}],
        "frameData": [{"frameId": "frame-later"}]})");
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(1);
    Engine::LogRecorder log;
    game.Await(game.Service<PlayerProfileController>().OpenProfilePopupAsync(
        "Rival", 9, {.playerAvatar = {"face-later", "frame-later"}}, false));
    game.Run(1);
    game.Do("shot " + game.DataFolder() + "/profile.png");
    EXPECT_FALSE(log.Contains("there is no picture")) << log.Take();
    game.Do("tap Close");
    game.Run(1);
    OpenEditor();
    game.Do("tap face-later");
    game.Run(0.3f);
    game.Do("tap Save");
    game.Do("until closed PlayerProfileEditPopup");
    EXPECT_EQ(Profile().avatarId, "face-later") << "the choice is kept for the later game";
    EXPECT_EQ(game.Service<PlayerProfileController>().ShownAvatar(), "face-fox");
}

TEST_F(PlayerProfileTest, TheOthersSeeTheOfferedNameOfWhoKeepsIt) {
    OpenEditor();
    game.Do("tap face-panda");
    game.Run(0.3f);
    game.Do("tap Save");
    game.Do("until closed PlayerProfileEditPopup");
    game.Run(1);
    EXPECT_EQ(NameForOthers(), Profile().displayName);
}

TEST_F(PlayerProfileTest, CanBeChangedAsSoonAsThereIsAConnection) {
    game.Restart();
    game.Game().Server()->Answer({.path = "/v2/*", .dropped = true});
    game.UntilScene("1_meta");
    OpenEditor();
}

// The device logs in only now, and the player doesn't wait for it.
TEST_F(PlayerProfileTest, OpensNothingOverWhoeverHasGoneOn) {
    game.Restart();
    game.Game().Server()->Answer({.path = "/v2/*", .dropped = true});
    game.UntilScene("1_meta");
    game.Run(1);
    game.Do("server delay 2");
    game.Do("tap Profile");
    game.Do("until popup PlayerProfilePopup");
    game.Run(1);
    for (int i = 0; i < 2; ++i) {
        game.Do("tap Edit");
        game.Run(0.3f);
    }
    game.Do("tap Close");
    game.Run(4);
    EXPECT_EQ(Engine::ToJson(Engine::JsonValue(game.Do("state")["popups"])), "[]");
}

TEST_F(PlayerProfileTest, WearsGoldOnlyWithTheRewardForIt) {
    game.UpdateRemoteTable("PlayerProfileConfiguration", R"({"featureData": [{"isEnabled": true,
        "defaultAvatar": "face-fox", "defaultFrame": "frame-sky", "defaultFont": "ink", "isFrameTabEnabled": true,
        "isNameTabEnabled": true, "seasonPassPremiumFrame": "frame-sun", "seasonPassPremiumFont": "gold"}],
        "frameData": [{"frameId": "frame-sky"}, {"frameId": "frame-sun"}],
        "fontData": [{"fontId": "ink"}, {"fontId": "gold", "font": "Golden", "overrideFont": true}]})");
    game.Restart();
    game.UntilScene("1_meta");
    OpenEditor();
    game.Do("tap frame-sun");
    game.Do("until text \"Unlock with the picnic pass\"");
    game.Do("events");
    game.Service<Features::Economy::RewardApplyController>().ApplyComplexReward({.goldProfile = true},
                                                                                "test");
    game.Run(0.5f);
    EXPECT_THAT(Engine::ToJson(game.Do("events")), testing::HasSubstr("player_profile_cosmetic_changed"));
    EXPECT_EQ(Profile().frameId, "frame-sun");
    EXPECT_EQ(Profile().fontId, "gold");
    EXPECT_THAT(*AccountForOthers().avatarUrl, testing::HasSubstr("frame-sun"));
    game.Do("server refuse");  // a month may end before the device has logged in
    game.Service<PlayerProfileController>().SetGoldProfileAvailable(false);
    EXPECT_EQ(Profile().frameId, "frame-sky");
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(2);
    EXPECT_THAT(*AccountForOthers().avatarUrl, testing::HasSubstr("frame-sky"));
}

TEST_F(PlayerProfileTest, IsFirstChosenWithAGuideWhoComesAgainWhenTheServerIsGone) {
    game.UpdateRemoteTable("TutorialConfiguration",
                           R"({"groupData": [{"tutorialGroup": "PlayerProfile", "enabled": true}]})");
    game.UpdateRemoteTable("PlayerProfileConfiguration", R"({"featureData": [{"isEnabled": true,
        "defaultAvatar": "face-fox", "defaultFrame": "frame-sky", "defaultFont": "ink", "isAvatarTabEnabled": true,
        "tutorUnlockLevel": 1}], "avatarData": [{"avatarId": "face-fox"}, {"avatarId": "face-panda"}],
        "frameData": [{"frameId": "frame-sky"}], "fontData": [{"fontId": "ink"}]})");
    auto beginGuide = [this] {
        game.Restart();
        game.UntilScene("1_meta");
        game.Run(2);
        game.Do("tap Settings");  // takes no tap now
        game.Do("tap Profile");
        game.Do("until popup PlayerProfileNamePopup 2");
        game.Run(1);
    };
    beginGuide();
    beginGuide();  // the game may end in the middle of it
    game.Game().Server()->RefuseName("Rude");
    for (const char* name : {"No", "Rude boy"}) {
        Type(name);
        game.Do("tap Save");
        game.Run(1);
        EXPECT_THROW(game.Do("until popup PlayerProfileAvatarPopup 0.1"), CommandFailed) << name;
    }
    Type(" Nice  boy");
    game.Do("tap Save");
    game.Do("until text Saving... 0.3");
    game.Do("until popup PlayerProfileAvatarPopup 2");
    game.Run(1);
    game.Do("tap Save");  // no face yet
    game.Do("tap face-panda");
    game.Run(0.5f);
    game.Do("server down");
    game.Do("tap Save");
    game.Do("until closed PlayerProfileAvatarPopup 20");
    game.Run(0.1f);
    EXPECT_TRUE(Engine::JsonNode(game.Do("state"))["tutorial"].IsNull()) << "it would hold up the next one";
    EXPECT_EQ(Profile().displayName, "Nice boy");
    EXPECT_EQ(Profile().avatarId, "face-fox");

    beginGuide();
    game.Do("tap Save");
    game.Do("until popup PlayerProfileAvatarPopup 2");
    game.Run(1);
    game.Do("tap face-panda");
    game.Run(0.5f);
    game.Do("tap Save");
    game.Do("until closed PlayerProfileAvatarPopup 2");
    EXPECT_EQ(Profile().avatarId, "face-panda");
    game.Restart();
    game.UntilScene("1_meta");
    game.Run(2);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup 1");
}

}  // namespace
