#include "quarrow/journey/recommendations/RecommendationUiManager.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/journey/recommendations/NoAdsRecommendationPopup.h"
#include "quarrow/journey/recommendations/RateUsController.h"
#include "quarrow/journey/recommendations/RecommendationState.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferUiController.h"
#include "quarrow/shop/no_ads/NoAdsSaleController.h"
#include "quarrow/shop/no_ads/NoAdsUiController.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::Recommendations {

using Engine::CancellationToken;
using Engine::Task;
using namespace Infrastructure;
using namespace PurchaseSystem;

namespace {
constexpr const char* Source = "recommendation";
}

RecommendationUiManager::RecommendationUiManager(
    FreeScreen& freeScreen, PopupService& popupService, MainMenu::RateUsController& rateUsController,
    NoAdsUi::NoAdsUiController& noAdsUiController, const NoAdsSaleController& noAdsSaleController,
    SuperDiscountUi::SuperDiscountUiController& superDiscountUiController,
    FreePaidOffer::FreePaidOfferUiController& freePaidOfferUiController)
    : freeScreen_(freeScreen),
      popupService_(popupService),
      rateUsController_(rateUsController),
      noAdsUiController_(noAdsUiController),
      noAdsSaleController_(noAdsSaleController),
      superDiscountUiController_(superDiscountUiController),
      freePaidOfferUiController_(freePaidOfferUiController) {}

void RecommendationUiManager::Load(Progress& progress) {
    recommendationState_ = &progress.recommendationState.Open<RecommendationState>();
}

Task<> RecommendationUiManager::ExecuteScheduledAsync(CancellationToken token) {
    co_await RateUsRecommendationAsync(token);
    co_await NoAdsRecommendationAsync(token);
    co_await SuperDiscountRecommendationAsync(token);
    co_await FreePaidOfferRecommendationAsync(token);
}

Task<> RecommendationUiManager::RateUsRecommendationAsync(CancellationToken token) {
    if (rateUsController_.RateUsBlocked()) co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    rateUsController_.ShowRateUsPopup();
}

Task<> RecommendationUiManager::NoAdsRecommendationAsync(CancellationToken token) {
    if (noAdsUiController_.NoAdsShowBlocked()) co_return;
    if (!recommendationState_->noAdsRecommendationShown) {
        co_await ExplainNoAdsAsync(token);
    } else if (!noAdsShownThisSession_ || noAdsSaleController_.NeedShowPopup()) {
        auto turn = co_await freeScreen_.WaitForTurnAsync(token);
        noAdsShownThisSession_ = true;
        co_await noAdsUiController_.ShowPurchasePopupAsync(OpeningMethod::Forse, Source);
    }
    co_await Engine::Until([this] { return noAdsUiController_.PurchasePopupClosed(); }, token);
}

Task<> RecommendationUiManager::ExplainNoAdsAsync(CancellationToken token) {
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    auto popup = co_await popupService_.OpenAsync<NoAdsRecommendationPopup>(token);
    recommendationState_->noAdsRecommendationShown = true;
    Engine::Subscription choice = popup->OnNoAdsChosen.Subscribe(
        [this] { tasks_.Run(noAdsUiController_.ShowPurchasePopupAsync(OpeningMethod::Yourself, Source)); });
    co_await UntilClosed(popup, token);
}

Task<> RecommendationUiManager::SuperDiscountRecommendationAsync(CancellationToken token) {
    if (superDiscountShownThisSession_ || superDiscountUiController_.CurrentInAppOfferId() == OfferId::none)
        co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    superDiscountShownThisSession_ = true;
    co_await superDiscountUiController_.ShowSuperDiscountPopupAsync(OpeningMethod::Forse, Source);
    co_await Engine::Until([this] { return superDiscountUiController_.SuperDiscountPopupClosed(); }, token);
}

Task<> RecommendationUiManager::FreePaidOfferRecommendationAsync(CancellationToken token) {
    if (freePaidOfferShownThisSession_ || !freePaidOfferUiController_.IsOfferActive()) co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    freePaidOfferShownThisSession_ = true;
    co_await freePaidOfferUiController_.OpenFreePaidOfferPopupAsync(OpeningMethod::Forse, Source);
    co_await Engine::Until([this] { return !popupService_.IsAnyOpened(); }, token);
}

}  // namespace Features::Recommendations
