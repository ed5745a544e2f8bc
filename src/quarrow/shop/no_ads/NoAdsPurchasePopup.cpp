#include "quarrow/shop/no_ads/NoAdsPurchasePopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/shop/PurchaseRewardGridView.h"
#include "quarrow/shop/ShopOfferRows.h"
#include "quarrow/shop/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::NoAdsUi {

using namespace Engine;
using namespace Infrastructure;

NoAdsPurchasePopup::NoAdsPurchasePopup(Pieces pieces)
    : TimerPopup(pieces.timer->Label()), pieces_(std::move(pieces)) {}

void NoAdsPurchasePopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::NoAds::NoAdsText));
    click_ = pieces_.buyButton->OnClick.Subscribe([this] { OnBuy.Raise(); });
}

void NoAdsPurchasePopup::RefreshPopup(std::string price, std::vector<Economy::RewardItemVisualData> rewards,
                                      const std::optional<Sale>& sale) {
    pieces_.buyButton->SetText(std::move(price));
    pieces_.rewardGridView->Show(std::move(rewards));
    pieces_.saleAmountTxt->Object().SetActive(sale.has_value());
    pieces_.timer->Object().SetActive(sale.has_value());
    pieces_.salePriceTxt->Object().SetActive(sale.has_value());
    SetTimeRest(sale ? sale->timeRest : 0);
    if (!sale) return;
    pieces_.saleAmountTxt->SetText(fmt::format("{}%", sale->percent));
    pieces_.salePriceTxt->SetText(sale->oldPrice);
}

NoAdsPurchasePopup::Pieces NoAdsPurchasePopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    Hole& picture = AddHole(tray.Object(), 380, "no-ads");
    pieces.saleAmountTxt = AddFlag(picture.Object(), {});
    Place(*pieces.saleAmountTxt).On(Spot::TopRight, {-30, -50});
    pieces.timer = AddCounter(tray.Object(), {.picture = "time-up", .width = 340});
    pieces.rewardGridView = ShopUi::AddRewardGrid(tray);
    pieces.salePriceTxt = ShopUi::AddOldPrice(tray.Object());
    pieces.buyButton = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.buyButton->Object().SetName("Buy");
    return pieces;
}

NoAdsPurchasePopup& BuildNoAdsPurchasePopup(SceneObject& popup) {
    return popup.Add<NoAdsPurchasePopup>(NoAdsPurchasePopup::LayOut(popup));
}

MainMenu::Widget& BuildNoAdsWidget(SceneObject& widget) {
    return widget.Add<MainMenu::Widget>(MainMenu::Widget::LayOut(widget, "no-ads"));
}

}  // namespace Features::NoAdsUi
