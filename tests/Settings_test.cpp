#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/json/Json.h"
#include "engine/platform/Display.h"
#include "engine/platform/HapticMotor.h"
#include "engine/ui/Selectable.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/toolkit/buttons/ButtonPresets.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace {

// The switches of the open popup: music, sound, vibration, quality, frames.
std::vector<Engine::Toggle*> OpenSettings(GameFixture& game) {
    game.Do("tap Settings");
    game.Run(1);
    Engine::SceneObject* popup = game.Game().GetWorld().FindObject("SettingsPopup");
    if (!popup) throw std::runtime_error("the settings did not open");
    return popup->FindAllBelow<Engine::Toggle>();
}

std::vector<bool> StatesOf(const std::vector<Engine::Toggle*>& toggles) {
    std::vector<bool> states;
    for (const Engine::Toggle* toggle : toggles) states.push_back(toggle->IsOn());
    return states;
}

TEST(Settings, EachChoiceLastsOverARestart) {
    GameFixture game;
    game.UntilScene("2_game");
    for (size_t changed = 0; changed < 5; ++changed) {
        auto toggles = OpenSettings(game);
        ASSERT_EQ(toggles.size(), 5u);
        std::vector<bool> wanted = StatesOf(toggles);
        wanted[changed] = !wanted[changed];
        toggles[changed]->SetIsOn(wanted[changed]);
        game.Restart();
        game.UntilScene("2_game");
        EXPECT_EQ(StatesOf(OpenSettings(game)), wanted) << "after the change of switch " << changed;
        game.Do("tap Close");
        game.Do("until closed SettingsPopup");
    }
    const auto& saved = game.Service<Infrastructure::SaveStorage>().GetProgress().appState;
    EXPECT_EQ(saved.appSettings.fps, 30);
}

TEST(Settings, MusicAndVibrationStayOffAfterARestart) {
    GameFixture game;
    auto isHeard = [&game] { return game.Do("state").Has("music"); };
    auto isFelt = [&game] {
        auto& motor = dynamic_cast<Engine::RecordingMotor&>(game.Service<Engine::HapticMotor>());
        const size_t before = motor.Vibrations().size();
        Infrastructure::Vibrate(Infrastructure::HapticType::HeavyImpact);
        return motor.Vibrations().size() > before;
    };
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_TRUE(isHeard());
    EXPECT_TRUE(isFelt());
    const auto toggles = OpenSettings(game);
    for (size_t i : {0, 2}) toggles.at(i)->SetIsOn(false);
    for (bool isRestarted : {false, true}) {
        SCOPED_TRACE(isRestarted);
        if (isRestarted) game.Restart();
        game.UntilScene("2_game");
        game.Run(1);
        EXPECT_FALSE(isHeard());
        EXPECT_FALSE(isFelt());
    }
}

// All buttons take their feeling from one table.
TEST(Buttons, FollowTheirTable) {
    using namespace Infrastructure;
    GameFixture game;
    game.UntilScene("2_game");
    game.Service<ConfigProvider>().Get<ButtonPresetsConfig>().ReplaceData(
        R"([{"presetType": "GlobalDefault", "bounceDuration": 2, "bounceCallbackDelay": 1}])");
    ButtonPresetsProvider::I().Initialize();
    game.Do("tap Settings");
    EXPECT_THROW(game.Do("until popup SettingsPopup 0.9"), CommandFailed);
    game.Do("until popup SettingsPopup 1");
}

TEST(Settings, LeadToThePublishersSupport) {
    GameFixture game;
    game.UntilScene("2_game");
    OpenSettings(game);
    game.Do("native");
    game.Do("tap Support");
    game.Run(0.5f);
    EXPECT_NE(Engine::ToJson(game.Do("native")).find("openSupportPage"), std::string::npos);
}

TEST(Settings, TellAPlayerWhoTheyAreForSupport) {
    GameFixture game(1, {.serverSeconds = 4});
    game.UntilScene("2_game");
    OpenSettings(game);
    game.Do("until text \"Player Name: Not Connected\" 0.1");
    game.Run(4);
    const std::string name = game.Service<Features::Social::SocialService>().GetPlayerName();
    game.Do("until text \"Player Name: " + name + "\" 0.1");
    game.Do("tap PlayerName");
    game.Do("until text \"Player Id has been copied to clipboard\" 1");
    EXPECT_EQ(dynamic_cast<Engine::NullDisplay&>(game.Service<Engine::Display>()).Clipboard(), name);
    game.Do("until text \"Player Name: " + name + "\" 3");
}

TEST(Settings, ShowOnlyWhatIsOffered) {
    GameFixture game(1, {.tables = {{"SystemSettingsConfig", R"({"datas": [{"haveSound": true}]})"}}});
    game.UntilScene("2_game");
    EXPECT_EQ(OpenSettings(game).size(), 1u);
    EXPECT_THROW(game.Do("tap Leave"), std::runtime_error);  // there is no menu yet
}

TEST(Settings, AWeakPhoneBeginsWithLowQuality) {
    for (bool isWeak : {false, true}) {
        GameFixture game(
            1, {.tables = {{"SystemSettingsConfig", fmt::format(R"({{"datas": [{{"haveGraphicSettings": true,
                                "lowGraphicsMemorySize": 0, "lowSystemMemorySize": {}}}]}})",
                                                                isWeak ? 1000000000 : 0)}}});
        game.UntilScene("2_game");
        EXPECT_EQ(StatesOf(OpenSettings(game)), std::vector{!isWeak});
    }
}

TEST(Settings, TheTableSaysHowThingsFall) {
    auto eaten = [](float gravity) {
        GameFixture game(1, {.tables = {{"SystemSettingsConfig",
                                         fmt::format(R"({{"datas": [{{"gravity": {}}}]}})", gravity)}}});
        game.UntilScene("2_game");
        game.Do("stick 0 1");
        game.Run(2);
        return 12 - game.Do("state")["tasks"]["StrawberrySmile"].AsInt();
    };
    EXPECT_GT(eaten(20), 0);
    EXPECT_EQ(eaten(0.01f), 0);
}

TEST(Settings, LeadOutOfALevelOnceThereIsAMenu) {
    GameFixture game(1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"}}});
    game.UntilScene("1_meta");
    OpenSettings(game);
    EXPECT_THROW(game.Do("tap Leave"), std::runtime_error);
    game.Do("tap Close");
    game.Do("until closed SettingsPopup");
    game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
    game.UntilScene("2_game");
    OpenSettings(game);
    game.Do("tap Leave");
    game.Do("until popup QuitLevelPopup");
    game.Do("tap Leave");
    game.UntilScene("1_meta");
}

}  // namespace
