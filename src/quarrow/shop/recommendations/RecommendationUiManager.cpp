#include "quarrow/shop/recommendations/RecommendationUiManager.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/input/InputUiService.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/main_menu/rate_us/RateUsController.h"
#include "quarrow/shop/no_ads/NoAdsSaleController.h"
#include "quarrow/shop/no_ads/NoAdsUiController.h"
#include "quarrow/shop/recommendations/NoAdsRecommendationPopup.h"
#include "quarrow/shop/recommendations/RecommendationState.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Recommendations {

using Engine::CancellationToken;
using Engine::Task;
using namespace Infrastructure;
using namespace Infrastructure::PurchaseSystem;

namespace {
constexpr const char* Source = "recommendation";
}

RecommendationUiManager::RecommendationUiManager(
    InputUiService& inputUiService, PopupService& popupService, MainMenu::RateUsController& rateUsController,
    NoAdsUi::NoAdsUiController& noAdsUiController, const NoAdsSaleController& noAdsSaleController,
    SuperDiscountUi::SuperDiscountUiController& superDiscountUiController)
    : inputUiService_(inputUiService),
      popupService_(popupService),
      rateUsController_(rateUsController),
      noAdsUiController_(noAdsUiController),
      noAdsSaleController_(noAdsSaleController),
      superDiscountUiController_(superDiscountUiController) {}

void RecommendationUiManager::Load(Progress& progress) {
    recommendationState_ = &*progress.recommendationState;
}

Task<> RecommendationUiManager::ExecuteScheduledAsync(CancellationToken token) {
    co_await rateUsController_.ShowRateUsPopupAsync(token);
    co_await NoAdsRecommendationAsync(token);
    co_await SuperDiscountRecommendationAsync(token);
}

Task<> RecommendationUiManager::WaitForFreeScreenAsync(CancellationToken token) {
    co_await Engine::Until([this] { return !popupService_.IsAnyOpened(); }, token);
    // A tap that is already under way would hit what comes.
    struct Quiet {
        explicit Quiet(InputUiService& input) : input(input) { input.DisableInput(); }
        ~Quiet() { input.EnableInput(); }
        InputUiService& input;
    } quiet(inputUiService_);
    co_await Engine::UnscaledSeconds(0.4f, token);
}

Task<> RecommendationUiManager::NoAdsRecommendationAsync(CancellationToken token) {
    if (noAdsUiController_.NoAdsShowBlocked()) co_return;
    if (!recommendationState_->noAdsRecommendationShown) {
        co_await ExplainNoAdsAsync(token);
    } else if (!noAdsShownThisSession_ || noAdsSaleController_.NeedShowPopup()) {
        co_await WaitForFreeScreenAsync(token);
        noAdsShownThisSession_ = true;
        co_await noAdsUiController_.ShowPurchasePopupAsync(OpeningMethod::Forse, Source);
    }
    co_await Engine::Until([this] { return noAdsUiController_.PurchasePopupClosed(); }, token);
}

Task<> RecommendationUiManager::ExplainNoAdsAsync(CancellationToken token) {
    co_await WaitForFreeScreenAsync(token);
    auto popup = co_await popupService_.OpenAsync<NoAdsRecommendationPopup>(token);
    recommendationState_->noAdsRecommendationShown = true;
    Engine::Subscription choice = popup->OnNoAdsChosen.Subscribe(
        [this] { tasks_.Run(noAdsUiController_.ShowPurchasePopupAsync(OpeningMethod::Yourself, Source)); });
    co_await Engine::Until([&popup] { return !popup || !popup->IsOpened(); }, token);
}

Task<> RecommendationUiManager::SuperDiscountRecommendationAsync(CancellationToken token) {
    if (superDiscountShownThisSession_ || superDiscountUiController_.CurrentInAppOfferId() == OfferId::none)
        co_return;
    co_await WaitForFreeScreenAsync(token);
    superDiscountShownThisSession_ = true;
    co_await superDiscountUiController_.ShowSuperDiscountPopupAsync(OpeningMethod::Forse, Source);
    co_await Engine::Until([this] { return superDiscountUiController_.SuperDiscountPopupClosed(); }, token);
}

}  // namespace Features::Recommendations
