// The menu's big button: the number of the next level, and a warning when that is a hard one.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "quarrow/words/LevelWords.h"

namespace Infrastructure {
class PlayButton;
}

namespace Features::MainMenu {

class StartLevelButtonView final : public Engine::Component {
public:
    explicit StartLevelButtonView(Infrastructure::PlayButton& button) : button_(button) {}

    Engine::Event<> OnClicked;

    // Shows it; with a flame when the win streak multiplies what the level brings.
    void Initialize(int nextLevel, Level::LevelDifficulty difficulty, int streakFactor);
    // Grey while taps don't reach it.
    void SetTappable(bool isTappable);
    void Deinitialize();

private:
    Infrastructure::PlayButton& button_;
    Engine::Subscription click_;
};

StartLevelButtonView& BuildStartLevelButton(Engine::SceneObject& hud);

}  // namespace Features::MainMenu
