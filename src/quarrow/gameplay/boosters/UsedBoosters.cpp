#include "quarrow/gameplay/boosters/UsedBoosters.h"

#include "quarrow/gameplay/session/LevelSessionData.h"

namespace Features::Boosters {

void UsedBoosters::RestoreSessionState(const Level::LevelSessionData& sessionData) {
    preBoosters_ = sessionData.preBoosters;
    inGameBoosters_ = sessionData.inGameBoosters;
    winStreakBoosters_ = sessionData.winStreakBoosters;
}
void UsedBoosters::SaveSessionState(Level::LevelSessionData& sessionData) {
    sessionData.preBoosters = preBoosters_;
    sessionData.inGameBoosters = inGameBoosters_;
    sessionData.winStreakBoosters = winStreakBoosters_;
}

void UsedBoosters::AddSelectedPreBoosters(const std::vector<BoosterType>& boosters) {
    preBoosters_.insert(preBoosters_.end(), boosters.begin(), boosters.end());
}

}  // namespace Features::Boosters
