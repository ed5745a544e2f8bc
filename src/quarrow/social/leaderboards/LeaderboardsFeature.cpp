#include "quarrow/social/leaderboards/LeaderboardRecordsActualizer.h"
#include "quarrow/social/leaderboards/LeaderboardService.h"
#include "quarrow/social/leaderboards/MailService.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Social;

void AddLeaderboards(FeatureList& game) {
    game.Service<MailService>();
    game.Service<LeaderboardService>();
    game.Service<LeaderboardRecordsActualizer>();
}

}  // namespace Infrastructure
