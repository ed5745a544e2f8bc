#include "quarrow/journey/recommendations/RecommendationUiManager.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/lifecycle/With.h"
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

void RecommendationUiManager::Load(Progress& progress) {
    recommendationState_ = &progress.recommendationState.Open<RecommendationState>();
}

Task<> RecommendationUiManager::ExecuteScheduledAsync(CancellationToken token) {
    auto recommend = [&](auto& feature) { return RecommendAsync(feature, token); };
    co_await WithAsync<MainMenu::RateUsController>(services_, recommend, token);
    co_await WithAsync<NoAdsUi::NoAdsUiController>(services_, recommend, token);
    co_await WithAsync<SuperDiscountUi::SuperDiscountUiController>(services_, recommend, token);
    co_await WithAsync<FreePaidOffer::FreePaidOfferUiController>(services_, recommend, token);
}

Task<> RecommendationUiManager::RecommendAsync(MainMenu::RateUsController& rateUs, CancellationToken token) {
    if (rateUs.RateUsBlocked()) co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    rateUs.ShowRateUsPopup();
}

Task<> RecommendationUiManager::RecommendAsync(NoAdsUi::NoAdsUiController& noAds, CancellationToken token) {
    if (noAds.NoAdsShowBlocked()) co_return;
    if (!recommendationState_->noAdsRecommendationShown) {
        co_await ExplainNoAdsAsync(noAds, token);
    } else if (!noAdsShownThisSession_ || services_.Resolve<NoAdsSaleController>().NeedShowPopup()) {
        auto turn = co_await freeScreen_.WaitForTurnAsync(token);
        noAdsShownThisSession_ = true;
        co_await noAds.ShowPurchasePopupAsync(OpeningMethod::Forse, Source);
    }
    co_await Engine::Until([&] { return noAds.PurchasePopupClosed(); }, token);
}

Task<> RecommendationUiManager::ExplainNoAdsAsync(NoAdsUi::NoAdsUiController& noAds,
                                                  CancellationToken token) {
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    auto popup = co_await popupService_.OpenAsync<NoAdsRecommendationPopup>(token);
    recommendationState_->noAdsRecommendationShown = true;
    Engine::Subscription choice = popup->OnNoAdsChosen.Subscribe(
        [this, &noAds] { tasks_.Run(noAds.ShowPurchasePopupAsync(OpeningMethod::Yourself, Source)); });
    co_await UntilClosed(popup, token);
}

Task<> RecommendationUiManager::RecommendAsync(SuperDiscountUi::SuperDiscountUiController& superDiscount,
                                               CancellationToken token) {
    if (superDiscountShownThisSession_ || superDiscount.CurrentInAppOfferId() == OfferId::none) co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    superDiscountShownThisSession_ = true;
    co_await superDiscount.ShowSuperDiscountPopupAsync(OpeningMethod::Forse, Source);
    co_await Engine::Until([&] { return superDiscount.SuperDiscountPopupClosed(); }, token);
}

Task<> RecommendationUiManager::RecommendAsync(FreePaidOffer::FreePaidOfferUiController& ladder,
                                               CancellationToken token) {
    if (freePaidOfferShownThisSession_ || !ladder.IsOfferActive()) co_return;
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    freePaidOfferShownThisSession_ = true;
    co_await ladder.OpenFreePaidOfferPopupAsync(OpeningMethod::Forse, Source);
    co_await Engine::Until([this] { return !popupService_.IsAnyOpened(); }, token);
}

}  // namespace Features::Recommendations
