#include "quarrow/shop/super_discount/SuperDiscountUiController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/SkinConfiguration.h"
#include "quarrow/shop/SuperDiscountState.h"
#include "quarrow/shop/super_discount/SuperDiscountPopup.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::SuperDiscountUi {

using namespace Infrastructure;
using namespace PurchaseSystem;
using MainMenu::WidgetId;

SuperDiscountUiController::SuperDiscountUiController(
    const ConfigProvider& configProvider, PopupService& popupService, PurchaseManager& purchaseManager,
    PurchaseOfferContainer& purchaseOfferContainer, TimeCyclesService& timeCyclesService,
    const Level::LevelService& levelService, const Economy::RewardVisualDataService& rewardVisuals,
    MainMenu::WidgetManager& widgetManager)
    : skins_(configProvider.Get<SkinConfiguration>()),
      popupService_(popupService),
      purchaseManager_(purchaseManager),
      purchaseOfferContainer_(purchaseOfferContainer),
      timeCyclesService_(timeCyclesService),
      levelService_(levelService),
      rewardVisuals_(rewardVisuals),
      widgetManager_(widgetManager) {}

SuperDiscountUiController::~SuperDiscountUiController() = default;

void SuperDiscountUiController::Load(Progress& progress) {
    superDiscountState_ = &progress.superDiscountState.Open<SuperDiscountState>();
}

void SuperDiscountUiController::Initialize() {
    if (auto* week = timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::SuperDiscountWeekly))
        subscriptions_ += week->OnSecondTick.Subscribe([this](double) { ShowTimeRest(); });
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType type) {
        if (type == TimeCycleType::SuperDiscountWeekly) BeginSale();
    });
    subscriptions_ += purchaseOfferContainer_.OnPurchaseCompleted.Subscribe([this](OfferId id, bool) {
        if (id == offerId_ && !SuperDiscountPopupClosed()) superDiscountPopup_->Close();
        RefreshWidget();
    });
    subscriptions_ += purchaseOfferContainer_.OnPricesChanged.Subscribe([this] {
        if (!SuperDiscountPopupClosed()) RefreshPopup();
    });
}

void SuperDiscountUiController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
}

OfferId SuperDiscountUiController::CurrentInAppOfferId() const {
    if (!purchaseManager_.HasStore()) return OfferId::none;
    return purchaseOfferContainer_.GetFirstActiveOfferOfType(OfferGroup::SuperDiscount,
                                                             levelService_.CurrentLevelNumber());
}

void SuperDiscountUiController::BeginSale() {
    if (CurrentInAppOfferId() == OfferId::none) return;
    SuperDiscountSkinType& skin = superDiscountState_->superDiscountSkinType;
    skin = skin == SuperDiscountSkinType::SkinType_2 ? SuperDiscountSkinType::SkinType_1
                                                     : SuperDiscountSkinType::SkinType_2;
    ShowWidget();
}

// ---- The popup

Engine::Task<> SuperDiscountUiController::ShowSuperDiscountPopupAsync(OpeningMethod openingMethod,
                                                                      std::string source) {
    if (CurrentInAppOfferId() == OfferId::none) co_return;
    superDiscountPopup_ = co_await popupService_.GetAsync<SuperDiscountPopup>();
    if (!superDiscountPopup_->IsInit()) {
        superDiscountPopup_->Initialize();
        subscriptions_ += superDiscountPopup_->OnBuy.Subscribe([this] {
            purchaseManager_.InitiatePurchase(offerId_, lastOfferOpeningMethod_, lastOfferSource_);
        });
    }
    offerId_ = CurrentInAppOfferId();
    if (!RefreshPopup()) co_return;  // the sale has ended meanwhile
    superDiscountPopup_->Open();
    ShowTimeRest();
    purchaseManager_.Track("iap_offer", offerId_, openingMethod, source);
    lastOfferOpeningMethod_ = openingMethod;
    lastOfferSource_ = std::move(source);
}

bool SuperDiscountUiController::RefreshPopup() {
    const auto offer = purchaseOfferContainer_.GetOfferUiDatasource(offerId_);
    if (!offer) return false;
    superDiscountPopup_->RefreshPopup(TextOf(Engine::EnumName(offerId_)), offer->priceString,
                                      rewardVisuals_.GetOfferItems(offer->complexReward), offer->tone);
    return true;
}

bool SuperDiscountUiController::SuperDiscountPopupClosed() const {
    return !superDiscountPopup_ || !superDiscountPopup_->IsOpened();
}

void SuperDiscountUiController::ShowTimeRest() {
    RefreshWidget();
    if (SuperDiscountPopupClosed()) return;
    const double timeRest = purchaseOfferContainer_.SuperDiscountTimeRest();
    superDiscountPopup_->SetRestTime(TimeUtils::GetTimeStringForWidget(timeRest));
    if (timeRest <= 0) superDiscountPopup_->Close();
}

// ---- The widget

void SuperDiscountUiController::ShowWidget() {
    if (CurrentInAppOfferId() != OfferId::none) tasks_.Run(ShowWidgetAsync());
}

Engine::Task<> SuperDiscountUiController::ShowWidgetAsync() {
    const Engine::Ref<MainMenu::Widget> widget = co_await widgetManager_.GetOrAddWidgetAsync(
        {.id = WidgetId::SuperDiscount,
         .asset = "SuperDiscountWidget",
         .handler =
             [this] {
                 tasks_.Run(ShowSuperDiscountPopupAsync(OpeningMethod::Yourself, "super_discount_widget"));
             },
         .isUnlocked = false},
        {});
    if (!widget) co_return;  // the menu has no place for it
    const auto skin = skins_.GetSuperDiscountSkin(superDiscountState_->superDiscountSkinType);
    static_cast<SuperDiscountWidget&>(*widget).SetPicture(skin.widgetPicture);
    RefreshWidget();
}

void SuperDiscountUiController::RefreshWidget() {
    MainMenu::Widget* widget = widgetManager_.TryGetWidget(WidgetId::SuperDiscount);
    if (!widget) return;
    const bool isOnSale = CurrentInAppOfferId() != OfferId::none;
    if (isOnSale)
        widget->SetText(TimeUtils::GetTimeStringForWidget(purchaseOfferContainer_.SuperDiscountTimeRest()));
    if (widget->IsUnlocked() == isOnSale) return;
    widget->SetUnlocked(isOnSale);
    widgetManager_.ShowWidgets();
}

}  // namespace Features::SuperDiscountUi
