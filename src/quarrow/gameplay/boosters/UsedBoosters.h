// Which boosters have helped in this level, for the reports about it. The code that applies one counts it
// here; a level that goes on after the game was closed keeps its count.
#pragma once

#include <map>
#include <vector>

#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/words/BoosterType.h"

namespace Features::Boosters {

class UsedBoosters final : public Level::ILevelSessionSavable {
public:
    // Those that act when the level begins, endless ones too.
    void AddSelectedPreBoosters(const std::vector<BoosterType>& boosters);
    // Once for each use.
    void AddInGameBooster(BoosterType booster) { ++inGameBoosters_[booster]; }
    void AddWinStreakBooster(BoosterType booster) { ++winStreakBoosters_[booster]; }

    const std::vector<BoosterType>& PreBoosters() const { return preBoosters_; }
    const std::map<BoosterType, int>& InGameBoosters() const { return inGameBoosters_; }
    const std::map<BoosterType, int>& WinStreakBoosters() const { return winStreakBoosters_; }

    void RestoreSessionState(const Level::LevelSessionData& sessionData) override;
    void SaveSessionState(Level::LevelSessionData& sessionData) override;

private:
    std::vector<BoosterType> preBoosters_;
    std::map<BoosterType, int> inGameBoosters_, winStreakBoosters_;
};

}  // namespace Features::Boosters
