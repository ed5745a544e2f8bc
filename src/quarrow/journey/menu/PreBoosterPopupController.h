// Between the menu's play button and the level: the popup in which the player picks boosters.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class SceneLoadController;
}
namespace Features::MainMenu {
class StartLevelButtonController;
}

namespace Features::Boosters {

class PreBoosterSelection;

// Takes part in starting a level only through OnStartClicked, so the check for lives has been
// passed by the time the popup opens.
class PreBoosterPopupController final : public Infrastructure::ISystemInitializable,
                                        public Infrastructure::IEssential,
                                        public Infrastructure::ISystemDeinitializable {
public:
    // Keeps references only, so all three have to outlive this controller.
    PreBoosterPopupController(MainMenu::StartLevelButtonController& startButtonController,
                              Infrastructure::SceneLoadController& sceneLoadController,
                              PreBoosterSelection& selection)
        : startButtonController_(startButtonController),
          sceneLoadController_(sceneLoadController),
          selection_(selection) {}

    void Initialize() override;
    void Deinitialize() override;

private:
    void StartLevel();

    MainMenu::StartLevelButtonController& startButtonController_;
    Infrastructure::SceneLoadController& sceneLoadController_;
    PreBoosterSelection& selection_;
    // Its callback captures this, so Deinitialize disposes of it before the controller goes.
    Engine::Subscription starting_;
    // Runs the opening of the popup, which is asynchronous. Cleared after starting_ is disposed
    // of, so that no click can add a new task behind it.
    Engine::TaskScope tasks_;
};

}  // namespace Features::Boosters
