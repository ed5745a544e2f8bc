#include "quarrow/social/leaderboards/LeaderboardRecordsActualizer.h"

#include <gtest/gtest.h>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Random.h"
#include "quarrow/core/config/ConfigProvider.h"

namespace Features::Social {
namespace {

TEST(LeaderboardRecordsActualizer, PutsThePlayerWhereThePrizeSays) {
    Engine::Random random(3);
    Infrastructure::ConfigProvider configs(Engine::ContentFolder::BesideProgram());
    LeaderboardRecordsActualizer actualizer(configs, random);
    struct Case {
        int before;  // the player's place in a page of 6; -1 for a page without the player
        int64_t score;
        LeaderboardRecordsActualizer::Prizes prizes;
        int least, most;  // and afterwards
    };
    for (const Case& c : std::vector<Case>{{3, 90, {50, 10, 3}, 3, 3},
                                           {3, 90, {50, 10, 0}, 0, 0},
                                           {0, 90, {50, 10, 20}, 20, 20},
                                           {2, 90, {50, 3, -1}, 3, 49},
                                           {4, 90, {50, 3, -1}, 4, 4},
                                           {2, 0, {50, 10, 4}, 4, 4},
                                           {0, 90, {5, 0, -1}, 1, 4},
                                           {-1, 90, {50, 10, 2}, 2, 2}}) {
        std::vector<LeaderboardRecord> records;
        for (int i = 0; i < 6; ++i)
            records.push_back(
                {.displayName = std::to_string(i), .score = c.score, .isPlayer = i == c.before});
        SCOPED_TRACE(testing::Message() << c.before << " -> " << c.least);
        int place = actualizer.Actualize(records, c.prizes);
        EXPECT_TRUE(place >= c.least && place <= c.most) << place;
        EXPECT_EQ(records.at(static_cast<size_t>(place)).displayName, std::to_string(std::max(c.before, 0)));
        EXPECT_EQ(records.at(static_cast<size_t>(place)).score, c.score);
        EXPECT_TRUE(std::ranges::is_sorted(records, std::greater(), &LeaderboardRecord::score));
    }
}

}  // namespace
}  // namespace Features::Social
