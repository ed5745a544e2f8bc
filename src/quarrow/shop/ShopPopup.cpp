#include "quarrow/shop/ShopPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/currency_hud/CurrencyUIController.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/shop/TextKeys.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::ShopUi {

using namespace Infrastructure;

void ShopPopup::UpdateOfferList(const std::vector<PurchaseOfferUiDatasource>& offers) {
    auto& list = pieces_.offerList;
    auto row = [&list](size_t i) -> ShopOfferScrollElement& {
        return static_cast<ShopOfferScrollElement&>(list.Element(static_cast<int>(i)));
    };
    bool isSame = list.Count() == static_cast<int>(offers.size());
    for (size_t i = 0; isSame && i < offers.size(); ++i)
        isSame = row(i).ElementDatasource().LooksLike(offers[i]);
    if (!isSame) {
        std::vector<OfferId> inView;
        for (int i = 0; i < list.Count(); ++i) {
            if (list.Element(i).IsShown()) inView.push_back(list.Element(i).ElementDatasource().id);
        }
        list.Clear();
        for (const PurchaseOfferUiDatasource& offer : offers) {
            auto& added =
                AddShopOffer(list.ElementsRoot(), offer, rewardVisuals_->GetOfferItems(offer.complexReward));
            list.AddElement(added);
            added.SetShown(std::ranges::count(inView, offer.id) > 0);
        }
        list.RefreshVerticalLayout();
        CostlyButton::HoldAll(list.ElementsRoot());  // a row may lie where another was
    }
    for (size_t i = 0; i < offers.size(); ++i) {
        row(i).SetTimeRest(offers[i].timeRest);
        row(i).ShowPlayer(*player_);
    }
}

bool ShopPopup::Shows(OfferId id) const {
    if (!IsOpened()) return false;
    const auto& list = pieces_.offerList;
    for (int i = 0; i < list.Count(); ++i) {
        if (list.Element(i).ElementDatasource().id == id) return true;
    }
    return false;
}

void ShopPopup::ScrollToOfferType(PurchaseSystem::PurchaseOfferUiType type) {
    auto& list = pieces_.offerList;
    int first = 0;
    while (first < list.Count() && list.Element(first).ElementDatasource().purchaseOfferUiType != type)
        ++first;
    list.Scroll(false, {0, first < list.Count() ? list.GetPosition(first) : 0});
}

void ShopPopup::SetScreen(bool isScreen) {
    isScreen_ = isScreen;
    pieces_.page.Close().Object().SetActive(!isScreen);
    const float right = isScreen ? Style::ScreenEdge : 160;
    Engine::Place(pieces_.page.Coins()).In(Engine::Spot::Right, {-right, 3});
}

void ShopPopup::OnInitialize() {
    pieces_.page.Title().SetText(TextOf(LocKeys::Shop::ShopText));
    pieces_.coinsUI.Initialize();
    subscriptions_ += pieces_.offerList.OnElementClicked.Subscribe(
        [this](const PurchaseOfferUiDatasource& offer, Engine::RectTransform&) {
            OnOfferBuyAttempt.Raise(OfferId(offer.id));
        });
    subscriptions_ +=
        pieces_.offerList.OnElementShown.Subscribe([this](const PurchaseOfferUiDatasource& offer) {
            if (!offer.isDecorative) OnOfferShow.Raise(OfferId(offer.id));
        });
}

void ShopPopup::OnDeinitialize() {
    subscriptions_.Clear();
    pieces_.coinsUI.Deinitialize();
}
void ShopPopup::OnBeginOpen() {
    pieces_.coinsUI.OnActivate();
}
void ShopPopup::OnBeginClose() {
    pieces_.coinsUI.OnDeactivate();
}

ShopPopup& BuildShopPopup(Engine::SceneObject& popup) {
    using namespace Engine;
    constexpr float UnderTheTabs = 220;
    Page& page = AddPage(Place(popup).Fill(), {.hasCoins = true, .hasClose = true});
    page.Coins().SetClickable(false);
    auto& coins = page.Coins().Object().Add<Economy::CurrencyUI>(Economy::CurrencyType::Coins, page.Coins());
    auto& coinsUI =
        page.Coins().Object().Add<Economy::CurrencyUIController>(Economy::CurrencyType::Coins, coins);
    ScrollView& window = AddScrollWindow(Place(page.Content().AddChild("Offers")).Fill());
    auto& list = AddScrollElementList<PurchaseOfferUiDatasource>(
        window, {.padding = {36, 36, 44, UnderTheTabs}, .spacing = 22});
    return popup.Add<ShopPopup>(ShopPopup::Pieces{page, coinsUI, list});
}

MainMenu::Widget& BuildShopWidget(Engine::SceneObject& widget) {
    return widget.Add<MainMenu::Widget>(MainMenu::Widget::LayOut(widget, "shop"));
}

}  // namespace Features::ShopUi
