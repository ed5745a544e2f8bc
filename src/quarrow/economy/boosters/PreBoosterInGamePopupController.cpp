#include "quarrow/economy/boosters/PreBoosterInGamePopupController.h"

#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/economy/boosters/PreBoostersInGamePopup.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/lives/LifeUiController.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Boosters {

PreBoosterInGamePopupController::PreBoosterInGamePopupController(
    const Level::LevelService& levelService, const Economy::LifeController& lifeController,
    Economy::LifeUiController& lifeUiController, Infrastructure::PopupService& popupService,
    Infrastructure::SceneLoadController& sceneLoadController)
    : levelService_(levelService),
      lifeController_(lifeController),
      lifeUiController_(lifeUiController),
      popupService_(popupService),
      sceneLoadController_(sceneLoadController) {}

void PreBoosterInGamePopupController::Initialize() {
    quitting_ = lifeUiController_.OnQuitHandled.Subscribe(
        [this](bool withLoose) { withLoose ? ShowPopup() : sceneLoadController_.LoadNextScene(); });
}

void PreBoosterInGamePopupController::Deinitialize() {
    quitting_.Dispose();
    tasks_.Clear();
}

Engine::Task<> PreBoosterInGamePopupController::OpenPreBoosterPopupAsync() {
    popup_ = co_await popupService_.GetAsync<PreBoostersInGamePopup>();
    popup_->SetUp(levelService_.CurrentLevelNumber(), [this] { Retry(); }, [this] { Leave(); });
    popup_->Initialize();
    popup_->Open();
}

void PreBoosterInGamePopupController::Retry() {
    if (lifeController_.LifeAmount() <= 0 && !lifeController_.IsInfiniteLife()) {
        lifeUiController_.ShowBuyLifePopup();
        return;
    }
    popup_->InstantClose();
    sceneLoadController_.LoadGameScene();
}

void PreBoosterInGamePopupController::Leave() {
    popup_->InstantClose();
    sceneLoadController_.LoadNextScene();
}

}  // namespace Features::Boosters
