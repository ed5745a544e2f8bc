// Buys offers in the publisher's store. Every paid purchase reaches the player on this way, and exactly once,
// also when the store, the network or the phone fails in the middle.
//
//     started     on the disk before the store is asked, with where the player was
//     given       the player has it, and the save file knows the purchase by its name for good
//     uploaded    the cloud knows it as well, so that a new installation has it
//     confirmed   the store may forget it, and sells the same thing anew
//
// Who buys the same again before the cloud has it doesn't wait for that: the saved game here has to do.
//
// The store reports a purchase until it has received the confirmation, which can get lost: what was given is
// then only confirmed again. So it is asked at every start, and after a purchase until it has nothing left: what
// isn't confirmed within days is paid back.
//
// Nothing waits for the store: the buttons sell again when an answer takes too long, and what was paid for arrives
// whenever the store reports it.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/utilities/RetryPause.h"
#include "quarrow/publisher_sdk/StoreRecords.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Social {
class AnalyticsContextCreator;
class CloudSaveService;
}  // namespace Features::Social
namespace Infrastructure {
class AnalyticSender;
class IPublisherSdk;
class ProgressSaver;
}  // namespace Infrastructure

namespace Infrastructure::PurchaseSystem {

class PurchaseOfferContainer;
struct InAppData;
struct InAppInProgress;

class PurchaseManager final : public ISystemInitializableAsync, public ISystemDeinitializable {
public:
    PurchaseManager(IPublisherSdk& store, PurchaseOfferContainer& purchaseOfferContainer,
                    ProgressSaver& saver, Features::Social::CloudSaveService& cloudSave,
                    AnalyticSender& analyticSender,
                    const Features::Social::AnalyticsContextCreator& analyticsContextCreator);

    // False where there is no store at all. One that can't be reached now is there.
    bool HasStore() const;
    // The store has told the player why, but for a missing connection.
    Engine::Event<PurchaseResult> OnPurchaseFailed;

    // An offer for an advertisement is given at once: the caller has shown it.
    void InitiatePurchase(OfferId id, OpeningMethod openingMethod, std::string source);
    // The store has been asked and may answer any moment; for half a minute at most. Right after a start it may also
    // still tell of a second chance that was paid for before: until then no other is for sale.
    bool IsWaiting() const { return awaited_ != 0 || isEarlierAwaited_; }
    // What is given just now is the store's answer to the player's tap, not something that had to wait.
    bool IsAnswering() const { return isAnswering_; }
    // Delivers what was paid for and not received, now and whenever the store tells of it: once every feature
    // is there to take its part of a reward, and not before it is settled whose game this is.
    void ExecutePostInitialize();
    // Gives back what the player owns for good.
    void RestorePurchases() { tasks_.Run(RestorePurchasesAsync()); }

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;

    // The events "shop", "iap_offer", "iap_attempt" and "iap_result".
    void Track(const char* event, OfferId id, OpeningMethod openingMethod, const std::string& source,
               int result = 0);

private:
    Engine::Task<> BuyAsync(InAppData offer, OpeningMethod openingMethod, std::string source);
    Engine::Task<> StopWaitingAsync(int purchase);
    void HandleFailure(const InAppInProgress& started, const TNBillingError& error);
    // Gives it, if that wasn't done before.
    void Deliver(const TNPurchasedProduct& purchase, int number);
    void Give(const InAppData& offer, const TNPurchasedProduct& purchase, int number);
    Engine::Task<> UploadAndConfirmAsync();
    // Nothing that the save file doesn't know.
    Engine::Task<> ConfirmAsync(TNPurchasedProduct purchase);
    Engine::Task<> AwaitEarlierAsync();
    void DeliverWaiting();
    Engine::Task<> DeliverWaitingAsync();
    void LookAgainLater();
    Engine::Task<> LookAgainLaterAsync();
    // Delivers what a rule has held back, as soon as none does any more: see IOfferRule.
    Engine::Task<> DeliverRefusedAsync();
    Engine::Task<> RestorePurchasesAsync();
    bool Save();

    IPublisherSdk& store_;
    PurchaseOfferContainer& purchaseOfferContainer_;
    ProgressSaver& saver_;
    Features::Social::CloudSaveService& cloudSave_;
    AnalyticSender& analyticSender_;
    const Features::Social::AnalyticsContextCreator& analyticsContextCreator_;

    int startedCount_ = 0;
    int awaited_ = 0;                // the purchase for which the buttons wait, by its number; 0 without one
    bool isEarlierAwaited_ = false;  // a second chance may have been paid for before this start
    bool isAnswering_ = false;
    bool isGivenUnsaved_ = false;                  // the phone was full
    std::vector<TNPurchasedProduct> refused_;      // by a rule, for now
    std::vector<TNPurchasedProduct> unconfirmed_;  // the player has them, and the store hasn't been told
    bool willLookAgain_ = false;
    bool isStoreAway_ = false;
    RetryPause untilNextLook_;
    Engine::Subscription storeNews_;
    Engine::TaskScope tasks_;
};

}  // namespace Infrastructure::PurchaseSystem
