// The sale of the game without advertisements. Players who have seen enough of them are offered it at a
// discount; the time runs from when the player first sees the offer (NoAdsUiController), and the next sale
// begins on another day. Meanwhile the cheaper offers stand in the place of the usual ones, also in the shop.
#pragma once

#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/shop/OfferRule.h"
#include "quarrow/shop/no_ads/NoAdsConfig.h"

namespace Infrastructure {
class Advertisement;
class ConfigProvider;
class DateTimeService;
class TimeCyclesService;
struct AdvertisementState;
}  // namespace Infrastructure

namespace Infrastructure::PurchaseSystem {

struct SaleData {
    OfferId offerId{};  // to buy instead
    int percent = 0;
    float timeRest = 0;  // seconds
};

class NoAdsSaleController final : public ISystemInitializable,
                                  public ISystemDeinitializable,
                                  public ISavable,
                                  public IOfferRule {
public:
    NoAdsSaleController(const ConfigProvider& configProvider, Advertisement& advertisement,
                        DateTimeService& dateTimeService, TimeCyclesService& timeCyclesService);

    // A sale waits for the player to see it.
    bool NeedShowPopup() const { return needShowPopup_; }
    void OnPopupShown();
    // Of a usual offer, while the sale runs.
    std::optional<SaleData> GetSaleData(OfferId offerId) const;
    // False for a usual offer during the sale, and for a cheaper one at all other times. What has no part in
    // it is always for sale.
    bool IsAdsOfferActive(OfferId offerId) const;
    bool IsForSale(OfferId offerId) const override { return IsAdsOfferActive(offerId); }
    std::optional<OfferSale> SaleOf(OfferId offerId) const override;

    void Initialize() override;
    void Deinitialize() override;
    void Load(Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Progress&) override {}

private:
    using Trigger = Features::NoAdsUi::NoAdsTriggerData;
    // The one that counts for a usual offer; null when none has fired.
    const Trigger* FindFired(OfferId offerId) const;
    bool HasFired() const;
    double TimeRest() const;
    // A sale that began while the device's date was ahead ends no later than another one.
    void CorrectEnd();
    void HandleInterstitialShown();

    const Features::NoAdsUi::NoAdsConfig& config_;
    const ConfigProvider& configProvider_;
    Advertisement& advertisement_;
    DateTimeService& dateTimeService_;
    TimeCyclesService& timeCyclesService_;

    std::vector<Trigger> triggers_;
    std::vector<OfferId> pointless_;  // would stand in the place of what isn't sold
    bool hasAvailableSales_ = false;
    bool needShowPopup_ = false;
    AdvertisementState* state_ = nullptr;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Infrastructure::PurchaseSystem
