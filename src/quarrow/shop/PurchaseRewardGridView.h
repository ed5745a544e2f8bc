// What an offer holds, as pictures in a line of its popup's tray.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/toolkit/ui/Panels.h"

namespace Features::ShopUi {

class PurchaseRewardGridView final : public Engine::Component {
public:
    // In place of what it showed before.
    void Show(std::vector<Economy::RewardItemVisualData> rewards);
};
PurchaseRewardGridView& AddRewardGrid(const Infrastructure::Tray& tray);

}  // namespace Features::ShopUi
