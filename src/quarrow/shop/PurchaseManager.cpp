#include "quarrow/shop/PurchaseManager.h"

#include "engine/base/Log.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/SystemsRegistry.h"
#include "quarrow/economy/rewards/TextKeys.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"

namespace Infrastructure::PurchaseSystem {

namespace {

TNProductInfo ProductOf(const InAppData& offer) {
    return {Engine::EnumName(offer.id), offer.productType};
}

// Stores may write a product in capitals. Nothing for what is not sold here.
std::optional<OfferId> OfferOf(std::string product) {
    std::ranges::transform(product, product.begin(), [](unsigned char c) { return std::tolower(c); });
    return Engine::EnumFromName<OfferId>(product);
}

}  // namespace

PurchaseManager::PurchaseManager(IPublisherSdk& store, PurchaseOfferContainer& purchaseOfferContainer,
                                 SaveStorage& saveStorage, SystemsRegistryGlobal& systems,
                                 AnalyticSender& analyticSender,
                                 const Features::Social::AnalyticsContextCreator& analyticsContextCreator)
    : store_(store),
      purchaseOfferContainer_(purchaseOfferContainer),
      saveStorage_(saveStorage),
      systems_(systems),
      analyticSender_(analyticSender),
      analyticsContextCreator_(analyticsContextCreator) {}

Engine::Task<> PurchaseManager::InitializeAsync(Engine::CancellationToken token) {
    co_await Engine::Until([this] { return store_.InitState() == EInitState::Done; }, token);
    std::vector<TNProductInfo> products;
    for (const InAppData& offer : purchaseOfferContainer_.PurchasableOfferDataList()) {
        if (offer.type == OfferType::InApp) products.push_back(ProductOf(offer));
    }
    std::map<OfferId, std::string> prices;
    try {
        for (const TNProduct& product : co_await store_.GetAvailableProducts(products)) {
            if (auto id = OfferOf(product.id)) prices[*id] = product.localizedPrice;
        }
        hasStore_ = true;
    } catch (const TNBillingError& error) {
        analyticSender_.SendEvent("c_iap_error", {.extra1 = error.what()});
        hasStore_ = error.Type() == TNBillingErrorType::NoInternet;
        for (const TNProductInfo& product : products)
            prices[*OfferOf(product.id)] = TextOf(LocKeys::Purchase::NoInternet);
    }
    purchaseOfferContainer_.SetOfferLocalizedPrices(std::move(prices));
}

void PurchaseManager::Deinitialize() {
    storeNews_.Dispose();
    tasks_.Clear();
    hasStore_ = isBuying_ = false;
}

void PurchaseManager::Track(const char* event, OfferId id, OpeningMethod openingMethod,
                            const std::string& source, int result) {
    analyticSender_.SendEvent(event, {.tag = id == OfferId::none ? std::string() : Engine::EnumName(id),
                                      .number1 = static_cast<int64_t>(openingMethod),
                                      .number2 = result,
                                      .extra1 = source,
                                      .extra2 = analyticsContextCreator_.GetMainContext()});
}

// ---- Buying

void PurchaseManager::InitiatePurchase(OfferId id, OpeningMethod openingMethod, std::string source) {
    const InAppData* offer = purchaseOfferContainer_.FindPurchasable(id);
    if (!offer) {
        Engine::Log::Error("No offer {} in InAppConfig", Engine::EnumName(id));
    } else if (offer->type == OfferType::RewardedAd) {
        purchaseOfferContainer_.CompleteOfferPurchase(id);
    } else if (!std::exchange(isBuying_, true)) {
        tasks_.Run(BuyAsync(*offer, openingMethod, std::move(source)));
    }
}

Engine::Task<> PurchaseManager::BuyAsync(InAppData offer, OpeningMethod openingMethod, std::string source) {
    Track("iap_attempt", offer.id, openingMethod, source);
    const InAppInProgress started{.inAppOfferId = offer.id, .openingMethod = openingMethod, .source = source};
    purchaseOfferContainer_.State().inAppsInProgress.push_back(started);
    TNPurchasedProduct purchase;
    try {
        purchase =
            co_await store_.PurchaseProduct(ProductOf(offer), Engine::EnumName(openingMethod), source, {});
        isBuying_ = false;
    } catch (const TNBillingError& error) {
        isBuying_ = false;
        HandleFailure(started, error);
        co_return;
    }
    co_await DeliverAsync(std::move(purchase));
}

void PurchaseManager::HandleFailure(const InAppInProgress& purchase, const TNBillingError& error) {
    using enum TNBillingErrorType;
    // The store will tell when these two have come to an end.
    if (error.Type() == PurchaseIsPending || error.Type() == PurchaseInProgress) {
        analyticSender_.SendEvent(
            error.Type() == PurchaseIsPending ? "c_iap_purchase_pending" : "c_iap_purchase_in_progress",
            {.extra1 = error.what()});
        return;
    }
    const std::string name = Engine::EnumName(purchase.inAppOfferId);
    analyticSender_.SendEvent("c_iap_purchase_error", {.extra1 = error.what(), .extra2 = name});
    const PurchaseResult result = error.Type() == NoInternet      ? PurchaseResult::NoInternetConnection
                                  : error.Type() == UserCancelled ? PurchaseResult::UserCancelled
                                                                  : PurchaseResult::Unknown;
    Track("iap_result", purchase.inAppOfferId, purchase.openingMethod, purchase.source,
          static_cast<int>(result));
    auto& records = purchaseOfferContainer_.State().inAppsInProgress;
    auto record = std::ranges::find_if(records, [&](const InAppInProgress& known) {
        return known.inAppOfferId == purchase.inAppOfferId && known.progressState == ProgressState::initiated;
    });
    if (record != records.end()) records.erase(record);
    OnPurchaseFailed.Raise(result);
}

// ---- Delivering

void PurchaseManager::ExecutePostInitialize() {
    storeNews_ =
        store_.OnNonConfirmedPurchaseReceived.Subscribe([this] { tasks_.Run(DeliverWaitingAsync()); });
    if (hasStore_) tasks_.Run(DeliverWaitingAsync());
}

Engine::Task<> PurchaseManager::DeliverWaitingAsync() {
    auto& records = purchaseOfferContainer_.State().inAppsInProgress;
    std::set<std::string> delivered;
    for (const InAppInProgress& record : records) {
        if (record.progressState == ProgressState::completed) delivered.insert(record.purchaseToken);
    }
    std::vector<TNPurchasedProduct> waiting;
    try {
        waiting = co_await store_.GetNonConfirmedProducts();
    } catch (const TNBillingError& error) {
        analyticSender_.SendEvent("c_iap_get_nonconfirmed_error", {.extra1 = error.what()});
        co_return;
    }
    // What the store has forgotten was confirmed just before the game ended.
    for (const TNPurchasedProduct& purchase : waiting) delivered.erase(purchase.purchaseToken);
    std::erase_if(records, [&](const InAppInProgress& record) {
        return record.progressState == ProgressState::completed && delivered.contains(record.purchaseToken);
    });
    for (const TNPurchasedProduct& purchase : waiting) co_await DeliverAsync(purchase);
}

Engine::Task<> PurchaseManager::DeliverAsync(TNPurchasedProduct purchase) {
    const std::optional<OfferId> id = OfferOf(purchase.id);
    const InAppData* offer = id ? purchaseOfferContainer_.FindPurchasable(*id) : nullptr;
    if (!offer) {  // another feature's, or of another version of the game, which will know it
        Engine::Log::Info("No offer {} in InAppConfig", purchase.id);
        co_return;
    }
    if (confirmed_.contains(purchase.purchaseToken)) co_return;
    auto& records = purchaseOfferContainer_.State().inAppsInProgress;
    if (std::ranges::count(records, purchase.purchaseToken, &InAppInProgress::purchaseToken) == 0)
        Give(*offer, purchase);
    systems_.PrepareSave(saveStorage_.GetProgress());
    if (!saveStorage_.Save()) co_return;
    try {
        co_await store_.ConfirmPurchase(purchase);
    } catch (const TNBillingError& error) {
        analyticSender_.SendEvent("c_iap_confirm_error", {.extra1 = error.what()});
        co_return;
    }
    confirmed_.insert(purchase.purchaseToken);
    std::erase_if(records, [&](const InAppInProgress& record) {
        return record.purchaseToken == purchase.purchaseToken;
    });
}

void PurchaseManager::Give(const InAppData& offer, const TNPurchasedProduct& purchase) {
    auto& records = purchaseOfferContainer_.State().inAppsInProgress;
    auto record = std::ranges::find_if(records, [&](const InAppInProgress& known) {
        return known.inAppOfferId == offer.id && known.progressState == ProgressState::initiated;
    });
    // Paid on another device, or after the store had reported a failure.
    if (record == records.end()) record = records.insert(records.end(), {.inAppOfferId = offer.id});
    record->progressState = ProgressState::completed;
    record->purchaseToken = purchase.purchaseToken;
    Track("iap_result", offer.id, record->openingMethod, record->source,
          static_cast<int>(PurchaseResult::Success));
    // What is owned for good can't be received twice.
    if (offer.productType == TNProductType::Consumable || !purchaseOfferContainer_.IsInAppPurchased(offer.id))
        purchaseOfferContainer_.CompleteOfferPurchase(offer.id);
}

}  // namespace Infrastructure::PurchaseSystem
