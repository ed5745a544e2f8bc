// What follows a lost level: the popup from which the player tries again, or leaves for the next scene.
#pragma once

#include "engine/base/Event.h"
#include "engine/base/Handle.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class PopupService;
class SceneLoadController;
}  // namespace Infrastructure
namespace Features::Economy {
class LifeController;
class LifeUiController;
}  // namespace Features::Economy
namespace Features::Level {
class LevelService;
}

namespace Features::Boosters {

class PreBoostersInGamePopup;

class PreBoosterInGamePopupController final : public Infrastructure::ISystemInitializable,
                                              public Infrastructure::ISystemDeinitializable {
public:
    PreBoosterInGamePopupController(const Level::LevelService& levelService,
                                    const Economy::LifeController& lifeController,
                                    Economy::LifeUiController& lifeUiController,
                                    Infrastructure::PopupService& popupService,
                                    Infrastructure::SceneLoadController& sceneLoadController);

    void ShowPopup() { tasks_.Run(OpenPreBoosterPopupAsync()); }

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> OpenPreBoosterPopupAsync();
    void Retry();
    void Leave();

    const Level::LevelService& levelService_;
    const Economy::LifeController& lifeController_;
    Economy::LifeUiController& lifeUiController_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::SceneLoadController& sceneLoadController_;

    Engine::Ref<PreBoostersInGamePopup> popup_;
    Engine::Subscription quitting_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Boosters
