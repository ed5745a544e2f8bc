#include "quarrow/shop/no_ads/NoAdsUiController.h"

#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/no_ads/NoAdsPurchasePopup.h"
#include "quarrow/shop/no_ads/NoAdsSaleController.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::NoAdsUi {

using namespace Infrastructure;
using namespace PurchaseSystem;

namespace {
constexpr OfferId InAppOfferId = OfferId::qw_no_ads_plus_v2;
}

NoAdsUiController::NoAdsUiController(PopupService& popupService, PurchaseManager& purchaseManager,
                                     PurchaseOfferContainer& purchaseOfferContainer,
                                     NoAdsSaleController& noAdsSaleController,
                                     const Advertisement& advertisement,
                                     const Level::LevelService& levelService,
                                     const Economy::RewardVisualDataService& rewardVisuals,
                                     MainMenu::WidgetManager& widgetManager)
    : popupService_(popupService),
      purchaseManager_(purchaseManager),
      purchaseOfferContainer_(purchaseOfferContainer),
      noAdsSaleController_(noAdsSaleController),
      advertisement_(advertisement),
      levelService_(levelService),
      rewardVisuals_(rewardVisuals),
      widgetManager_(widgetManager) {}

NoAdsUiController::~NoAdsUiController() = default;

void NoAdsUiController::Initialize() {
    subscriptions_ += purchaseOfferContainer_.OnPurchaseCompleted.Subscribe(
        [this](OfferId id, bool) { HandlePurchase(id); });
    subscriptions_ += purchaseOfferContainer_.OnPricesChanged.Subscribe([this] {
        if (!PurchasePopupClosed()) RefreshPopup();
    });
}

void NoAdsUiController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
}

bool NoAdsUiController::NoAdsShowBlocked() const {
    const InAppData* offer = purchaseOfferContainer_.FindPurchasable(InAppOfferId);
    return !offer || !purchaseManager_.HasStore() || advertisement_.IsPremium() ||
           levelService_.CurrentLevelNumber() < offer->unlockLevel;
}

// ---- The popup

Engine::Task<> NoAdsUiController::ShowPurchasePopupAsync(OpeningMethod openingMethod, std::string source) {
    if (NoAdsShowBlocked()) co_return;
    noAdsPurchasePopup_ = co_await popupService_.GetAsync<NoAdsPurchasePopup>();
    if (!noAdsPurchasePopup_->IsInit()) {
        noAdsPurchasePopup_->Initialize();
        subscriptions_ += noAdsPurchasePopup_->OnBuy.Subscribe([this] {
            purchaseManager_.InitiatePurchase(offerId_, lastNoAdsOpeningMethod_, lastNoAdsSource_);
        });
    }
    noAdsSaleController_.OnPopupShown();
    RefreshPopup();
    noAdsPurchasePopup_->Open();
    purchaseManager_.Track("iap_offer", offerId_, openingMethod, source);
    lastNoAdsOpeningMethod_ = openingMethod;
    lastNoAdsSource_ = std::move(source);
}

void NoAdsUiController::RefreshPopup() {
    const auto sale = noAdsSaleController_.GetSaleData(InAppOfferId);
    offerId_ = sale ? sale->offerId : InAppOfferId;
    const auto usual = purchaseOfferContainer_.GetOfferUiDatasource(InAppOfferId);
    const auto offer = purchaseOfferContainer_.GetOfferUiDatasource(offerId_);
    if (!usual || !offer) return;  // a new table has taken them away
    std::optional<NoAdsPurchasePopup::Sale> shownSale;
    if (sale) shownSale = {sale->percent, sale->timeRest, usual->priceString};
    noAdsPurchasePopup_->RefreshPopup(offer->priceString, rewardVisuals_.GetOfferItems(offer->complexReward),
                                      shownSale);
}

bool NoAdsUiController::PurchasePopupClosed() const {
    return !noAdsPurchasePopup_ || !noAdsPurchasePopup_->IsOpened();
}

void NoAdsUiController::HandlePurchase(OfferId id) {
    if (id == offerId_ && !PurchasePopupClosed()) noAdsPurchasePopup_->Close();
    if (MainMenu::Widget* widget = widgetManager_.TryGetWidget(MainMenu::WidgetId::NoAds)) {
        widget->SetUnlocked(!NoAdsShowBlocked());
        widgetManager_.ShowWidgets();
    }
}

// ---- The widget

void NoAdsUiController::ShowWidget() {
    if (!NoAdsShowBlocked()) tasks_.Run(ShowWidgetAsync());
}

Engine::Task<> NoAdsUiController::ShowWidgetAsync() {
    co_await widgetManager_.GetOrAddWidgetAsync(
        {.id = MainMenu::WidgetId::NoAds,
         .asset = "NoAdsWidget",
         .handler = [this] { tasks_.Run(ShowPurchasePopupAsync(OpeningMethod::Yourself, "noads_widget")); }},
        {});
    widgetManager_.ShowWidgets();
}

}  // namespace Features::NoAdsUi
