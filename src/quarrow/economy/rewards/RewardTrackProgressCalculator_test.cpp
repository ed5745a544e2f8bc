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
    EXPECT_FALSE(track.TryGetCurrentStep(60));
    EXPECT_FALSE(RewardTrackProgressCalculator().TryGetCurrentStep(0));
}

}  // namespace
}  // namespace Features::RewardTrack
