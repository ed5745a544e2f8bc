#include "quarrow/economy/rewards/RewardTooltip.h"

#include "engine/base/Log.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/toolkit/tooltips/Tooltip.h"

namespace Features::Economy {

void ShowRewards(Infrastructure::Tooltip& tip, const RewardContainerVisualData& rewards,
                 const Engine::RectTransform& target) {
    const std::vector<RewardItemVisualData> all = rewards.GetAllItems();
    if (all.empty()) {
        Engine::Log::Warning("Reward container rewards are empty");
        return;
    }
    // Those of an earlier time first.
    auto cells = tip.ContentRoot().FindAllBelow<PurchaseRewardItemView>(true);
    while (cells.size() < all.size()) cells.push_back(&AddRewardItem(tip.ContentRoot()));
    std::vector<Engine::SceneObject*> pieces;
    for (size_t i = 0; i < all.size(); ++i) {
        cells[i]->Show(all[i]);
        pieces.push_back(&cells[i]->Object());
    }
    tip.Show(pieces, target);
}

}  // namespace Features::Economy
