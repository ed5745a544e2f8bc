#include "quarrow/shop/super_discount/SuperDiscountPopup.h"

#include "quarrow/shop/PurchaseRewardGridView.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::SuperDiscountUi {

using namespace Engine;
using namespace Infrastructure;
using Economy::PurchaseRewardType;
using Economy::RewardItemVisualData;

void SuperDiscountPopup::OnInitialize() {
    click_ = pieces_.buyButton->OnClick.Subscribe([this] { OnBuy.Raise(); });
}

void SuperDiscountPopup::RefreshPopup(std::string title, std::string price,
                                      std::vector<RewardItemVisualData> rewards, Tone tone) {
    pieces_.tray->Title().SetText(std::move(title));
    pieces_.tray->SetTone(tone);
    pieces_.buyButton->SetText(std::move(price));
    // Coins come first and large.
    auto coins = std::ranges::find(rewards, PurchaseRewardType::Currency, &RewardItemVisualData::rewardType);
    pieces_.coins->Object().SetActive(coins != rewards.end());
    pieces_.coinsText->Object().SetActive(coins != rewards.end());
    if (coins != rewards.end()) {
        pieces_.coins->SetPicture(coins->icon == "coin" ? "coins-bag" : coins->icon);
        pieces_.coinsText->SetText(coins->amountText);
        rewards.erase(coins);
    }
    pieces_.rewardGridView->Show(std::move(rewards));
}

void SuperDiscountPopup::SetRestTime(std::string text) {
    pieces_.timer->SetText(std::move(text));
}

SuperDiscountPopup::Pieces SuperDiscountPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red});
    Pieces pieces{.tray = tray};
    pieces.timer = AddCounter(tray.Object(), {.picture = "time-up", .width = 340});
    pieces.coins = AddIcon(tray.Object(), {}, 340);
    pieces.coinsText = AddText(tray.Object(), {}, {.size = Style::TitleText, .letters = Letters::Coins});
    Place(*pieces.coinsText).Size(740, 100);
    pieces.rewardGridView = ShopUi::AddRewardGrid(tray);
    pieces.buyButton = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.buyButton->Object().SetName("Buy");
    pieces.buyButton->Object().Add<CostlyButton>();
    return pieces;
}

SuperDiscountPopup& BuildSuperDiscountPopup(SceneObject& popup) {
    return popup.Add<SuperDiscountPopup>(SuperDiscountPopup::LayOut(popup));
}

void SuperDiscountWidget::SetPicture(std::string picture) {
    GetHole().SetPicture(std::move(picture));
}

SuperDiscountWidget& BuildSuperDiscountWidget(SceneObject& widget) {
    return widget.Add<SuperDiscountWidget>(SuperDiscountWidget::LayOut(widget, {}));
}

}  // namespace Features::SuperDiscountUi
