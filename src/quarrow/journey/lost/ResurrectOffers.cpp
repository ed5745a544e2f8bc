#include "quarrow/journey/lost/ResurrectOffers.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/journey/lost/OfferCarousel.h"
#include "quarrow/journey/lost/ResurrectOfferConfig.h"
#include "quarrow/journey/lost/ResurrectPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassOfferController.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/ShopController.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Level {

using namespace Infrastructure;
using namespace PurchaseSystem;

ResurrectOffers::ResurrectOffers(const ConfigProvider& configProvider, ShopUi::ShopController& shopController,
                                 const PurchaseManager& purchaseManager,
                                 PurchaseOfferContainer& purchaseOfferContainer,
                                 SeasonPass::SeasonPassOfferController* seasonPassOfferController,
                                 const PopupService& popupService, AnalyticSender& analyticSender)
    : configProvider_(configProvider),
      shopController_(shopController),
      purchaseManager_(purchaseManager),
      purchaseOfferContainer_(purchaseOfferContainer),
      seasonPassOfferController_(seasonPassOfferController),
      popupService_(popupService),
      analyticSender_(analyticSender) {}

void ResurrectOffers::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    if (seasonPassOfferController_) seasonPassOfferController_->SetLoseReason(LoseReason::None);
}

void ResurrectOffers::ShowIn(ResurrectPopup& popup, LoseReason reason,
                             std::function<bool(const Economy::ComplexReward&)> revive) {
    popup_ = popup;
    revive_ = std::move(revive);
    if (seasonPassOfferController_) seasonPassOfferController_->SetLoseReason(reason);
    Refresh();
    popup.Offers().Begin();

    subscriptions_.Clear();
    subscriptions_ += popup.Offers().OnOfferBuyAttempt.Subscribe([this](OfferId id) {
        shopController_.ExecuteBuyAttempt(id, OpeningMethod::Forse, ShopOpenSource::ResurrectPopup);
    });
    subscriptions_ += popup.Offers().OnOfferShow.Subscribe([this](OfferId id) {
        analyticSender_.SendEvent("iap_offer", {.tag = Engine::EnumName(id),
                                                .number1 = static_cast<int64_t>(OpeningMethod::Forse),
                                                .extra1 = ShopOpenSource::ResurrectPopup});
    });
    subscriptions_ += purchaseOfferContainer_.OnPurchaseCompleted.Subscribe(
        [this](OfferId id, bool) { HandlePurchase(id); });
    tasks_.Clear();
    tasks_.Run(FollowAsync());
    tasks_.Run(WaitForStoreAsync());
}

void ResurrectOffers::Refresh() {
    const auto inShop = shopController_.Offers();
    std::vector<PurchaseOfferUiDatasource> shown;
    for (OfferId id : configProvider_.Get<ResurrectOfferConfig>().GetOrderedOffers()) {
        auto offer = std::ranges::find(inShop, id, &PurchaseOfferUiDatasource::id);
        if (offer != inShop.end() && !offer->isDecorative) shown.push_back(*offer);
    }
    popup_->ShowOffers(shown, [this](const PurchaseOfferUiDatasource& offer) {
        return seasonPassOfferController_ && offer.id == seasonPassOfferController_->Offer()
                   ? seasonPassOfferController_->SecondChanceText()
                   : std::string();
    });
}

Engine::Task<> ResurrectOffers::FollowAsync() {
    while (true) {
        co_await Engine::UnscaledSeconds(1);
        if (!popup_ || !popup_->IsOpened()) break;
        Refresh();
        // An offer that the player looks at closely stays where it is.
        popup_->Offers().SetResting(popupService_.IsCovered(popup_->Object()));
    }
    if (seasonPassOfferController_) seasonPassOfferController_->SetLoseReason(LoseReason::None);
}

Engine::Task<> ResurrectOffers::WaitForStoreAsync() {
    while (true) {
        co_await Engine::NextFrame();
        if (!popup_ || !popup_->IsOpened()) co_return;
        popup_->SetWaiting(purchaseManager_.IsWaiting());
    }
}

void ResurrectOffers::HandlePurchase(OfferId id) {
    if (!popup_ || !popup_->IsOpened()) return;
    const auto offer = purchaseOfferContainer_.GetOfferUiDatasource(id);
    if (id == OfferId::qw_season_pass_offer && offer && revive_(offer->complexReward)) return;
    Refresh();
}

}  // namespace Features::Level
