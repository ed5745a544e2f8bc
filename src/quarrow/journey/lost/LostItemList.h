// What the player loses by giving up the level in play: the popups before a loss ask. An event that isn't there
// is no loss.
#pragma once

#include "quarrow/journey/lost/LostItems.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::Competition {
class CompetitionManager;
}
namespace Features::RewardTrack {
class RewardTrackCollectController;
}
namespace Features::Economy {
class LifeController;
}
namespace Features::LavaQuest {
class LavaQuestStateController;
}  // namespace Features::LavaQuest
namespace Features::SuperSpeed {
class SuperSpeedController;
}
namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::Level {

class LevelReward;

class LostItemList {
public:
    LostItemList(const Infrastructure::ConfigProvider& configProvider, const LevelReward& reward,
                 const Economy::LifeController& lifeController,
                 const SuperSpeed::SuperSpeedController& superSpeedController,
                 const WinStreak::WinStreakStateController* winStreak,
                 const RewardTrack::RewardTrackCollectController* rewardTrack,
                 const LavaQuest::LavaQuestStateController* lavaQuest,
                 const Competition::CompetitionManager* competition);

    // The most important first.
    std::vector<LostItemData> Get() const;

private:
    const Infrastructure::ConfigProvider& configProvider_;
    const LevelReward& reward_;
    const Economy::LifeController& lifeController_;
    const SuperSpeed::SuperSpeedController& superSpeedController_;
    const WinStreak::WinStreakStateController* winStreak_;
    const RewardTrack::RewardTrackCollectController* rewardTrack_;
    const LavaQuest::LavaQuestStateController* lavaQuest_;
    const Competition::CompetitionManager* competition_;
};

// Empty when there is no list.
inline std::vector<LostItemData> GetLostItems(const LostItemList* list) {
    return list ? list->Get() : std::vector<LostItemData>();
}

}  // namespace Features::Level
