#include "quarrow/economy/rewards/RewardVisualData.h"

#include <gtest/gtest.h>

#include "quarrow/economy/rewards/RewardAnimationsConfig.h"

namespace Features::Economy {
namespace {

using Boosters::BoosterType;
using enum PurchaseRewardType;

RewardItemVisualData Coins(int amount) {
    return {.amount = amount, .rewardType = Currency, .currencyType = CurrencyType::Coins};
}

TEST(RewardItems, OfTheSameKindAreAddedUp) {
    RewardItemVisualData marked = Coins(7);
    marked.isDisplayRibbon = true;
    std::vector<RewardItemVisualData> items = {
        Coins(12000),
        {.amount = 30, .rewardType = InfinitePreBooster, .boosterType = BoosterType::BonusClock},
        marked,
        {.amount = 1, .rewardType = Booster, .boosterType = BoosterType::TimeFreeze},
        Coins(500),
        {.amount = 60, .rewardType = InfinitePreBooster, .boosterType = BoosterType::BonusClock}};
    RewardVisualHelpers::MergeEqualItems(items);
    ASSERT_EQ(items.size(), 4);
    EXPECT_EQ(items[0].amountText, "12 500");
    EXPECT_EQ(items[1].amountText, RewardVisualHelpers::GetText(InfiniteLife, 90));
    EXPECT_EQ(items[2].amount, 7);
    EXPECT_EQ(items[3].amountText, "") << "it was alone and keeps its text";
}

TEST(RewardItems, StandInTheOrderOfTheirKinds) {
    std::vector<RewardItemVisualData> items = {{.rewardType = PreBooster},
                                               {.rewardType = Booster},
                                               {.rewardType = Currency, .currencyType = CurrencyType::Life},
                                               {.rewardType = InfiniteLife},
                                               Coins(1)};
    RewardVisualHelpers::SortByDefaultOrder(items);
    std::vector<PurchaseRewardType> kinds;
    for (const RewardItemVisualData& item : items) kinds.push_back(item.rewardType);
    EXPECT_EQ(kinds, (std::vector{Currency, Currency, InfiniteLife, Booster, PreBooster}));
    EXPECT_EQ(items[0].currencyType, CurrencyType::Coins);
}

TEST(RewardFlight, SpreadsItsPicturesInCentredRows) {
    RewardAnimationsConfig config;
    struct Case {
        int index, count;
        Engine::Vec2 place;
    };
    const Case cases[] = {{0, 1, {0, 0}},     {0, 5, {-100, 0}}, {1, 5, {0, 0}},       {2, 5, {100, 0}},
                          {3, 5, {-50, -75}}, {4, 5, {50, -75}}, {8, 10, {100, -150}}, {9, 10, {0, 0}}};
    for (const Case& test : cases)
        EXPECT_EQ(config.PlaceOf(test.index, test.count), test.place) << test.index << " of " << test.count;
    config.ReplaceData(R"({"elementsInRowMaxCount": 0, "rowMaxCount": 0})");
    EXPECT_EQ(config.PlaceOf(4, 5), Engine::Vec2(0, 0));
}

}  // namespace
}  // namespace Features::Economy
