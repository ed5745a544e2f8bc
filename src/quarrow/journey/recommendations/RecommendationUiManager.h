// What the game recommends by itself when the player arrives in the menu, one after another: to rate it, the
// game without advertisements, the super discount, the ladder of gifts. Each waits until nothing else is
// open.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class FreeScreen;
class PopupService;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
class NoAdsSaleController;
}
namespace Features::FreePaidOffer {
class FreePaidOfferUiController;
}
namespace Features::MainMenu {
class RateUsController;
}
namespace Features::NoAdsUi {
class NoAdsUiController;
}
namespace Features::SuperDiscountUi {
class SuperDiscountUiController;
}

namespace Features::Recommendations {

struct RecommendationState;

class RecommendationUiManager final : public Infrastructure::ISystemDeinitializable,
                                      public Infrastructure::ISavable {
public:
    RecommendationUiManager(Infrastructure::FreeScreen& freeScreen,
                            Infrastructure::PopupService& popupService,
                            MainMenu::RateUsController& rateUsController,
                            NoAdsUi::NoAdsUiController& noAdsUiController,
                            const Infrastructure::PurchaseSystem::NoAdsSaleController& noAdsSaleController,
                            SuperDiscountUi::SuperDiscountUiController& superDiscountUiController,
                            FreePaidOffer::FreePaidOfferUiController& freePaidOfferUiController);

    // Ends when the player has closed the last one.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Deinitialize() override { tasks_.Clear(); }
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    Engine::Task<> RateUsRecommendationAsync(Engine::CancellationToken token);
    Engine::Task<> NoAdsRecommendationAsync(Engine::CancellationToken token);
    Engine::Task<> ExplainNoAdsAsync(Engine::CancellationToken token);
    Engine::Task<> SuperDiscountRecommendationAsync(Engine::CancellationToken token);
    Engine::Task<> FreePaidOfferRecommendationAsync(Engine::CancellationToken token);

    Infrastructure::FreeScreen& freeScreen_;
    Infrastructure::PopupService& popupService_;
    MainMenu::RateUsController& rateUsController_;
    NoAdsUi::NoAdsUiController& noAdsUiController_;
    const Infrastructure::PurchaseSystem::NoAdsSaleController& noAdsSaleController_;
    SuperDiscountUi::SuperDiscountUiController& superDiscountUiController_;
    FreePaidOffer::FreePaidOfferUiController& freePaidOfferUiController_;

    RecommendationState* recommendationState_ = nullptr;
    // Since the program started.
    bool noAdsShownThisSession_ = false;
    bool superDiscountShownThisSession_ = false;
    bool freePaidOfferShownThisSession_ = false;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Recommendations
