#include "quarrow/journey/before_level/PreBoosterSelection.h"

#include "engine/tasks/OrElse.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/boosters/TextKeys.h"
#include "quarrow/journey/before_level/PreBoosterSlotView.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Boosters {

using namespace Infrastructure;

PreBoosterSelection::PreBoosterSelection(BoostersManager& boostersManager, PopupService& popupService,
                                         const Pool::PoolService& poolService, AnalyticSender& analytics)
    : boostersManager_(boostersManager),
      popupService_(popupService),
      poolService_(poolService),
      analytics_(analytics) {}

PreBoosterSelection::~PreBoosterSelection() = default;

Engine::Task<> PreBoosterSelection::OpenPopupAsync(Offer offer) {
    std::function<void()> start = offer.onStart;
    return Engine::OrElse(ShowAsync(std::move(offer)),
                          "[Boosters] they can't be chosen, so the level begins without any",
                          std::move(start));
}

Engine::Task<> PreBoosterSelection::ShowAsync(Offer offer) {
    popup_ = co_await popupService_.GetAsync<PreBoostersPopup>();
    popup_->Initialize();
    subscriptions_.Clear();
    subscriptions_ +=
        popup_->OnStartClick.Subscribe([this, isLost = offer.isLost, start = std::move(offer.onStart)] {
            analytics_.TrackClick(isLost ? "PreBoostersInGamePopup" : "PreBoostersPopup", "StartLevelButton");
            start();
        });
    subscriptions_ += popup_->OnCloseClick.Subscribe(std::move(offer.onClose));
    subscriptions_ += popup_->OnSlotClick.Subscribe(
        [this](BoosterType type) { OnSlotClick(*boostersManager_.FindModel(type)); });
    subscriptions_ += boostersManager_.OnBoosterUpdated.Subscribe(
        [this](BoosterType type) { RefreshSlotView(*boostersManager_.FindModel(type)); });

    std::erase_if(selectedPreBoosters_, [this](BoosterType type) { return type != freePreBoosterLocked_; });
    for (BoosterModel* model : boostersManager_.RefreshPreBoosters()) RefreshSlotView(*model);
    popup_->ShowLevel(offer.level, offer.difficulty, offer.isLost);
    popup_->Open();
}

void PreBoosterSelection::ClosePopup() {
    popup_->Close();
}

void PreBoosterSelection::HandOver() {
    if (popup_) popup_->InstantClose();
    boostersManager_.SetSelectedPreBoosters(selectedPreBoosters_);
}

void PreBoosterSelection::RefreshSlotView(const BoosterModel& model) const {
    PreBoosterSlotView* slot = popup_->FindSlot(model.Type());
    if (!slot) return;
    bool isSelected = std::ranges::find(selectedPreBoosters_, model.Type()) != selectedPreBoosters_.end();
    slot->RefreshState(model, isSelected, boostersManager_.GetInfiniteSecondsLeft(model));
}

void PreBoosterSelection::OnSlotClick(BoosterModel& model) {
    switch (model.CurrentState()) {
        case BoosterStateType::NeedBuy:
            return boostersManager_.OpenBoosterBuyPopup(model);
        case BoosterStateType::Infinite:
            return ShowInfinitePreBoosterText(model);
        case BoosterStateType::Free:
            if (freePreBoosterLocked_ != BoosterType::None) return;
            freePreBoosterLocked_ = model.Type();
            selectedPreBoosters_.push_back(model.Type());
            break;
        case BoosterStateType::Ready:
            if (std::erase(selectedPreBoosters_, model.Type()) == 0)
                selectedPreBoosters_.push_back(model.Type());
            break;
        default:
            break;
    }
    RefreshSlotView(model);
}

void PreBoosterSelection::ShowInfinitePreBoosterText(const BoosterModel& model) {
    if (flyText_) flyText_->ForceStop();
    flyText_ =
        poolService_.Get<Pool::FloatingTextPool>().TryGetItem(Pool::FloatingTextType::InfinitePreBooster);
    if (!flyText_) return;
    // As high as the slot, but in the middle: beside it there is no room for long names.
    Engine::Vec2 place{popup_->GetTransform().Position().x,
                       popup_->FindSlot(model.Type())->GetTransform().Position().y};
    flyText_->Show(TextOf(LocKeys::Boosters::FloatingTextInfiniteBooster, model.Name()), place);
}

}  // namespace Features::Boosters
