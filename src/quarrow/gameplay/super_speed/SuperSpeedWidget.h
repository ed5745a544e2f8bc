// How far the player is on the way to super speed. A tap explains it, or tells the level from which it
// counts.
#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/TaskScope.h"

namespace Infrastructure {
class PopupService;
class StepsCard;
class TooltipService;
}  // namespace Infrastructure

namespace Features::SuperSpeed {

class SuperSpeedController;

class SuperSpeedWidget final : public Engine::Component {
public:
    explicit SuperSpeedWidget(Infrastructure::StepsCard& card) : card_(card) {}
    void Construct(const SuperSpeedController& superSpeed, Infrastructure::PopupService& popupService,
                   Infrastructure::TooltipService& tooltipService);

    // Shown from the level on that announces it.
    void Refresh();

private:
    void OnClick();

    Infrastructure::StepsCard& card_;
    const SuperSpeedController* superSpeed_ = nullptr;
    Infrastructure::PopupService* popupService_ = nullptr;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    Engine::Subscription click_;
    Engine::TaskScope tasks_;
};

SuperSpeedWidget& AddSuperSpeedWidget(Engine::SceneObject& parent, float width);

}  // namespace Features::SuperSpeed
