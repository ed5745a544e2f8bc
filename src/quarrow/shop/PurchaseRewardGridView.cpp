#include "quarrow/shop/PurchaseRewardGridView.h"

#include "quarrow/economy/rewards/PurchaseRewardItemView.h"

namespace Features::ShopUi {

namespace {
constexpr float Width = 788, Gap = 24, LargestCell = 190;
}

void PurchaseRewardGridView::Show(std::vector<Economy::RewardItemVisualData> rewards) {
    for (size_t i = Object().Children().size(); i-- > 0;) Object().Children()[i]->Destroy();
    const auto count = static_cast<float>(rewards.size());
    for (Economy::RewardItemVisualData& reward : rewards) {
        Economy::AddRewardItem(Object(), std::min(LargestCell, (Width + Gap) / count - Gap)).Show(reward);
    }
    Object().SetActive(!rewards.empty());
}

PurchaseRewardGridView& AddRewardGrid(const Infrastructure::Tray& tray) {
    return Infrastructure::AddGroup(tray, Gap).Add<PurchaseRewardGridView>();
}

}  // namespace Features::ShopUi
