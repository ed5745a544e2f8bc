/*
 * Puts the booster popup between a click on start and the loading of the level. A click opens it
 * with the level's number and difficulty; its onStart leads to StartLevel, while onClose only
 * closes it and the player stays in the menu.
 */
#include "quarrow/journey/menu/PreBoosterPopupController.h"

#include "quarrow/journey/before_level/PreBoosterSelection.h"
#include "quarrow/journey/menu/StartLevelButtonController.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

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
    // The selection is handed over before the change of scene is asked for.
    selection_.HandOver();
    sceneLoadController_.LoadGameScene();
}

}  // namespace Features::Boosters
