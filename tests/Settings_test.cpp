#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/platform/Display.h"
#include "engine/ui/Selectable.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/social/account/SocialService.h"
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

TEST(Settings, AChoiceLastsOverARestart) {
    GameFixture game;
    game.UntilScene("2_game");
    auto toggles = OpenSettings(game);
    ASSERT_EQ(toggles.size(), 5u);
    EXPECT_TRUE(toggles[0]->IsOn());
    EXPECT_TRUE(toggles[4]->IsOn());
    toggles[0]->SetIsOn(false);
    toggles[4]->SetIsOn(false);

    game.Restart();
    game.UntilScene("2_game");
    toggles = OpenSettings(game);
    EXPECT_FALSE(toggles[0]->IsOn());
    EXPECT_TRUE(toggles[1]->IsOn());
    EXPECT_FALSE(toggles[4]->IsOn());
    const auto& saved = game.Service<Infrastructure::SaveStorage>().GetProgress().appState;
    EXPECT_EQ(saved.appSettings.fps, 30);
}

TEST(Settings, TellAPlayerWhoTheyAreForSupport) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Run(1);
    OpenSettings(game);
    const std::string name = game.Service<Features::Social::SocialService>().GetPlayerName();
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
