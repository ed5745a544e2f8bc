#include "quarrow/economy/boosters/PreBoosterPopupController.h"

#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/economy/boosters/PreBoosterSelection.h"
#include "quarrow/main_menu/start_level/StartLevelButtonController.h"

namespace Features::Boosters {

void PreBoosterPopupController::Initialize() {
    starting_ = startButtonController_.OnStartClicked.Subscribe([this](const MainMenu::StartLevelArgs& args) {
        tasks_.Run(selection_.OpenPopupAsync({.level = args.levelNumber,
                                              .difficulty = args.difficulty,
                                              .isLost = false,
                                              .onStart = [this] { StartLevel(); },
                                              .onClose = [this] { selection_.ClosePopup(); }}));
    });
}

void PreBoosterPopupController::Deinitialize() {
    starting_.Dispose();
    tasks_.Clear();
}

void PreBoosterPopupController::StartLevel() {
    selection_.HandOver();
    sceneLoadController_.LoadGameScene();
}

}  // namespace Features::Boosters
