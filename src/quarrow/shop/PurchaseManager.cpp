#include "quarrow/shop/PurchaseManager.h"

#include "engine/base/Log.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/shop/StoreCalls.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"

namespace Infrastructure::PurchaseSystem {

namespace {

// Seconds to wait for the answer to a purchase.
constexpr float PurchaseSeconds = 30;
// The same for a confirmation: a player who buys the same again waits for it.
constexpr float ConfirmSeconds = 5;
// A store gives the money back for what isn't confirmed in three days, so the cloud isn't waited for longer.
constexpr double LongestWithoutCloud = 86400;

void Remove(std::vector<TNPurchasedProduct>& purchases, const TNPurchasedProduct& purchase) {
    std::erase_if(purchases, [&purchase](const TNPurchasedProduct& known) {
        return known.id == purchase.id && PurchaseState::NameOf(known) == PurchaseState::NameOf(purchase);
    });
}
void Replace(std::vector<TNPurchasedProduct>& purchases, const TNPurchasedProduct& purchase) {
    Remove(purchases, purchase);
    purchases.push_back(purchase);
}

}  // namespace

PurchaseManager::PurchaseManager(IPublisherSdk& store, PurchaseOfferContainer& purchaseOfferContainer,
                                 ProgressSaver& saver, Features::Social::CloudSaveService& cloudSave,
                                 AnalyticSender& analyticSender,
                                 const Features::Social::AnalyticsContextCreator& analyticsContextCreator)
    : store_(store),
      purchaseOfferContainer_(purchaseOfferContainer),
      saver_(saver),
      cloudSave_(cloudSave),
      analyticSender_(analyticSender),
      analyticsContextCreator_(analyticsContextCreator) {}

Engine::Task<> PurchaseManager::InitializeAsync(Engine::CancellationToken token) {
    // From then on the SDK knows whether there is a store.
    co_await Engine::Until([this] { return store_.InitState() == EInitState::Done; }, token);
}

void PurchaseManager::Deinitialize() {
    storeNews_.Dispose();
    tasks_.Clear();
    awaited_ = 0;
    refused_.clear();
    unconfirmed_.clear();
    willLookAgain_ = isEarlierAwaited_ = false;
}

bool PurchaseManager::HasStore() const {
    return store_.HasStore();
}

bool PurchaseManager::Save() {
    const bool isSaved = saver_.Save();
    if (isSaved) isGivenUnsaved_ = false;
    return isSaved;
}

void PurchaseManager::Track(const char* event, OfferId id, OpeningMethod openingMethod,
                            const std::string& source, int result) {
    analyticSender_.SendEvent(event, {.tag = id == OfferId::none ? std::string() : Engine::EnumName(id),
                                      .number1 = static_cast<int64_t>(openingMethod),
                                      .number2 = result,
                                      .extra1 = source,
                                      .extra2 = analyticsContextCreator_.GetMainContext()});
}

// ---- Started

void PurchaseManager::InitiatePurchase(OfferId id, OpeningMethod openingMethod, std::string source) {
    const InAppData* offer = purchaseOfferContainer_.FindPurchasable(id);
    if (!offer) {
        Engine::Log::Error("No offer {} in InAppConfig", Engine::EnumName(id));
    } else if (offer->type == OfferType::RewardedAd) {
        purchaseOfferContainer_.CompleteOfferPurchase(id);
        Save();
    } else if (awaited_ == 0) {
        tasks_.Run(BuyAsync(*offer, openingMethod, std::move(source)));
    }
}

Engine::Task<> PurchaseManager::BuyAsync(InAppData offer, OpeningMethod openingMethod, std::string source) {
    Track("iap_attempt", offer.id, openingMethod, source);
    const InAppInProgress started{.inAppOfferId = offer.id,
                                  .openingMethod = openingMethod,
                                  .source = source,
                                  .number = ++startedCount_};
    purchaseOfferContainer_.State().inAppsInProgress.push_back(started);
    Save();
    awaited_ = started.number;
    tasks_.Run(StopWaitingAsync(started.number));
    // The store sells it anew once the last one is confirmed.
    for (const TNPurchasedProduct& last : std::vector(unconfirmed_)) {
        if (OfferOf(last.id) == offer.id) co_await ConfirmAsync(last);
    }
    TNPurchasedProduct purchase;
    try {
        purchase =
            co_await store_.PurchaseProduct(ProductOf(offer), Engine::EnumName(openingMethod), source, {});
        if (awaited_ == started.number) awaited_ = 0;
    } catch (const TNBillingError& error) {
        if (awaited_ == started.number) awaited_ = 0;
        HandleFailure(started, error);
        co_return;
    }
    Deliver(purchase, started.number);
    co_await UploadAndConfirmAsync();
}

// The answer may have got lost and the purchase be waiting in the store.
Engine::Task<> PurchaseManager::StopWaitingAsync(int purchase) {
    constexpr float SecondLook = 3;
    co_await Engine::UnscaledSeconds(PurchaseSeconds - SecondLook);
    if (awaited_ != purchase) co_return;
    DeliverWaiting();
    // The store's answer takes a moment, and until then the same thing must not be for sale again.
    co_await Engine::UnscaledSeconds(SecondLook);
    if (awaited_ == purchase) awaited_ = 0;
}

void PurchaseManager::HandleFailure(const InAppInProgress& started, const TNBillingError& error) {
    using enum TNBillingErrorType;
    // The store will tell when these two have come to an end.
    if (error.Type() == PurchaseIsPending || error.Type() == PurchaseInProgress) {
        analyticSender_.SendEvent(
            error.Type() == PurchaseIsPending ? "c_iap_purchase_pending" : "c_iap_purchase_in_progress",
            {.extra1 = error.what()});
        return;
    }
    const std::string name = Engine::EnumName(started.inAppOfferId);
    analyticSender_.SendEvent("c_iap_purchase_error", {.extra1 = error.what(), .extra2 = name});
    const PurchaseResult result = error.Type() == NoInternet      ? PurchaseResult::NoInternetConnection
                                  : error.Type() == UserCancelled ? PurchaseResult::UserCancelled
                                                                  : PurchaseResult::Unknown;
    Track("iap_result", started.inAppOfferId, started.openingMethod, started.source,
          static_cast<int>(result));
    std::erase_if(purchaseOfferContainer_.State().inAppsInProgress,
                  [&](const InAppInProgress& record) { return record.number == started.number; });
    OnPurchaseFailed.Raise(result);
    // A store sells nothing anew before it was confirmed, and that may have got lost.
    if (result == PurchaseResult::Unknown) DeliverWaiting();
}

// ---- Given

void PurchaseManager::Deliver(const TNPurchasedProduct& purchase, int number) {
    const std::optional<OfferId> id = OfferOf(purchase.id);
    const InAppData* offer = id ? purchaseOfferContainer_.FindPurchasable(*id) : nullptr;
    if (!offer) {  // of another version of the game, which will know it
        Engine::Log::Info("No offer {} in InAppConfig", purchase.id);
        return;
    }
    if (!purchaseOfferContainer_.State().WasGiven(purchase)) {
        if (!purchaseOfferContainer_.CanReceive(*id)) return Replace(refused_, purchase);
        isAnswering_ = number != 0;
        isGivenUnsaved_ = true;
        Give(*offer, purchase, number);
        isAnswering_ = false;
        Save();
    }
    Replace(unconfirmed_, purchase);
}

void PurchaseManager::Give(const InAppData& offer, const TNPurchasedProduct& purchase, int number) {
    PurchaseState& state = purchaseOfferContainer_.State();
    // The store's answer belongs to its own attempt; what comes later, to the first that waits for such an
    // offer.
    auto find = [&](ProgressState progress) {
        return std::ranges::find_if(state.inAppsInProgress, [&](const InAppInProgress& known) {
            return known.progressState == progress &&
                   (number ? known.number == number : known.inAppOfferId == offer.id);
        });
    };
    auto record = find(ProgressState::initiated);
    if (record == state.inAppsInProgress.end()) record = find(ProgressState::completed);
    // Paid on another device, or after the store had reported a failure.
    InAppInProgress started{.inAppOfferId = offer.id};
    const bool isKnown = record != state.inAppsInProgress.end();
    if (isKnown) {
        started = std::move(*record);
        state.inAppsInProgress.erase(record);
        if (awaited_ == started.number) awaited_ = 0;
    }
    // Without a name it can't be told whether it was given before.
    if (!state.NoteGiven(purchase) && !isKnown) return;
    if (started.progressState == ProgressState::completed) return;
    Track("iap_result", offer.id, started.openingMethod, started.source,
          static_cast<int>(PurchaseResult::Success));
    // What is owned for good can't be received twice.
    if (offer.productType == TNProductType::Consumable || !purchaseOfferContainer_.IsInAppPurchased(offer.id))
        purchaseOfferContainer_.CompleteOfferPurchase(offer.id, PurchaseState::NameOf(purchase));
}

// ---- Uploaded and confirmed

Engine::Task<> PurchaseManager::UploadAndConfirmAsync() {
    if (unconfirmed_.empty()) co_return untilNextLook_.Reset();
    const std::vector<TNPurchasedProduct> uploaded = unconfirmed_;
    const bool isUploaded = co_await cloudSave_.UploadAllProgressAsync();
    LookAgainLater();  // a confirmation may get lost, or never be answered
    for (const TNPurchasedProduct& purchase : uploaded) {
        if (isUploaded || purchaseOfferContainer_.AgeOf(purchase) >= LongestWithoutCloud)
            co_await ConfirmAsync(purchase);
    }
}

Engine::Task<> PurchaseManager::ConfirmAsync(TNPurchasedProduct purchase) {
    if (isGivenUnsaved_ && !Save()) co_return;
    Remove(unconfirmed_, purchase);
    try {
        co_await InTime(store_.ConfirmPurchase(purchase), ConfirmSeconds);
    } catch (const TNBillingError& error) {
        analyticSender_.SendEvent("c_iap_confirm_error", {.extra1 = error.what()});
    }
}

// ---- What the store still holds

void PurchaseManager::ExecutePostInitialize() {
    storeNews_ = store_.OnNonConfirmedPurchaseReceived.Subscribe([this] { DeliverWaiting(); });
    // The level that it was bought for waits for it.
    const bool isHeldBack =
        std::ranges::any_of(purchaseOfferContainer_.State().inAppsInProgress, [this](const auto& started) {
            return started.source == ShopOpenSource::ResurrectPopup && !started.isUnknown &&
                   !purchaseOfferContainer_.CanReceive(started.inAppOfferId);
        });
    if (HasStore() && isHeldBack) tasks_.Run(AwaitEarlierAsync());
    DeliverWaiting();
    tasks_.Run(DeliverRefusedAsync());
}

Engine::Task<> PurchaseManager::AwaitEarlierAsync() {
    isEarlierAwaited_ = true;
    co_await Engine::UnscaledSeconds(PurchaseSeconds);
    isEarlierAwaited_ = false;
}

void PurchaseManager::DeliverWaiting() {
    tasks_.Run(DeliverWaitingAsync());
}

Engine::Task<> PurchaseManager::DeliverWaitingAsync() {
    if (!HasStore()) co_return;
    co_await cloudSave_.UntilSettledAsync({});
    std::vector<TNPurchasedProduct> waiting;
    try {
        waiting = co_await InTime(store_.GetNonConfirmedProducts());
    } catch (const TNBillingError& error) {
        if (!std::exchange(isStoreAway_, true))
            analyticSender_.SendEvent("c_iap_get_nonconfirmed_error", {.extra1 = error.what()});
        LookAgainLater();
        co_return;
    }
    isStoreAway_ = false;
    isEarlierAwaited_ = false;
    auto& records = purchaseOfferContainer_.State().inAppsInProgress;
    for (InAppInProgress& record : records) {
        record.isUnknown = record.number == 0 &&
                           std::ranges::count(waiting, record.inAppOfferId,
                                              [](const auto& purchase) { return OfferOf(purchase.id); }) == 0;
    }
    // Older games kept records of what they had given; they are of no use once the store has forgotten it.
    std::erase_if(records, [](const InAppInProgress& record) {
        return record.progressState == ProgressState::completed && record.isUnknown;
    });
    for (const TNPurchasedProduct& purchase : waiting) Deliver(purchase, 0);
    co_await UploadAndConfirmAsync();
}

void PurchaseManager::LookAgainLater() {
    if (!willLookAgain_) tasks_.Run(LookAgainLaterAsync());
}

Engine::Task<> PurchaseManager::LookAgainLaterAsync() {
    willLookAgain_ = true;
    // Once the cloud answers again, what waits for it is confirmed at once.
    const bool isCloudAway = cloudSave_.IsAway();
    co_await Engine::Until([&] { return isCloudAway && !cloudSave_.IsAway(); }, untilNextLook_.Next());
    willLookAgain_ = false;
    DeliverWaiting();
}

Engine::Task<> PurchaseManager::DeliverRefusedAsync() {
    auto canReceive = [this](OfferId id) { return purchaseOfferContainer_.CanReceive(id); };
    auto offerOf = [](const TNPurchasedProduct& purchase) { return *OfferOf(purchase.id); };
    co_await cloudSave_.UntilSettledAsync({});
    while (true) {
        if (purchaseOfferContainer_.GiveMovedPurchases()) Save();
        co_await Engine::Until([&] {
            return std::ranges::any_of(refused_, canReceive, offerOf) ||
                   std::ranges::any_of(purchaseOfferContainer_.State().moved, canReceive,
                                       &PurchasedInAppData::inAppOfferId);
        });
        for (const TNPurchasedProduct& purchase : std::exchange(refused_, {})) Deliver(purchase, 0);
        tasks_.Run(UploadAndConfirmAsync());
    }
}

// ---- What is owned for good

Engine::Task<> PurchaseManager::RestorePurchasesAsync() {
    std::vector<std::string> owned;
    try {
        owned = co_await store_.RestorePurchases();
    } catch (const TNBillingError& error) {
        analyticSender_.SendEvent("c_iap_restore_error", {.extra1 = error.what()});
        co_return;
    }
    isAnswering_ = true;
    for (const std::string& product : owned) {
        const std::optional<OfferId> id = OfferOf(product);
        const InAppData* offer = id ? purchaseOfferContainer_.FindPurchasable(*id) : nullptr;
        if (!offer || offer->productType != TNProductType::NonConsumable ||
            purchaseOfferContainer_.IsInAppPurchased(*id))
            continue;
        purchaseOfferContainer_.CompleteOfferPurchase(*id);
        Track("iap_result", *id, OpeningMethod::Yourself, "settings_popup",
              static_cast<int>(PurchaseResult::Restore));
    }
    isAnswering_ = false;
    Save();
}

}  // namespace Infrastructure::PurchaseSystem
