#include "quarrow/economy/rewards/CurrencyRewardDisplayService.h"
#include "quarrow/economy/rewards/FloatingPurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/economy/rewards/RewardVisualDataService.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Economy;

void AddRewards(FeatureList& game) {
    game.Template(BuildRewardApplyPopup);
    game.Template(BuildCurrencyRewardDisplayPopup);
    game.Pool<FloatingPurchaseRewardItemViewPool>();
    game.Service<RewardApplyController>();
    game.Service<RewardVisualDataService>();
    game.Service<UnseenRewards>();
    game.Service<CurrencyRewardDisplayService>();
}

}  // namespace Infrastructure
