/*
 * Fills, shows and hides the HUD button that starts the next level. BuildStartLevelButton places
 * it inactive; Initialize then sets the warning and the label, passes the inner button's clicks on
 * through OnClicked and makes it visible. Deinitialize ends the click subscription and hides it,
 * so the view can be filled again for another level.
 */
#include "quarrow/main_menu/start_level/StartLevelButtonView.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/toolkit/ui/Pages.h"

namespace Features::MainMenu {

using namespace Infrastructure;
using Level::LevelDifficulty;

namespace {

struct Warning {
    Tone tone = Tone::Green;
    const char* picture = "";
    std::string_view name = {};  // a key
};

Warning WarningOf(LevelDifficulty difficulty) {
    switch (difficulty) {
        case LevelDifficulty::Hard:
            return {Tone::Orange, "hard", LocKeys::MetaHud::DifficultyHard};
        case LevelDifficulty::VeryHard:
            return {Tone::Red, "very-hard", LocKeys::MetaHud::DifficultyVeryHard};
        case LevelDifficulty::Insane:
            return {Tone::Purple, "insane", LocKeys::MetaHud::DifficultyInsane};
        // A difficulty not listed above has no warning: green, no picture and an empty key.
        default:
            return {};
    }
}

}  // namespace

void StartLevelButtonView::Initialize(int nextLevel, LevelDifficulty difficulty) {
    const auto& texts = LocalizationService::I();
    auto [tone, picture, name] = WarningOf(difficulty);
    // The empty key must not be looked up. Hard gives Orange, "hard" and the text of
    // DifficultyHard; a level without a warning gives Green and two empty strings.
    button_.SetDifficulty(tone, picture, name.empty() ? "" : texts.Get(name));
    button_.SetText(texts.Get(LocKeys::MetaHud::StartGame, std::to_string(nextLevel)));
    // The callback holds `this`, so the subscription must not outlive the view.
    click_ = button_.Button().OnClick.Subscribe([this] { OnClicked.Raise(); });
    Object().SetActive(true);
}

void StartLevelButtonView::Deinitialize() {
    click_.Dispose();
    Object().SetActive(false);
}

StartLevelButtonView& BuildStartLevelButton(Engine::SceneObject& hud) {
    using namespace Engine;
    SceneObject& root = Place(hud.AddInactiveChild("StartLevel")).Size(740, 196).In(Spot::Bottom, {0, 304});
    return root.Add<StartLevelButtonView>(AddPlayButton(root));
}

}  // namespace Features::MainMenu
