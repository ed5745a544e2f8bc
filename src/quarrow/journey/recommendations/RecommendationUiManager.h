// What the game recommends by itself when the player arrives in the menu, one after another: to rate it, the
// game without advertisements, the super discount, the ladder of gifts. Each waits until nothing else is
// open, and one that fails keeps no other away.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Engine {
class Scope;
}
namespace Infrastructure {
class FreeScreen;
class PopupService;
}  // namespace Infrastructure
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
    // The features are asked for when it is their turn.
    RecommendationUiManager(Engine::Scope& services, Infrastructure::FreeScreen& freeScreen,
                            Infrastructure::PopupService& popupService)
        : services_(services), freeScreen_(freeScreen), popupService_(popupService) {}

    // Ends when the player has closed the last one.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Deinitialize() override { tasks_.Clear(); }
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    Engine::Task<> RecommendAsync(MainMenu::RateUsController& rateUs, Engine::CancellationToken token);
    Engine::Task<> RecommendAsync(NoAdsUi::NoAdsUiController& noAds, Engine::CancellationToken token);
    Engine::Task<> RecommendAsync(SuperDiscountUi::SuperDiscountUiController& superDiscount,
                                  Engine::CancellationToken token);
    Engine::Task<> RecommendAsync(FreePaidOffer::FreePaidOfferUiController& ladder,
                                  Engine::CancellationToken token);
    Engine::Task<> ExplainNoAdsAsync(NoAdsUi::NoAdsUiController& noAds, Engine::CancellationToken token);

    Engine::Scope& services_;
    Infrastructure::FreeScreen& freeScreen_;
    Infrastructure::PopupService& popupService_;

    RecommendationState* recommendationState_ = nullptr;
    // Since the program started.
    bool noAdsShownThisSession_ = false;
    bool superDiscountShownThisSession_ = false;
    bool freePaidOfferShownThisSession_ = false;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Recommendations
