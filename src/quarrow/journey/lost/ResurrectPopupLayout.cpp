#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectMask.h"
#include "quarrow/economy/ads/RewardAdsButton.h"
#include "quarrow/economy/currency_hud/CurrencyUIController.h"
#include "quarrow/economy/wallet/PriceTag.h"
#include "quarrow/journey/lost/OfferCarousel.h"
#include "quarrow/journey/lost/ResurrectPopup.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 PageSize{788, 390};

SceneObject& AddPageAt(SceneObject& root, const char* name, float column) {
    SceneObject& page = Place(root.AddChild(name)).Size(PageSize).In(Spot::Left, {column * PageSize.x, 0});
    return page;
}

}  // namespace

ResurrectPopup::Pieces ResurrectPopup::LayOut(SceneObject& popup) {
    SceneObject& content = AddPopupContent(popup);
    Tray& tray = AddTray(content, {.size = {900, 810}, .tone = Tone::Red});
    Pieces pieces;
    pieces.content = content.Get<CanvasGroup>();
    pieces.tray = tray.Object();
    pieces.headerTxt = tray.Title();
    pieces.closeButton = tray.Close();
    pieces.givingUp = tray.Close().Object().Add<CostlyButton>();

    SceneObject& window = Place(tray.Object().AddChild("Pages")).Size(PageSize).In(Spot::Top, {0, -110});
    window.Add<RectMask>();
    SceneObject& root = Place(window.AddChild("PageRoot")).Fill();
    pieces.pageRoot = root;
    SceneObject& offer = AddPageAt(root, "Offer", 0);
    Hole& hole = AddHole(offer, 280, {});
    Place(hole).On({0.5f, 0.62f});
    pieces.conditionIcon = AddIcon(hole.Object(), {}, 230);
    pieces.conditionTxt = AddText(offer, {}, {.weight = Style::SemiBold});
    Place(*pieces.conditionTxt).Size(740, 80).On({0.5f, 0.12f});
    pieces.addTimeSign = AddFlag(offer, {}, Tone::Green);
    Place(*pieces.addTimeSign).On({0.5f, 0.2f});

    SceneObject& losses = AddPageAt(root, "Losses", 1);
    pieces.willLoseTxt = AddText(losses, {}, {.size = Style::HeadingText, .fit = TextFit::Wrap});
    Place(*pieces.willLoseTxt).Size(740, 130).On({0.5f, 0.84f});
    pieces.lostItems = AddLostItemsRow(losses);
    Place(*pieces.lostItems).On({0.5f, 0.31f});

    pieces.buyButton = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.buyButton->Object().SetName("BuyButton");
    pieces.price = Economy::AddPriceTag(*pieces.buyButton);
    Place(*pieces.buyButton).In(Spot::Bottom, {0, Style::TrayFootPadding});
    pieces.rewardAdsButton = AddRewardAdsButton(tray);
    pieces.offers = AddOfferCarousel(tray.Object());

    pieces.coins = Economy::AddCurrencyCounter(content, Economy::CurrencyType::Coins);
    Place(*pieces.coins).In(Spot::TopRight, {-Style::ScreenEdge, -Style::ScreenEdge});
    return pieces;
}

FirstBombResurrectPopup::Pieces FirstBombResurrectPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red, .hasClose = false});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    AddIcon(tray.Object(), "life-broken", 280);
    pieces.descriptionTxt = AddDescription(tray);
    pieces.continueBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    return pieces;
}

}  // namespace Features::Level
