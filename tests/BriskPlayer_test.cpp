// `quarrow_robot brisk` plays as many as one likes.
#include "BriskPlayer.h"

#include <gtest/gtest.h>

namespace {

TEST(BriskPlayer, NeverGetsStuckAndPaysEverythingOnce) {
    for (uint64_t seed = 1; seed <= 3; ++seed) {
        try {
            BriskPlayer(seed).Play(12);
        } catch (const Finding& finding) {
            ADD_FAILURE() << "seed " << seed << ": " << finding.what();
        }
    }
}

}  // namespace
