// What follows a lost level: the popup from which the player tries again, or leaves for the next scene.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class SceneLoadController;
}
namespace Features::Economy {
class LifeController;
class LifeUiController;
}  // namespace Features::Economy
namespace Features::Level {
class LevelOutcome;
class LevelService;
}  // namespace Features::Level

namespace Features::Boosters {

class PreBoosterSelection;

class PreBoosterInGamePopupController final : public Infrastructure::ISystemInitializable,
                                              public Infrastructure::ISystemDeinitializable {
public:
    PreBoosterInGamePopupController(const Level::LevelService& levelService,
                                    const Economy::LifeController& lifeController,
                                    Economy::LifeUiController& lifeUiController, Level::LevelOutcome& outcome,
                                    Infrastructure::SceneLoadController& sceneLoadController,
                                    PreBoosterSelection& selection);

    void ShowPopup();

    void Initialize() override;
    void Deinitialize() override;

private:
    void Retry();
    void Leave();

    const Level::LevelService& levelService_;
    const Economy::LifeController& lifeController_;
    Economy::LifeUiController& lifeUiController_;
    Level::LevelOutcome& outcome_;
    Infrastructure::SceneLoadController& sceneLoadController_;
    PreBoosterSelection& selection_;
    Engine::Subscription losing_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Boosters
