#include "quarrow/shop/no_ads/NoAdsSaleController.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/AdvertisementState.h"
#include "quarrow/shop/InAppConfig.h"

namespace Infrastructure::PurchaseSystem {

using Features::NoAdsUi::NoAdsConfig;
using Features::NoAdsUi::NoAdsTriggerType;

NoAdsSaleController::NoAdsSaleController(const ConfigProvider& configProvider, Advertisement& advertisement,
                                         DateTimeService& dateTimeService,
                                         TimeCyclesService& timeCyclesService)
    : config_(configProvider.Get<NoAdsConfig>()),
      configProvider_(configProvider),
      advertisement_(advertisement),
      dateTimeService_(dateTimeService),
      timeCyclesService_(timeCyclesService) {}

void NoAdsSaleController::Load(Progress& progress) {
    state_ = &progress.advertisementState.Open<Infrastructure::AdvertisementState>();
}

void NoAdsSaleController::Initialize() {
    const auto& offers = configProvider_.Get<InAppConfig>().Items();
    auto isForSale = [&offers](OfferId id) {
        auto row = std::ranges::find(offers, id, &InAppData::id);
        return row != offers.end() && row->isEnabled;
    };
    triggers_.clear();
    pointless_.clear();
    for (const Trigger& trigger : config_.Triggers()) {
        // Else the usual offer would go and nothing would come.
        if (isForSale(trigger.offerId) && isForSale(trigger.newOfferId)) {
            triggers_.push_back(trigger);
        } else {
            pointless_.push_back(trigger.newOfferId);
            Engine::Log::Error(
                "[GAME DESIGN] NoAdsConfig puts {} in the place of {}, but InAppConfig sells "
                "not both of them",
                Engine::EnumName(trigger.newOfferId), Engine::EnumName(trigger.offerId));
        }
    }
    hasAvailableSales_ = HasFired();
    CorrectEnd();
    const ITimeCycleReadable* day = timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Daily);
    const bool isSameDay = day && dateTimeService_.TryGetServerTime().now < day->NextResetDate();
    needShowPopup_ = hasAvailableSales_ && TimeRest() <= 0 && !isSameDay;

    subscriptions_.Clear();
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) { CorrectEnd(); });
    subscriptions_ += advertisement_.OnInterstitialShown.Subscribe([this] { HandleInterstitialShown(); });
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType type) {
        if (type != TimeCycleType::Daily) return;
        CorrectEnd();
        if (TimeRest() <= 0) needShowPopup_ = hasAvailableSales_;
    });
}

void NoAdsSaleController::Deinitialize() {
    subscriptions_.Clear();
    triggers_.clear();
    hasAvailableSales_ = needShowPopup_ = false;
}

void NoAdsSaleController::HandleInterstitialShown() {
    if (!hasAvailableSales_) hasAvailableSales_ = needShowPopup_ = HasFired();
}

const NoAdsSaleController::Trigger* NoAdsSaleController::FindFired(OfferId offerId) const {
    const Trigger* fired = nullptr;
    for (const Trigger& trigger : triggers_) {
        if (trigger.offerId == offerId && trigger.triggerType == NoAdsTriggerType::InterstitalWatched &&
            advertisement_.InterstitialCount() >= trigger.triggerValue)
            fired = &trigger;
    }
    return fired;
}

bool NoAdsSaleController::HasFired() const {
    return config_.SaleEnabled() && std::ranges::any_of(triggers_, [this](const Trigger& trigger) {
               return FindFired(trigger.offerId) != nullptr;
           });
}

// ---- While it runs

double NoAdsSaleController::TimeRest() const {
    if (!hasAvailableSales_) return 0;
    return std::max(state_->saleEndDate - dateTimeService_.TryGetServerTime().now, 0.0);
}

void NoAdsSaleController::CorrectEnd() {
    if (config_.Duration() <= 0) return;
    const Engine::DateTime now = dateTimeService_.TryGetServerTime().now;
    dateTimeService_.Limit(state_->saleEndDate, now.AddSeconds(config_.Duration()));
}

void NoAdsSaleController::OnPopupShown() {
    if (!std::exchange(needShowPopup_, false)) return;
    state_->saleEndDate = dateTimeService_.TryGetServerTime().now.AddSeconds(config_.Duration());
}

std::optional<SaleData> NoAdsSaleController::GetSaleData(OfferId offerId) const {
    const double timeRest = TimeRest();
    const Trigger* fired = FindFired(offerId);
    if (timeRest <= 0 || !fired) return std::nullopt;
    return SaleData{fired->newOfferId, fired->discountPercent, static_cast<float>(timeRest)};
}

bool NoAdsSaleController::IsAdsOfferActive(OfferId offerId) const {
    const bool isRunning = TimeRest() > 0;
    bool hasPart = false;
    for (const Trigger& trigger : triggers_) {
        if (trigger.offerId != offerId && trigger.newOfferId != offerId) continue;
        hasPart = true;
        const Trigger* fired = isRunning ? FindFired(trigger.offerId) : nullptr;
        if (isRunning ? fired && fired->newOfferId == offerId : trigger.offerId == offerId) return true;
    }
    return !hasPart && std::ranges::count(pointless_, offerId) == 0;
}

std::optional<OfferSale> NoAdsSaleController::SaleOf(OfferId offerId) const {
    for (const Trigger& trigger : triggers_) {
        if (trigger.newOfferId != offerId) continue;
        auto sale = GetSaleData(trigger.offerId);
        if (sale && sale->offerId == offerId)
            return OfferSale{trigger.offerId, sale->percent, sale->timeRest};
    }
    return std::nullopt;
}

}  // namespace Infrastructure::PurchaseSystem
