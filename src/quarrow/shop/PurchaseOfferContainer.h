// What is for sale, to which players, and what the player has bought. Gives the reward of a completed
// purchase; whether one is completed is PurchaseManager's business.
#pragma once

#include <map>
#include <tuple>

#include "engine/base/Event.h"
#include "engine/container/Scope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/save/MovesOver.h"
#include "quarrow/economy/rewards/ComplexReward.h"
#include "quarrow/shop/InAppConfig.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/words/TimeCycleType.h"

namespace Features::Economy {
class RewardApplyController;
}
namespace Features::SuperDiscountUi {
struct SuperDiscountState;
}
namespace Infrastructure {
class Advertisement;
class ConfigProvider;
class DateTimeService;
class TimeCyclesService;
struct TNPurchasedProduct;
}  // namespace Infrastructure

namespace Infrastructure::PurchaseSystem {

class IOfferRule;
struct PurchaseState;

// An offer as a screen shows it.
struct PurchaseOfferUiDatasource {
    OfferId id{};
    OfferType offerType{};
    OfferGroup offerGroup{};
    PurchaseOfferUiType purchaseOfferUiType{};
    Features::Economy::ComplexReward complexReward;
    std::string priceString;  // as the store writes it; "..." until it has told
    bool isBestPrice = false, isPopular = false, isDecorative = false;
    int32_t maxLimit = 0, curLimit = 0;  // how often it can be taken in a cycle, and was
    // A heading tells of the sale below it.
    int32_t salePercent = 0;
    std::string oldPriceString;
    Style::Tone tone = Style::Tone::Purple;  // of a bundle; a super discount's changes from week to week
    double timeRest = 0;  // seconds until it goes, or can be taken again; 0 when there is no such time

    bool IsUsedUp() const { return offerType == OfferType::RewardedAd && curLimit >= maxLimit; }
    // All but the countdown.
    bool LooksLike(const PurchaseOfferUiDatasource& other) const {
        auto looks = [](const PurchaseOfferUiDatasource& offer) {
            return std::tie(offer.id, offer.priceString, offer.maxLimit, offer.curLimit, offer.salePercent,
                            offer.oldPriceString, offer.tone);
        };
        return looks(*this) == looks(other);
    }
};

class PurchaseOfferContainer final : public ISystemInitializable,
                                     public ISystemDeinitializable,
                                     public ISavable,
                                     public IMovesOver {
public:
    PurchaseOfferContainer(const ConfigProvider& configProvider,
                           Features::Economy::RewardApplyController& rewardApplyController,
                           Advertisement& advertisement, const DateTimeService& dateTimeService,
                           TimeCyclesService& timeCyclesService, const Engine::Collection<IOfferRule>& rules);
    ~PurchaseOfferContainer() override;

    // With whether it was the offer's first.
    Engine::Event<OfferId, bool> OnPurchaseCompleted;
    // Offers with a daily limit can be taken again.
    Engine::Event<> OnOfferCycleReset;
    // The store has told them. That can take a while, so each view of a price listens.
    Engine::Event<> OnPricesChanged;
    // The player has looked at one.
    Engine::Event<> OnOfferSeen;

    // Without headings.
    std::vector<InAppData> PurchasableOfferDataList() const;
    // Null for a heading, and for what is not in the table.
    const InAppData* FindPurchasable(OfferId id) const;
    OfferType GetOfferType(OfferId id) const;
    bool IsOfferLimitReached(OfferId id) const;
    bool IsInAppPurchased(OfferId id) const;
    // The shop from its top: what a player at that level may see.
    std::vector<PurchaseOfferUiDatasource> GetOfferUiDatasources(int filterLevel) const;
    std::optional<PurchaseOfferUiDatasource> GetOfferUiDatasource(OfferId id) const;

    // From the shop's top; `none` when the player may see no offer of that group now.
    OfferId GetFirstActiveOfferOfType(OfferGroup group, int filterLevel) const;
    // Super discounts are for sale in the first two days of their week. 0 outside of them.
    double SuperDiscountTimeRest() const;

    // Something free that the player has not seen in the shop since it came.
    bool HasUnseenAvailableRewarded() const;
    void SetOfferSeenThisCycle(OfferId id);

    // Gives the reward and writes it down, with the store's name of the purchase.
    void CompleteOfferPurchase(OfferId id, std::string transaction = {});
    // Seconds since the player received it; infinite when that isn't known.
    double AgeOf(const TNPurchasedProduct& purchase) const;
    // The player can buy it again, as for the first time.
    void RemoveOfferFromPurchased(OfferId id);
    // Whether the player can make use of the offer now.
    bool CanReceive(OfferId id) const;
    // What was bought in a game that was given up for this one. Whether there was anything.
    bool GiveMovedPurchases();
    bool MoveOver(Progress& kept, const Progress& givenUp) const override;
    void SetOfferLocalizedPrices(std::map<OfferId, std::string> prices);
    PurchaseState& State() const { return *state_; }

    void Initialize() override;
    void Deinitialize() override { subscriptions_.Clear(); }
    void Load(Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Progress&) override {}

private:
    struct Offer {
        InAppData data;
        Features::Economy::ComplexReward reward;
    };
    const Offer* Find(OfferId id) const;
    bool GivesAnything(const Features::Economy::ComplexReward& reward) const;
    bool IsGivenByNobody(OfferId id) const;
    bool IsExcluded(const InAppData& row, int filterLevel) const;
    int BoughtThisCycle(OfferId id) const;
    PurchaseOfferUiDatasource Describe(const Offer& offer) const;
    void BeginCycle(TimeCycleType type);
    void Give(const Offer& offer, bool isFirst, std::string transaction);

    const ConfigProvider& configProvider_;
    Features::Economy::RewardApplyController& rewardApplyController_;
    Advertisement& advertisement_;
    const DateTimeService& dateTimeService_;
    TimeCyclesService& timeCyclesService_;
    const Engine::Collection<IOfferRule>& rules_;

    std::vector<Offer> offers_;  // in the shop's order
    std::map<OfferId, std::string> prices_;
    PurchaseState* state_ = nullptr;
    const Features::SuperDiscountUi::SuperDiscountState* superDiscountState_ = nullptr;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Infrastructure::PurchaseSystem
