// The reward of a won level: its coins, the time that was left, and the way on.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
}

namespace Features::WinStreak {
class WinStreakUIPanel;
}

namespace Features::Level {

class LevelCompletePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> header, coinsText, timeTxt;
        Engine::Ref<Infrastructure::GameButton> agreeBtn;
        Engine::Ref<Engine::SceneObject> heap;
        Engine::Ref<WinStreak::WinStreakUIPanel> winStreakPanel;
    };
    // What it looks like: LevelCompletePopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);

    explicit LevelCompletePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    // The pictures lie in the hole on top.
    void SetUp(std::string coins, std::string time, const std::vector<std::string>& pictures,
               std::function<void()> nextCallback);

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }
    void OnBeginOpen() override;

    Pieces pieces_;
    std::function<void()> nextCallback_;
    Engine::Subscription click_;
};

LevelCompletePopup& BuildLevelCompletePopup(Engine::SceneObject& popup);
// Things in a heap, the first ones in front.
void ShowHeap(Engine::SceneObject& heap, const std::vector<std::string>& pictures);

}  // namespace Features::Level
