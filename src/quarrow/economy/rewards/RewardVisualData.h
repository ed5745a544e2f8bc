// Rewards as players see them: pictures with amounts. What a reward holds and is worth is another matter.
#pragma once

#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "quarrow/words/BoosterType.h"
#include "quarrow/words/CurrencyType.h"

namespace Features::Economy {

ENGINE_ENUM(PurchaseRewardType, int32_t, Currency = 0,
            Booster = 1,     // for use in a level
            PreBooster = 2,  // chosen before a level
            InfinitePreBooster = 3, InfiniteLife = 4);

struct RewardItemVisualData {
    std::string icon;        // a picture's name
    int32_t amount = 0;      // how many, or the minutes of something endless
    std::string amountText;  // empty: no label
    bool isDisplayRibbon = false;
    bool isDisplayInfinityIcon = false;
    PurchaseRewardType rewardType{};
    CurrencyType currencyType{};
    Boosters::BoosterType boosterType{};

    // The same kind of reward, of any amount.
    bool operator==(const RewardItemVisualData& other) const {
        auto kind = [](const RewardItemVisualData& item) {
            return std::tuple(item.isDisplayRibbon, item.isDisplayInfinityIcon, item.rewardType,
                              item.currencyType, item.boosterType);
        };
        return kind(*this) == kind(other);
    }
};

struct RewardContainerVisualData {
    std::vector<RewardItemVisualData> rewards;
    // What a box holds, when the reward is one.
    std::vector<RewardItemVisualData> containerRewards;
    bool haveContainer = false;
    std::string containerIcon;

    // The reward's own, then those of its box.
    std::vector<RewardItemVisualData> GetAllItems() const;
};

namespace RewardVisualHelpers {

// "12 500" coins, "3" boosters, "1h 30m" of something endless.
std::string GetText(PurchaseRewardType rewardType, int32_t amount);
// Currencies, endless lives, endless boosters, boosters, those to choose before a level.
void SortByDefaultOrder(std::vector<RewardItemVisualData>& items);
// Adds up those of the same kind, at the place of the first.
void MergeEqualItems(std::vector<RewardItemVisualData>& items);

}  // namespace RewardVisualHelpers

}  // namespace Features::Economy
