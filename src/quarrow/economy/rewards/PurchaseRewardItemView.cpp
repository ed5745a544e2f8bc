/*
 * Builds the reward cell and fills it. AddRewardItem makes the pieces and starts with the button
 * off and the infinity sign and ribbon hidden; Show then sets the picture, text and signs for one
 * reward, and SetRewardData chooses what to show and whether the cell can be tapped.
 */
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"

namespace Features::Economy {

using namespace Engine;
using namespace Infrastructure;

PurchaseRewardItemView::PurchaseRewardItemView(const Pieces& pieces)
    : icon_(pieces.icon),
      label_(pieces.label),
      infinityIcon_(pieces.infinityIcon),
      ribbon_(pieces.ribbon),
      btn_(pieces.btn) {}

void PurchaseRewardItemView::Show(const RewardItemVisualData& item) {
    icon_->SetPicture(item.icon);
    SetText(item.amountText);
    infinityIcon_->Object().SetActive(item.isDisplayInfinityIcon);
    ribbon_->Object().SetActive(item.isDisplayRibbon);
}

void PurchaseRewardItemView::SetText(std::string text) {
    // Asks for emptiness before the text is moved away in the next line.
    label_->Object().SetActive(!text.empty());
    label_->SetText(std::move(text));
}

void PurchaseRewardItemView::SetRewardData(RewardContainerVisualData data,
                                           std::function<void(PurchaseRewardItemView&)> callback) {
    // Kept whole, so that the callback can read the box's contents through RewardData().
    rewardData_ = std::move(data);
    // A box wins over loose rewards, and of those just the first is shown. With neither, the cell
    // keeps its earlier look.
    if (rewardData_.haveContainer) {
        Show({.icon = rewardData_.containerIcon});
    } else if (!rewardData_.rewards.empty()) {
        Show(rewardData_.rewards[0]);
    }
    // Must be worked out before the callback is moved into the subscription below.
    bool canBeOpened = callback && rewardData_.haveContainer;
    btn_->SetEnabled(canBeOpened);
    // Assigned in both cases, so a cell used again doesn't keep the callback of its earlier box.
    click_ = canBeOpened
                 ? btn_->OnClick.Subscribe([this, callback = std::move(callback)] { callback(*this); })
                 : Subscription();
}

PurchaseRewardItemView& AddRewardItem(SceneObject& parent, float size) {
    SceneObject& object = Place(parent.AddChild("Reward")).Size(size);
    auto& btn = object.Add<CustomButton>();
    btn.SetEnabled(false);
    object.Add<TapArea>();
    // All pieces scale with the cell: at the default 130 the picture is about 108, the infinity
    // sign 52 and the letters about 44.
    Icon& icon = AddIcon(object, {}, size * 0.83f);
    Place(icon).In(Spot::Top);
    Icon& infinity = AddIcon(object, "infinity", size * 0.4f);
    Place(infinity).In(Spot::TopRight);
    infinity.Object().SetActive(false);
    Sign& ribbon = AddFlag(object, "<sprite name=star>");
    Place(ribbon).On(Spot::TopRight, {-10, -10});
    ribbon.Object().SetActive(false);
    float letters = size * 0.34f;
    Text& label = AddText(object, {}, {.size = letters, .letters = Letters::White});
    Place(label).FillBottom(letters, {-20, -20, 0, 0});
    return object.Add<PurchaseRewardItemView>(
        PurchaseRewardItemView::Pieces{icon, label, infinity, ribbon, btn});
}

}  // namespace Features::Economy
