#include "quarrow/economy/ads/RewardAdsButton.h"
#include "quarrow/economy/lives/LifePopups.h"
#include "quarrow/economy/wallet/PriceTag.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Economy {

using namespace Engine;
using namespace Infrastructure;

BuyLifePopup::Pieces BuyLifePopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    Icon& heart = AddIcon(tray.Object(), "life", 280);
    pieces.countTxt = AddText(heart.Object(), {}, {.size = Style::TitleText, .letters = Letters::White});
    pieces.descriptionTxt = AddText(tray.Object(), {}, {.weight = Style::SemiBold});
    Place(*pieces.descriptionTxt).Size(740, 60);
    pieces.timeTxt = AddText(tray.Object(), {}, {.size = Style::HeadingText});
    Place(*pieces.timeTxt).Size(740, 80);
    pieces.buyBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.buyBtn->Object().SetName("Refill");
    pieces.price = AddPriceTag(*pieces.buyBtn);
    pieces.rewardBtn = AddRewardAdsButton(tray);
    return pieces;
}

}  // namespace Features::Economy
