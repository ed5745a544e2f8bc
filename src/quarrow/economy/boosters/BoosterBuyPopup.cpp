#include "quarrow/economy/boosters/BoosterBuyPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/boosters/BoosterModel.h"
#include "quarrow/economy/boosters/TextKeys.h"
#include "quarrow/economy/currency_hud/CurrencyUIController.h"
#include "quarrow/economy/wallet/PriceTag.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Boosters {

using namespace Engine;
using namespace Infrastructure;

BoosterBuyPopup::Pieces BoosterBuyPopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    Tray& tray = AddTray(content, {});
    Pieces pieces;
    pieces.boosterNameTxt = tray.Title();
    pieces.booster = AddHole(tray.Object(), 300, {});
    pieces.boosterCountTxt = AddFlag(pieces.booster->Object(), {}, Tone::Green);
    Place(*pieces.boosterCountTxt).On(Spot::Bottom, {0, 26});
    pieces.boosterDescrTxt = AddDescription(tray);
    pieces.buyBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.buyBtn->Object().SetName("Buy");
    pieces.price = Economy::AddPriceTag(*pieces.buyBtn);

    pieces.coins = Economy::AddCurrencyCounter(content, Economy::CurrencyType::Coins);
    Place(*pieces.coins).In(Spot::TopRight, {-Style::ScreenEdge, -Style::ScreenEdge});
    return pieces;
}

void BoosterBuyPopup::SetUp(const BoosterModel& booster, std::function<void()> onBuyClick) {
    const BoosterData& row = booster.Data();
    pieces_.boosterNameTxt->SetText(booster.Name());
    pieces_.boosterDescrTxt->SetText(booster.Description());
    pieces_.booster->SetPicture(row.iconName);
    pieces_.boosterCountTxt->SetText(fmt::format("x{}", row.buyCount));
    pieces_.price->Show(TextOf(LocKeys::Boosters::BoosterBuy), Economy::CurrencyType::Coins, row.buyPrice);
    onBuyClick_ = std::move(onBuyClick);
}

void BoosterBuyPopup::OnInitialize() {
    pieces_.coins->Initialize();
    click_ = pieces_.buyBtn->OnClick.Subscribe([this] {
        if (onBuyClick_) onBuyClick_();
    });
}

void BoosterBuyPopup::OnDeinitialize() {
    click_.Dispose();
    pieces_.coins->Deinitialize();
}
void BoosterBuyPopup::OnBeginOpen() {
    pieces_.coins->OnActivate();
}
void BoosterBuyPopup::OnBeginClose() {
    pieces_.coins->OnDeactivate();
}

BoosterBuyPopup& BuildBoosterBuyPopup(SceneObject& popup) {
    return popup.Add<BoosterBuyPopup>(BoosterBuyPopup::LayOut(popup));
}

}  // namespace Features::Boosters
