// How super speed is earned and what it does.
#pragma once

#include "quarrow/toolkit/popups/InfoPopupBase.h"

namespace Features::SuperSpeed {

class SuperSpeedController;

class SuperSpeedInfoPopup final : public Infrastructure::InfoPopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, levelsTxt, activateTxt, boostTxt;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SuperSpeedInfoPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const SuperSpeedController& superSpeed) { superSpeed_ = &superSpeed; }

private:
    void Tell(Infrastructure::InfoStory& story) override;

    Pieces pieces_;
    const SuperSpeedController* superSpeed_ = nullptr;
};

SuperSpeedInfoPopup& BuildSuperSpeedInfoPopup(Engine::SceneObject& popup);

}  // namespace Features::SuperSpeed
