#include "quarrow/journey/menu/BottomPanelController.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/journey/menu/BottomPanelBase.h"
#include "quarrow/journey/menu/TeamScreen.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/shop/ShopController.h"
#include "quarrow/shop/ShopPopup.h"
#include "quarrow/shop/TextKeys.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::MainMenu {

using namespace Infrastructure;
using namespace PurchaseSystem;

BottomPanelController::BottomPanelController(
    PopupService& popupService, const ConfigProvider& configProvider, TeamUiController* teamUiController,
    ShopUi::ShopController* shopController, PurchaseOfferContainer* purchaseOfferContainer,
    WidgetManager& widgetManager, const MainUIProvider& mainUIProvider, AnalyticSender& analyticSender)
    : popupService_(popupService),
      config_(configProvider.Get<BottomPanelConfiguration>()),
      teamUiController_(teamUiController),
      shopController_(shopController),
      purchaseOfferContainer_(purchaseOfferContainer),
      widgetManager_(widgetManager),
      bottomPanel_(mainUIProvider.Part<BottomPanelBase>()),
      analyticSender_(analyticSender),
      actionMap_{{BUTTON_PLAY, &BottomPanelController::GoToPlay},
                 {BUTTON_SHOP, &BottomPanelController::GoToShop},
                 {BUTTON_TEAM, &BottomPanelController::GoToTeam}} {}

void BottomPanelController::Initialize() {
    bottomPanel_.Object().SetActive(config_.IsEnabled());
    if (shopController_) shopController_->SetHasTab(config_.IsEnabled());
    const bool hasShop = shopController_ && shopController_->HasOffers();
    bottomPanel_.Clear();
    for (const BottomPanelButtonData& data : config_.Buttons()) {
        if ((data.id == BUTTON_SHOP && !hasShop) || (data.id == BUTTON_TEAM && !teamUiController_)) continue;
        auto action = actionMap_.find(data.id);
        if (action == actionMap_.end()) {
            Engine::Log::Warning(
                "[BottomPanelController] No action for the tab '{}' of BottomPanelConfiguration; it is left "
                "out.",
                data.id);
            continue;
        }
        bottomPanel_.CreateButton(data, [this, go = action->second] { (this->*go)(); });
    }
    GoToPlay();
    if (hasShop) FollowShop();
    subscriptions_ += popupService_.OnChangeState.Subscribe(
        [this](const PopupBase& popup, PopupState state) { OnPopupState(popup, state); });
}

void BottomPanelController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    bottomPanel_.Clear();
    bottomPanel_.Object().SetActive(false);
}

void BottomPanelController::FollowShop() {
    if (!config_.IsEnabled()) tasks_.Run(ShowShopWidgetAsync());
    subscriptions_ +=
        purchaseOfferContainer_->OnPurchaseCompleted.Subscribe([this](auto...) { UpdateNotifiers(); });
    subscriptions_ += purchaseOfferContainer_->OnOfferCycleReset.Subscribe([this] { UpdateNotifiers(); });
    subscriptions_ += purchaseOfferContainer_->OnOfferSeen.Subscribe([this] { UpdateNotifiers(); });
    UpdateNotifiers();
}

void BottomPanelController::UpdateNotifiers() {
    const bool hasNews = shopController_->HasNews();
    bottomPanel_.SetButtonNotifierActive(BUTTON_SHOP, hasNews);
    if (Widget* widget = widgetManager_.TryGetWidget(WidgetId::Shop)) widget->SetNotifierActive(hasNews);
}

Engine::Task<> BottomPanelController::ShowShopWidgetAsync() {
    auto open = [&shop = *shopController_] {
        shop.ShowShopPopup(OpeningMethod::Yourself, ShopOpenSource::ShopWidget, false);
    };
    co_await widgetManager_.GetOrAddWidgetAsync({.id = WidgetId::Shop,
                                                 .asset = "ShopWidget",
                                                 .text = TextOf(LocKeys::Shop::ShopText),
                                                 .handler = open},
                                                {});
    widgetManager_.ShowWidgets();
    UpdateNotifiers();
}

void BottomPanelController::GoToPlay() {
    bottomPanel_.ToggleButton(BUTTON_PLAY);
    if (teamUiController_) teamUiController_->CloseTeamPopup();
    if (shopController_) shopController_->CloseShopPopup();
    analyticSender_.TrackScreen("main_screen");
}

void BottomPanelController::GoToTeam() {
    bottomPanel_.ToggleButton(BUTTON_TEAM);
    if (shopController_) shopController_->CloseShopPopup();
    teamUiController_->ShowTeamPopup();
    analyticSender_.TrackScreen("team_screen");
}

void BottomPanelController::GoToShop() {
    bottomPanel_.ToggleButton(BUTTON_SHOP);
    if (teamUiController_) teamUiController_->CloseTeamPopup();
    shopController_->ShowShopPopup(PurchaseSystem::OpeningMethod::Yourself,
                                   PurchaseSystem::ShopOpenSource::BottomPanel, false);
    analyticSender_.TrackScreen("shop_screen");
}

void BottomPanelController::OnPopupState(const PopupBase& popup, PopupState state) {
    const bool isBeforeALevel = dynamic_cast<const Boosters::PreBoostersPopup*>(&popup);
    if (isBeforeALevel && state == PopupState::BeginOpen) GoToPlay();
    auto* shop = dynamic_cast<const ShopUi::ShopPopup*>(&popup);
    const char* tab = shop && shop->IsScreen()                  ? BUTTON_SHOP
                      : dynamic_cast<const TeamScreen*>(&popup) ? BUTTON_TEAM
                                                                : nullptr;
    if (!tab) return;
    if (state == PopupState::BeginOpen) bottomPanel_.ToggleButton(tab);
    if (state == PopupState::BeginClose && bottomPanel_.IsToggled(tab))
        bottomPanel_.ToggleButton(BUTTON_PLAY);
}

}  // namespace Features::MainMenu
