/*
 * Builds the start button and fills it for the next level. Initialize sets look and text, passes
 * the button's clicks on as OnClicked and only then shows it; Deinitialize undoes the last two.
 */
#include "quarrow/journey/menu/StartLevelButtonView.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/hud/DifficultyLook.h"
#include "quarrow/gameplay/hud/TextKeys.h"
#include "quarrow/toolkit/ui/Pages.h"

namespace Features::MainMenu {

using namespace Infrastructure;

void StartLevelButtonView::Initialize(int nextLevel, Level::LevelDifficulty difficulty, int streakFactor) {
    auto [tone, picture, name] = Level::DifficultyLook::Of(difficulty);
    button_.SetDifficulty(tone, picture, name);
    button_.SetText(TextOf(LocKeys::MetaHud::StartGame, std::to_string(nextLevel)));
    // Only a factor above 1 is written out: 3 becomes x3.
    button_.SetStreak(streakFactor > 1 ? fmt::format("x{}", streakFactor) : "");
    click_ = button_.Button().OnClick.Subscribe([this] { OnClicked.Raise(); });
    // An earlier stay in the menu may have left the button without taps.
    SetTappable(true);
    Object().SetActive(true);
}

void StartLevelButtonView::SetTappable(bool isTappable) {
    button_.Button().SetInteractable(isTappable);
}

void StartLevelButtonView::Deinitialize() {
    click_.Dispose();
    Object().SetActive(false);
}

StartLevelButtonView& BuildStartLevelButton(Engine::SceneObject& hud) {
    using namespace Engine;
    // Added inactive, so it stays hidden until Initialize has filled it.
    SceneObject& root = Place(hud.AddInactiveChild("StartLevel")).Size(740, 196).In(Spot::Bottom, {0, 304});
    return root.Add<StartLevelButtonView>(AddPlayButton(root));
}

}  // namespace Features::MainMenu
