#include "quarrow/journey/lost/QuitLevelController.h"

#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/journey/lost/LostItemList.h"
#include "quarrow/journey/lost/QuitLevelPopup.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"

namespace Features::Level {

QuitLevelController::QuitLevelController(Infrastructure::PopupService& popupService, LevelOutcome& outcome,
                                         const LostItemList* lostItems,
                                         Economy::LifeController& lifeController,
                                         Events::LeaveLevelRequest& leaveLevelRequest)
    : popupService_(popupService),
      outcome_(outcome),
      lostItems_(lostItems),
      lifeController_(lifeController),
      leaveLevelRequest_(leaveLevelRequest) {}

QuitLevelController::~QuitLevelController() = default;

void QuitLevelController::Initialize() {
    subscriptions_ += leaveLevelRequest_.Subscribe([this] { tasks_.Run(ShowQuitLevelPopupAsync()); });
    // Endless lives may end while the question stands open.
    subscriptions_ += lifeController_.OnTimerUpdate.Subscribe([this](const auto&) {
        if (quitLevelPopup_ && quitLevelPopup_->IsOpened() && CostsLife() != isLifeAsked_) Ask();
    });
}

void QuitLevelController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
}

Engine::Task<> QuitLevelController::ShowQuitLevelPopupAsync() {
    quitLevelPopup_ = co_await popupService_.GetAsync<QuitLevelPopup>();
    quitLevelPopup_->SetUp([this](QuitLevelState state) { HandleQuit(state); });
    quitLevelPopup_->Initialize();
    Ask();
    quitLevelPopup_->Open();
}

bool QuitLevelController::CostsLife() const {
    return outcome_.Stage() != LevelStage::Waiting && lifeController_.CanLoseLife();
}

void QuitLevelController::Ask() {
    isLifeAsked_ = CostsLife();
    if (isLifeAsked_ || outcome_.Stage() == LevelStage::Waiting) {
        quitLevelPopup_->ShowLife(isLifeAsked_);
    } else {
        quitLevelPopup_->ShowLostItems(GetLostItems(lostItems_));
    }
}

void QuitLevelController::HandleQuit(QuitLevelState state) {
    if (outcome_.Stage() == LevelStage::Waiting) {
        outcome_.GoOn();
        return;
    }
    if (CostsLife() != isLifeAsked_) return Ask();
    std::vector<LostItemData> lost = GetLostItems(lostItems_);
    auto isMoreThanALife = [](const LostItemData& item) { return item.lostItemType != LostItemType::Lives; };
    if (state == QuitLevelState::LoseLife && std::ranges::any_of(lost, isMoreThanALife)) {
        quitLevelPopup_->ShowLostItems(std::move(lost));
        return;
    }
    quitLevelPopup_->Close();
    outcome_.Lose(LoseReason::LevelExit);
}

}  // namespace Features::Level
