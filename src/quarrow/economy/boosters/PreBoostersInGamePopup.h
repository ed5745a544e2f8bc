// "Level failed": another try, or the way out.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
}

namespace Features::Boosters {

class PreBoostersInGamePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> levelFailedTxt, levelTxt;
        Engine::Ref<Infrastructure::GameButton> startButton, closeButton;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit PreBoostersInGamePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(int level, std::function<void()> onStart, std::function<void()> onClose);

private:
    void OnInitialize() override;
    void SubscribeButtons() override;
    void UnsubscribeButtons() override { clicks_.Clear(); }

    Pieces pieces_;
    std::function<void()> onStart_, onClose_;
    Engine::Subscriptions clicks_;
};

PreBoostersInGamePopup& BuildPreBoostersInGamePopup(Engine::SceneObject& popup);

}  // namespace Features::Boosters
