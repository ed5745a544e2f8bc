#include "quarrow/economy/rewards/RewardVisualData.h"

#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/core/utilities/Utils.h"

namespace Features::Economy {

using enum PurchaseRewardType;

std::vector<RewardItemVisualData> RewardContainerVisualData::GetAllItems() const {
    std::vector<RewardItemVisualData> all = rewards;
    all.insert(all.end(), containerRewards.begin(), containerRewards.end());
    return all;
}

std::string RewardVisualHelpers::GetText(PurchaseRewardType rewardType, int32_t amount) {
    switch (rewardType) {
        case Currency:
            return Infrastructure::Utils::GetSpaceSeparatedNumberString(amount);
        case Booster:
        case PreBooster:
            return std::to_string(amount);
        case InfinitePreBooster:
        case InfiniteLife:
            return Infrastructure::TimeUtils::GetTimeString(amount * 60.0, 100, false, false);
    }
    throw std::invalid_argument("a reward of no known type");
}

void RewardVisualHelpers::SortByDefaultOrder(std::vector<RewardItemVisualData>& items) {
    constexpr PurchaseRewardType Order[] = {Currency, InfiniteLife, InfinitePreBooster, Booster, PreBooster};
    auto rank = [&](const RewardItemVisualData& item) {
        return std::pair(std::ranges::find(Order, item.rewardType),
                         item.rewardType == Currency ? item.currencyType : CurrencyType::None);
    };
    std::ranges::sort(items, {}, rank);
}

void RewardVisualHelpers::MergeEqualItems(std::vector<RewardItemVisualData>& items) {
    std::vector<RewardItemVisualData> merged;
    for (RewardItemVisualData& item : items) {
        auto first = std::ranges::find(merged, item);
        if (first == merged.end()) {
            merged.push_back(std::move(item));
        } else {
            first->amount += item.amount;
            first->amountText = GetText(first->rewardType, first->amount);
        }
    }
    items = std::move(merged);
}

}  // namespace Features::Economy
