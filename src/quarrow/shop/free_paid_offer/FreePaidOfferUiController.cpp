#include "quarrow/shop/free_paid_offer/FreePaidOfferUiController.h"

#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/ShopController.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferPopup.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::FreePaidOffer {

using namespace Infrastructure;

FreePaidOfferWidget& BuildFreePaidOfferWidget(Engine::SceneObject& widget) {
    return widget.Add<FreePaidOfferWidget>(MainMenu::Widget::LayOut(widget, "gift-ladder"));
}

FreePaidOfferUiController::FreePaidOfferUiController(
    FreePaidOfferService& freePaidOfferService, PurchaseSystem::PurchaseManager& purchaseManager,
    PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
    Economy::RewardApplyController& rewardApplyController, ShopUi::ShopController& shopController,
    Level::LevelService& levelService, MainMenu::WidgetManager& widgetManager, PopupService& popupService)
    : freePaidOfferService_(freePaidOfferService),
      purchaseManager_(purchaseManager),
      purchaseOfferContainer_(purchaseOfferContainer),
      rewardApplyController_(rewardApplyController),
      shopController_(shopController),
      levelService_(levelService),
      widgetManager_(widgetManager),
      popupService_(popupService) {}

FreePaidOfferUiController::~FreePaidOfferUiController() = default;

void FreePaidOfferUiController::Initialize() {
    if (!purchaseManager_.HasStore()) return;
    subscriptions_ += levelService_.OnLevelIncremented.Subscribe([this] {
        if (!widget_ || !widget_->IsUnlocked()) LookForLadder();
    });
    subscriptions_ += freePaidOfferService_.OnCycleReset.Subscribe([this] {
        ClosePopup();
        LookForLadder();
    });
    subscriptions_ +=
        freePaidOfferService_.OnCycleSecondTick.Subscribe([this](double rest) { HandleSecond(rest); });
    subscriptions_ += purchaseOfferContainer_.OnPurchaseCompleted.Subscribe(
        [this](OfferId id, bool) { HandlePurchase(id); });
    tasks_.Run(CreateWidgetAsync());
}

void FreePaidOfferUiController::Deinitialize() {
    subscriptions_.Clear();
    popupEvents_.Clear();
    tasks_.Clear();
    if (widget_) widget_->SetAction({});
    widget_ = nullptr;
}

bool FreePaidOfferUiController::IsOfferActive() const {
    return purchaseManager_.HasStore() && freePaidOfferService_.IsOfferActive();
}

// ---- The widget

Engine::Task<> FreePaidOfferUiController::CreateWidgetAsync() {
    widget_ = co_await widgetManager_.GetOrAddWidgetAsync(
        {.id = MainMenu::WidgetId::FreePaidOffer, .asset = "FreePaidOfferWidget", .isUnlocked = false}, {});
    if (!widget_) co_return;
    widget_->SetAction([this] {
        tasks_.Run(OpenFreePaidOfferPopupAsync(OpeningMethod::Yourself, "free_paid_offer_widget"));
    });
    LookForLadder();
}

// Analysts are told of each look, whether there is a ladder or not.
void FreePaidOfferUiController::LookForLadder() {
    RefreshWidget();
    freePaidOfferService_.OnOfferRefreshed();
}

void FreePaidOfferUiController::RefreshWidget() {
    if (!widget_) return;
    widget_->SetUnlocked(IsOfferActive());
    widget_->SetText(TimeUtils::GetTimeStringForWidget(freePaidOfferService_.TimeRest()));
    widget_->SetNotifierActive(freePaidOfferService_.IsCurrentFreeReward());
    widgetManager_.ShowWidgets();
}

void FreePaidOfferUiController::HandleSecond(double timeRest) {
    if (!widget_ || !widget_->IsUnlocked()) return;
    if (IsOfferActive()) {
        widget_->SetText(TimeUtils::GetTimeStringForWidget(timeRest));
    } else {  // its time is over, or it was switched off from outside
        ClosePopup();
        RefreshWidget();
    }
}

// ---- The popup

Engine::Task<> FreePaidOfferUiController::OpenFreePaidOfferPopupAsync(OpeningMethod openingMethod,
                                                                      std::string source) {
    if (!IsOfferActive()) co_return;
    popup_ = co_await popupService_.GetAsync<FreePaidOfferPopup>();
    if (popup_->IsOpened()) co_return;
    lastOfferOpeningMethod_ = openingMethod;
    lastOfferSource_ = std::move(source);
    popupEvents_.Clear();
    popupEvents_ += popup_->OnTakeAttempt.Subscribe([this] { TakeCurrentStep(); });
    popupEvents_ += popup_->OnOfferShow.Subscribe([this](OfferId id) {
        purchaseManager_.Track("iap_offer", id, lastOfferOpeningMethod_, lastOfferSource_);
    });
    popup_->Initialize();
    popup_->Open();
}

void FreePaidOfferUiController::ClosePopup() {
    if (popup_) popup_->Close();
}

// ---- Taking a step

void FreePaidOfferUiController::TakeCurrentStep() {
    if (!IsOfferActive()) return;
    const FreePaidOfferRewardData& step = *freePaidOfferService_.CurrentStep();
    if (!step.IsFree()) {
        purchaseManager_.InitiatePurchase(step.InAppOfferId, lastOfferOpeningMethod_, lastOfferSource_);
        return;
    }
    if (auto reward = Economy::RewardUtils::ConvertFromJson(step.rewardJson))
        rewardApplyController_.ApplyComplexReward(*reward, "qw_free_paid_free");
    freePaidOfferService_.OnOfferApplied();
    RefreshWidget();
    popup_->ShowTaken();
}

// The player has the reward by now. What was paid for on an earlier ladder takes no step of this one.
void FreePaidOfferUiController::HandlePurchase(OfferId id) {
    const PurchaseSystem::InAppData* offer = purchaseOfferContainer_.FindPurchasable(id);
    if (!offer || offer->group != PurchaseSystem::OfferGroup::FreePaid) return;
    const FreePaidOfferRewardData* step = freePaidOfferService_.CurrentStep();
    if (step && step->InAppOfferId == id) {
        freePaidOfferService_.OnOfferApplied();
        RefreshWidget();
    }
    tasks_.Run(ShowBoughtAsync(id));
}

Engine::Task<> FreePaidOfferUiController::ShowBoughtAsync(OfferId id) {
    co_await shopController_.ShowRewardAsync(id, popup_ && popup_->IsOpened());
    if (popup_ && popup_->IsOpened()) popup_->ShowTaken();
}

}  // namespace Features::FreePaidOffer
