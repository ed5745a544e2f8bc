#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"

#include <gtest/gtest.h>

namespace Features::RewardTrack {
namespace {

TEST(RewardTrackProgressCalculator, SplitsAGainIntoTheStepsThatItTouches) {
    const RewardTrackProgressCalculator track({10, 20, 30});
    struct Case {
        int from, gain;
        std::vector<RewardTrackStepData> steps;
        int overflow = 0;
    };
    const Case cases[] = {
        {5, 30, {{0, 5, 10, 10, false}, {1, 0, 20, 20, false}, {2, 0, 5, 30, true}}},
        {25, 5, {{1, 15, 20, 20, false}}},  // right to its end
        {10, 1, {{1, 0, 1, 20, false}}},    // right from the end of the one before
        {50, 25, {{2, 20, 30, 30, true}}, 15},
        {60, 5, {}, 5},
        {70, 5, {}, 15},
        {7, 0, {}},
    };
    std::vector<RewardTrackStepData> steps;
    for (const Case& test : cases) {
        SCOPED_TRACE(testing::Message() << test.gain << " from " << test.from);
        track.CalculateCollectedProgress(steps, test.from, test.gain);
        EXPECT_EQ(steps, test.steps);
        EXPECT_EQ(track.GetClampedOverflow(test.from, test.gain), test.overflow);
    }

    // Steps that take nothing are never skipped: each is reported by the gain that reaches it.
    const RewardTrackProgressCalculator gifts({0, 10, 0, 30, 0});
    const std::pair<std::pair<int, int>, std::vector<int>> gains[] = {
        {{0, 5}, {0, 1}}, {{5, 5}, {1, 2}}, {{5, 10}, {1, 2, 3}}, {{10, 30}, {3, 4}}, {{40, 5}, {}}};
    for (const auto& [gain, reported] : gains) {
        SCOPED_TRACE(testing::Message() << gain.second << " from " << gain.first);
        gifts.CalculateCollectedProgress(steps, gain.first, gain.second);
        std::vector<int> idxs;
        for (const RewardTrackStepData& step : steps) idxs.push_back(step.configIdx);
        EXPECT_EQ(idxs, reported);
    }
    EXPECT_FALSE(track.TryGetCurrentStep(60));
    EXPECT_FALSE(RewardTrackProgressCalculator().TryGetCurrentStep(0));
}

}  // namespace
}  // namespace Features::RewardTrack
