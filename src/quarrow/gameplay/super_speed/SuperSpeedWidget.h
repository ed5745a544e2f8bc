// How far the player is on the way to super speed. A tap explains it, or tells the level from which it
// counts.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/TaskScope.h"

namespace Engine {
class Text;
}
namespace Infrastructure {
class CustomButton;
class Icon;
class PopupService;
class Steps;
class TooltipService;
}  // namespace Infrastructure

namespace Features::SuperSpeed {

class SuperSpeedController;

class SuperSpeedWidget final : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::CustomButton& button;
        Infrastructure::Icon& icon;
        Infrastructure::Icon& lock;
        Infrastructure::Steps& steps;
        Engine::Text& lockedTxt;
    };
    explicit SuperSpeedWidget(const Pieces& pieces) : pieces_(pieces) {}
    void Construct(const SuperSpeedController& superSpeed, Infrastructure::PopupService& popupService,
                   Infrastructure::TooltipService& tooltipService);

    // Shown from the level on that announces it.
    void Refresh();

private:
    void OnClick();

    Pieces pieces_;
    const SuperSpeedController* superSpeed_ = nullptr;
    Infrastructure::PopupService* popupService_ = nullptr;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    Engine::Subscription click_;
    Engine::TaskScope tasks_;
};

SuperSpeedWidget& AddSuperSpeedWidget(Engine::SceneObject& parent, float width);

}  // namespace Features::SuperSpeed
