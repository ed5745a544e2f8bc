#include "quarrow/shop/PurchaseOfferContainer.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardContainersConfig.h"
#include "quarrow/economy/rewards/RewardUtils.h"
#include "quarrow/shop/OfferRule.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/shop/SkinConfiguration.h"
#include "quarrow/shop/SuperDiscountState.h"

namespace Infrastructure::PurchaseSystem {

namespace {

// When an offer's count begins anew. All of one cycle are counted together.
std::optional<TimeCycleType> CycleOf(OfferId id) {
    if (id == OfferId::qw_rewarded_coins) return TimeCycleType::Daily;
    if (id >= OfferId::qw_super_discount_1 && id <= OfferId::qw_super_discount_7)
        return TimeCycleType::SuperDiscountWeekly;
    return std::nullopt;
}
bool IsNoAds(OfferId id) {
    return Engine::EnumName(id).find("no_ads") != std::string::npos;
}

}  // namespace

PurchaseOfferContainer::PurchaseOfferContainer(
    const ConfigProvider& configProvider, Features::Economy::RewardApplyController& rewardApplyController,
    Advertisement& advertisement, const DateTimeService& dateTimeService,
    TimeCyclesService& timeCyclesService, const Engine::Collection<IOfferRule>& rules)
    : configProvider_(configProvider),
      rewardApplyController_(rewardApplyController),
      advertisement_(advertisement),
      dateTimeService_(dateTimeService),
      timeCyclesService_(timeCyclesService),
      rules_(rules) {}

PurchaseOfferContainer::~PurchaseOfferContainer() = default;

void PurchaseOfferContainer::Load(Progress& progress) {
    state_ = &progress.purchaseState.Open<PurchaseState>();
    superDiscountState_ = &progress.superDiscountState.Open<Features::SuperDiscountUi::SuperDiscountState>();
}

void PurchaseOfferContainer::Initialize() {
    offers_.clear();
    for (const InAppData& row : configProvider_.Get<InAppConfig>().Items()) {
        if (!row.isEnabled) continue;
        std::string json = row.rewardJson;
        for (const IOfferRule* rule : rules_) {
            if (auto own = rule->RewardJson(row)) json = std::move(*own);
        }
        const auto reward = Features::Economy::RewardUtils::ConvertFromJson(json);
        if (!row.isDecorative && !(reward && GivesAnything(*reward))) {
            Engine::Log::Error(
                "[Shop] {} isn't sold, as its reward gives nothing: {}. Correct it in the table.",
                Engine::EnumName(row.id), json);
            continue;
        }
        // Rows of the same order stay as the table has them.
        auto place = std::ranges::upper_bound(offers_, row.defaultOrder, {},
                                              [](const Offer& offer) { return offer.data.defaultOrder; });
        offers_.insert(place, {row, reward.value_or(Features::Economy::ComplexReward())});
    }
    // The flag may be lost where the purchase is not.
    const bool isBought = std::ranges::any_of(
        state_->purchasedInAppDataList, [](const auto& bought) { return IsNoAds(bought.inAppOfferId); });
    if (isBought && !advertisement_.IsPremium()) advertisement_.EnablePremium();
    subscriptions_.Clear();
    subscriptions_ +=
        timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType type) { BeginCycle(type); });
}

bool PurchaseOfferContainer::GivesAnything(const Features::Economy::ComplexReward& reward) const {
    if (reward.GivesAnything()) return true;
    const auto box =
        configProvider_.Get<Features::Economy::RewardContainersConfig>().TryGetRewardContainerReward(
            reward.containerId);
    return box && box->reward.GivesAnything();
}

void PurchaseOfferContainer::BeginCycle(TimeCycleType type) {
    std::erase_if(state_->limitedOffers,
                  [type](const LimitedOfferData& taken) { return CycleOf(taken.offerId) == type; });
    std::erase_if(state_->seenThisCycle, [type](OfferId id) { return CycleOf(id) == type; });
    OnOfferCycleReset.Raise();
}

// ---- What there is

const PurchaseOfferContainer::Offer* PurchaseOfferContainer::Find(OfferId id) const {
    auto found = std::ranges::find(offers_, id, [](const Offer& offer) { return offer.data.id; });
    return found == offers_.end() ? nullptr : &*found;
}

std::vector<InAppData> PurchaseOfferContainer::PurchasableOfferDataList() const {
    std::vector<InAppData> rows;
    for (const Offer& offer : offers_) {
        if (!offer.data.isDecorative) rows.push_back(offer.data);
    }
    return rows;
}

const InAppData* PurchaseOfferContainer::FindPurchasable(OfferId id) const {
    const Offer* offer = Find(id);
    return offer && !offer->data.isDecorative ? &offer->data : nullptr;
}

OfferType PurchaseOfferContainer::GetOfferType(OfferId id) const {
    const Offer* offer = Find(id);
    return offer ? offer->data.type : OfferType::Undefined;
}

int PurchaseOfferContainer::BoughtThisCycle(OfferId id) const {
    auto taken = std::ranges::find(state_->limitedOffers, id, &LimitedOfferData::offerId);
    return taken == state_->limitedOffers.end() ? 0 : taken->count;
}

bool PurchaseOfferContainer::IsOfferLimitReached(OfferId id) const {
    const Offer* offer = Find(id);
    return offer && offer->data.limitedPurchasePerCycle &&
           BoughtThisCycle(id) >= offer->data.purchasePerCycleLimit;
}

bool PurchaseOfferContainer::IsInAppPurchased(OfferId id) const {
    return std::ranges::count(state_->purchasedInAppDataList, id, &PurchasedInAppData::inAppOfferId) > 0;
}

bool PurchaseOfferContainer::IsExcluded(const InAppData& row, int filterLevel) const {
    const float spent = state_->cumulativeSpendedUsd;
    const bool isForThisPlayer = filterLevel >= row.unlockLevel && spent >= row.cumulativeSpentMin &&
                                 spent < row.cumulativeSpentMax &&
                                 (row.unlockOfferId == OfferId::none || IsInAppPurchased(row.unlockOfferId));
    return !isForThisPlayer || (advertisement_.IsPremium() && IsNoAds(row.id)) || IsGivenByNobody(row.id) ||
           !std::ranges::all_of(rules_, [&row](const IOfferRule* rule) { return rule->IsForSale(row.id); }) ||
           (row.group == OfferGroup::SuperDiscount && SuperDiscountTimeRest() <= 0) ||
           (row.oneTimeOffer && IsInAppPurchased(row.id)) ||
           (row.hideOnPurchaseLimitReached && IsOfferLimitReached(row.id));
}

// ---- The shop

PurchaseOfferUiDatasource PurchaseOfferContainer::Describe(const Offer& offer) const {
    const InAppData& row = offer.data;
    auto priceOf = [this](OfferId id) {
        auto price = prices_.find(id);
        return price == prices_.end() ? "..." : price->second;
    };
    PurchaseOfferUiDatasource shown{.id = row.id,
                                    .offerType = row.type,
                                    .offerGroup = row.group,
                                    .purchaseOfferUiType = row.purchaseOfferUiType,
                                    .complexReward = offer.reward,
                                    .priceString = priceOf(row.id),
                                    .isBestPrice = row.isBestPrice,
                                    .isPopular = row.isPopular,
                                    .isDecorative = row.isDecorative,
                                    .maxLimit = row.purchasePerCycleLimit,
                                    .curLimit = BoughtThisCycle(row.id)};
    for (const IOfferRule* rule : rules_) {
        if (auto sale = rule->SaleOf(row.id)) {
            shown.salePercent = sale->percent;
            shown.oldPriceString = priceOf(sale->usualOffer);
            shown.timeRest = sale->timeRest;
        }
    }
    if (row.group == OfferGroup::SuperDiscount) {
        shown.tone = configProvider_.Get<Features::SuperDiscountUi::SkinConfiguration>()
                         .GetSuperDiscountSkin(superDiscountState_->superDiscountSkinType)
                         .tone;
        shown.timeRest = SuperDiscountTimeRest();
    } else if (shown.IsUsedUp()) {
        const auto* day = timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::Daily);
        shown.timeRest = day ? day->TimeRest() : 0;
    }
    return shown;
}

void PurchaseOfferContainer::SetOfferLocalizedPrices(std::map<OfferId, std::string> prices) {
    prices_ = std::move(prices);
    OnPricesChanged.Raise();
}

std::optional<PurchaseOfferUiDatasource> PurchaseOfferContainer::GetOfferUiDatasource(OfferId id) const {
    const Offer* offer = Find(id);
    if (!offer) return std::nullopt;
    return Describe(*offer);
}

std::vector<PurchaseOfferUiDatasource> PurchaseOfferContainer::GetOfferUiDatasources(int filterLevel) const {
    std::vector<const Offer*> shown;
    for (auto run = offers_.begin(); run != offers_.end();) {
        const OfferGroup group = run->data.group;
        const auto first = static_cast<std::ptrdiff_t>(shown.size());
        for (; run != offers_.end() && run->data.group == group; ++run) {
            if (!IsExcluded(run->data, filterLevel)) shown.push_back(&*run);
        }
        // Players who have bought before see the best bundles first.
        if (group == OfferGroup::BestDeal && !state_->purchasedInAppDataList.empty()) {
            std::ranges::sort(shown.begin() + first, shown.end(), {}, [](const Offer* offer) {
                return std::tuple(offer->data.id != OfferId::qw_starter_pack, -offer->data.price, offer);
            });
        }
    }
    const bool hasSpecialOffer = std::ranges::any_of(shown, [](const Offer* offer) {
        return offer->data.group == OfferGroup::SuperDiscount || offer->data.id == OfferId::qw_starter_pack;
    });
    std::vector<PurchaseOfferUiDatasource> offers;
    for (const Offer* offer : shown) {
        if (hasSpecialOffer || offer->data.id != OfferId::qw_special_offer_header)
            offers.push_back(Describe(*offer));
    }
    auto heading = std::ranges::find(offers, PurchaseOfferUiType::NoAdsHeader,
                                     &PurchaseOfferUiDatasource::purchaseOfferUiType);
    auto sale = std::ranges::find_if(offers, [](const auto& offer) { return offer.salePercent > 0; });
    if (heading != offers.end() && sale != offers.end()) {
        heading->salePercent = sale->salePercent;
        heading->timeRest = sale->timeRest;
    }
    return offers;
}

OfferId PurchaseOfferContainer::GetFirstActiveOfferOfType(OfferGroup group, int filterLevel) const {
    auto found = std::ranges::find_if(offers_, [&](const Offer& offer) {
        return offer.data.group == group && !IsExcluded(offer.data, filterLevel);
    });
    return found == offers_.end() ? OfferId::none : found->data.id;
}

double PurchaseOfferContainer::SuperDiscountTimeRest() const {
    constexpr double FiveDays = 5 * 86400;
    const auto* week = timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::SuperDiscountWeekly);
    return week ? std::max(week->TimeRest() - FiveDays, 0.0) : 0;
}

bool PurchaseOfferContainer::HasUnseenAvailableRewarded() const {
    return std::ranges::any_of(offers_, [this](const Offer& offer) {
        return offer.data.type == OfferType::RewardedAd &&
               BoughtThisCycle(offer.data.id) < offer.data.purchasePerCycleLimit &&
               std::ranges::count(state_->seenThisCycle, offer.data.id) == 0;
    });
}

void PurchaseOfferContainer::SetOfferSeenThisCycle(OfferId id) {
    if (std::ranges::count(state_->seenThisCycle, id) > 0) return;
    state_->seenThisCycle.push_back(id);
    OnOfferSeen.Raise();
}

// ---- A purchase

void PurchaseOfferContainer::RemoveOfferFromPurchased(OfferId id) {
    std::erase_if(state_->purchasedInAppDataList,
                  [id](const PurchasedInAppData& bought) { return bought.inAppOfferId == id; });
}

double PurchaseOfferContainer::AgeOf(const TNPurchasedProduct& purchase) const {
    auto bought = std::ranges::find_if(state_->purchasedInAppDataList, [&](const PurchasedInAppData& known) {
        return !known.transaction.empty() &&
               (known.transaction == purchase.transactionId || known.transaction == purchase.purchaseToken);
    });
    if (bought == state_->purchasedInAppDataList.end()) return std::numeric_limits<double>::infinity();
    return dateTimeService_.TryGetServerTime().now - bought->dateTime;
}

bool PurchaseOfferContainer::CanReceive(OfferId id) const {
    return !IsGivenByNobody(id) &&
           std::ranges::all_of(rules_, [id](const IOfferRule* rule) { return rule->CanReceive(id); });
}

bool PurchaseOfferContainer::IsGivenByNobody(OfferId id) const {
    const Offer* offer = Find(id);
    return offer && offer->reward.fullSeasonPassPremium &&
           std::ranges::none_of(rules_, &IOfferRule::GivesSeasonPass);
}

bool PurchaseOfferContainer::GiveMovedPurchases() {
    bool isAnyGiven = false;
    for (PurchasedInAppData& bought : state_->TakeMoved()) {
        const OfferId id = bought.inAppOfferId;
        if (!CanReceive(id)) {
            state_->moved.push_back(std::move(bought));
            continue;
        }
        // Quietly: the player has seen all of it before, and it may be much.
        if (const Offer* offer = Find(id)) Give(*offer, !IsInAppPurchased(id), std::move(bought.transaction));
        isAnyGiven = true;
    }
    return isAnyGiven;
}

bool PurchaseOfferContainer::MoveOver(Progress& kept, const Progress& givenUp) const {
    PurchaseState& here = kept.purchaseState.Open<PurchaseState>();
    PurchaseState there = givenUp.purchaseState.Open<PurchaseState>();
    // The store may have told both games of one purchase.
    auto isGivenHere = [names = here.given](const PurchasedInAppData& bought) {
        return std::ranges::count(names, bought.transaction) > 0;
    };
    bool isChanged = false;
    auto add = [&isChanged](auto& list, const auto& entry) {
        list.push_back(entry);
        isChanged = true;
    };
    for (const std::string& name : there.given) {
        if (std::ranges::count(here.given, name) == 0) add(here.given, name);
    }
    // Both games may go back to one, and know its purchases.
    std::vector<PurchasedInAppData> known = here.purchasedInAppDataList;
    for (const PurchasedInAppData& bought : there.purchasedInAppDataList) {
        const OfferId id = bought.inAppOfferId;
        if (auto same = std::ranges::find(known, bought); same != known.end()) {
            known.erase(same);
            continue;
        }
        if (isGivenHere(bought)) continue;
        const InAppData* offer = FindPurchasable(id);
        if (!offer || offer->type != OfferType::InApp) continue;
        const bool isOwned = std::ranges::count(known, id, &PurchasedInAppData::inAppOfferId) > 0;
        if (offer->productType == TNProductType::Consumable || !isOwned) add(here.moved, bought);
    }
    for (const PurchasedInAppData& waiting : there.TakeMoved()) {
        if (!isGivenHere(waiting)) add(here.moved, waiting);
    }
    for (const InAppInProgress& started : there.inAppsInProgress) add(here.inAppsInProgress, started);
    return isChanged;
}

void PurchaseOfferContainer::CompleteOfferPurchase(OfferId id, std::string transaction) {
    const Offer* offer = Find(id);
    if (!offer) {
        Engine::Log::Error("Offer {} not found in offer container!", Engine::EnumName(id));
        return;
    }
    const bool isFirst = !IsInAppPurchased(id);
    Give(*offer, isFirst, std::move(transaction));
    OnPurchaseCompleted.Raise(id, isFirst);
}

void PurchaseOfferContainer::Give(const Offer& offer, bool isFirst, std::string transaction) {
    const OfferId id = offer.data.id;
    const bool hasBonus = isFirst && offer.data.firstRewardMultiplierPercent > 100;
    rewardApplyController_.ApplyComplexReward(
        offer.reward, Engine::EnumName(id) + (hasBonus ? "first_purchased_bonus" : ""), true,
        hasBonus ? offer.data.firstRewardMultiplierPercent * 0.01f : 1.0f);
    for (const Offer& other : offers_) {
        if (!CycleOf(id) || CycleOf(other.data.id) != CycleOf(id)) continue;
        auto taken = std::ranges::find(state_->limitedOffers, other.data.id, &LimitedOfferData::offerId);
        if (taken == state_->limitedOffers.end()) {
            state_->limitedOffers.push_back({other.data.id, 1});
        } else {
            ++taken->count;
        }
    }
    state_->cumulativeSpendedUsd += offer.data.price;
    state_->purchasedInAppDataList.push_back(
        {id, dateTimeService_.TryGetServerTime().now, std::move(transaction)});
}

}  // namespace Infrastructure::PurchaseSystem
