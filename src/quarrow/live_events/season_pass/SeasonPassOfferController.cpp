#include "quarrow/live_events/season_pass/SeasonPassOfferController.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassOfferRewardPopup.h"
#include "quarrow/live_events/season_pass/SeasonPassPurchasePopup.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::SeasonPass {

using namespace Infrastructure;
using namespace PurchaseSystem;

SeasonPassOfferController::SeasonPassOfferController(SeasonPassManager& manager,
                                                     PurchaseManager& purchaseManager,
                                                     PurchaseOfferContainer& purchaseOfferContainer,
                                                     PopupService& popupService)
    : manager_(manager),
      purchaseManager_(purchaseManager),
      purchaseOfferContainer_(purchaseOfferContainer),
      popupService_(popupService) {}

void SeasonPassOfferController::Initialize() {
    // Each season sells its own.
    subscriptions_ += manager_.OnReset.Subscribe(
        [this] { purchaseOfferContainer_.RemoveOfferFromPurchased(OfferId::qw_season_pass_offer); });
    subscriptions_ += purchaseOfferContainer_.OnPricesChanged.Subscribe([this] { ShowPrice(); });
}

void SeasonPassOfferController::ShowPrice() {
    const auto offer = purchaseOfferContainer_.GetOfferUiDatasource(Offer());
    if (purchasePopup_ && offer) purchasePopup_->SetPrice(offer->priceString);
}

void SeasonPassOfferController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
}

bool SeasonPassOfferController::IsOnSale() const {
    return purchaseManager_.HasStore() && manager_.IsForSale(Offer()) &&
           purchaseOfferContainer_.FindPurchasable(Offer());
}

std::string SeasonPassOfferController::SecondChanceText() const {
    using namespace LocKeys::SeasonPassOffer;
    return SecondChanceText(SeasonPassOfferResurrectLife, SeasonPassOfferResurrectTime);
}

std::string SeasonPassOfferController::SecondChanceText(std::string_view lifeKey,
                                                        std::string_view timeKey) const {
    const auto offer = purchaseOfferContainer_.GetOfferUiDatasource(Offer());
    if (!offer || loseReason_ == Level::LoseReason::None) return {};
    const Economy::ComplexReward& reward = offer->complexReward;
    if (loseReason_ != Level::LoseReason::Timer)
        return reward.resurrectReward ? "<sprite name=life> " + TextOf(lifeKey) : "";
    return reward.resurrectTimeRewardSec > 0
               ? fmt::format("<sprite name=time-up> +{} {}", reward.resurrectTimeRewardSec, TextOf(timeKey))
               : "";
}

void SeasonPassOfferController::OpenOffer(OpeningMethod openingMethod, std::string source) {
    if (!manager_.IsFeatureEnabled())
        Engine::Log::Error("Can't open Season Pass Offer. Season Pass not enabled!");
    if (manager_.State().isPremiumBought)
        Engine::Log::Error("Can't open Season Pass Offer. Season Pass premium already active!");
    if (IsOnSale()) tasks_.Run(OpenOfferAsync(openingMethod, std::move(source)));
}

Engine::Task<> SeasonPassOfferController::OpenOfferAsync(OpeningMethod openingMethod, std::string source) {
    auto popup = co_await popupService_.GetAsync<SeasonPassPurchasePopup>();
    using namespace LocKeys::SeasonPassOffer;
    std::string badge;
    if (source == ShopOpenSource::ResurrectPopup)
        badge = SecondChanceText(SeasonPassOfferPopupResurrectLife, SeasonPassOfferPopupResurrectTime);
    popup->SetUp(std::move(badge), [this, popup, openingMethod, source = std::move(source)] {
        purchaseManager_.InitiatePurchase(Offer(), openingMethod, source);
        popup->Close();
    });
    purchasePopup_ = popup;
    ShowPrice();
    popup->Initialize();
    popup->Open();
}

std::vector<Economy::UnseenReward> SeasonPassOfferController::Thanks(
    const Economy::ComplexReward& reward) const {
    return {{.popup = std::string(Engine::ShortTypeName<SeasonPassOfferRewardPopup>())},
            {.rewards = {reward},
             .header = std::string(LocKeys::SeasonPassOffer::SeasonPassRewardHeader),
             .body = std::string(LocKeys::SeasonPassOffer::SeasonPassRewardPass),
             .note = std::string(LocKeys::SeasonPassOffer::SeasonPassRewardActivate)}};
}

}  // namespace Features::SeasonPass
