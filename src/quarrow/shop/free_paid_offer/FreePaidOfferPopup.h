// The ladder of free and paid gifts: the step to take, and those that follow. A step that was taken leaves at
// the top and the others move up; the last ones stay.
#pragma once

#include <set>

#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Economy {
class RewardVisualDataService;
}
namespace Infrastructure {
class ConfigProvider;
class Counter;
class Tray;
namespace Pool {
class PoolService;
}
namespace PurchaseSystem {
class PurchaseOfferContainer;
}
}  // namespace Infrastructure

namespace Features::FreePaidOffer {

class FreePaidOfferService;
class FreePaidOfferSkinConfiguration;
class FreePaidOfferSlot;
struct FreePaidOfferAnimations;

class FreePaidOfferPopup final : public Infrastructure::PopupBase {
public:
    static constexpr int DisplayedSlotsAmount = 4;
    // The topmost of them.
    static int GetFirstDisplayedIdx(int currentIdx, int slotCount);

    struct Pieces {
        Infrastructure::Tray& tray;
        Infrastructure::Counter& timer;
        Engine::SceneObject& slotParent;
    };
    explicit FreePaidOfferPopup(const Pieces& pieces) : pieces_(pieces) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider,
                   const FreePaidOfferService& freePaidOfferService,
                   Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                   Economy::RewardVisualDataService& rewardVisuals,
                   const Infrastructure::Pool::PoolService& poolService);

    // The player wants the current step.
    Engine::Event<> OnTakeAttempt;
    // Something for sale came into sight.
    Engine::Event<Infrastructure::PurchaseSystem::OfferId> OnOfferShow;

    // The current step is another one than the popup shows.
    void ShowTaken() { Run(ShowTakenAsync()); }

    bool IsDisposeOnClosed() const override { return true; }
    void Update() override;

private:
    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }
    void OnBeginOpen() override { Refresh(); }
    void Refresh();
    void ShowPrices();
    void HandleTap(int idx);
    Engine::Task<> ShowTakenAsync();
    Engine::Task<> MoveUpAsync(int first);
    void PlayUnlock(const FreePaidOfferSlot& slot) const;

    Pieces pieces_;
    const FreePaidOfferSkinConfiguration* skins_ = nullptr;
    const FreePaidOfferAnimations* animations_ = nullptr;
    const FreePaidOfferService* freePaidOfferService_ = nullptr;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer* purchaseOfferContainer_ = nullptr;
    Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    const Infrastructure::Pool::PoolService* poolService_ = nullptr;

    std::vector<FreePaidOfferSlot*> slots_;
    int shownIdx_ = 0;  // the step that the popup shows as the current one
    bool isMoving_ = false;
    float untilNextSecond_ = 0;
    std::set<Infrastructure::PurchaseSystem::OfferId> trackedOffers_;
    Engine::Subscriptions subscriptions_;
};

FreePaidOfferPopup& BuildFreePaidOfferPopup(Engine::SceneObject& popup);

}  // namespace Features::FreePaidOffer
