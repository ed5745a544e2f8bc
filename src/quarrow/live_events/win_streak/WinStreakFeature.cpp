#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/live_events/win_streak/WinStreakBonusApplier.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Level;
using namespace Features::WinStreak;

void AddWinStreak(FeatureList& game) {
    game.Service<WinStreakStateController>();
    game.Service<WinStreakBonusApplier, ILevelSessionSavable>(During::Level);
}

}  // namespace Infrastructure
