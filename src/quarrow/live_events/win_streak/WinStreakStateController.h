// Counts the levels that are won in a row, up to a highest number; a lost one takes the whole streak. What it
// brings is done elsewhere: WinStreakBonusApplier throws boosters onto the table, and features that reward
// won levels multiply by RewardMultiplier.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::Events {
class LevelFinishEvent;
class LevelStartedEvent;
}  // namespace Features::Events
namespace Features::Level {
class LevelService;
class LevelSessionStateService;
}  // namespace Features::Level

namespace Features::WinStreak {

class WinStreakConfig;
struct WinStreakData;
struct WinStreakState;

class WinStreakStateController final : public Infrastructure::ISystemInitializable,
                                       public Infrastructure::ISystemDeinitializable,
                                       public Infrastructure::ISavable {
public:
    WinStreakStateController(const Infrastructure::ConfigProvider& configProvider,
                             const Level::LevelService& levelService,
                             const Level::LevelSessionStateService& levelSessionStateService,
                             Events::LevelStartedEvent& levelStartedEvent,
                             Events::LevelFinishEvent& levelFinishEvent);

    bool IsFeatureEnabled() const;
    int UnlockLevel() const;
    bool IsUnlocked() const;

    int CurrentLevel() const;
    int MaxLevel() const { return winStreakMaxLevel_; }
    bool IsMaxLevel() const { return IsFeatureEnabled() && CurrentLevel() == MaxLevel(); }
    // Until the last level ended.
    int PreviousLevel() const { return previousLevel_; }
    const WinStreakData& GetWinStreakData(int level) const;

    bool IsMultiplierEnabled() const;
    // 1 below the highest level.
    int RewardMultiplier() const;

    // The current level was won; before its number goes up and before the event tells of it.
    void HandleWin();

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    void SetLevel(int level);
    void OnLevelStarted();
    void OnLevelFinished();
    bool IsGameLevelFailed() const;

    const WinStreakConfig& config_;
    const Level::LevelService& levelService_;
    const Level::LevelSessionStateService& levelSessionStateService_;
    Events::LevelStartedEvent& levelStartedEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;

    WinStreakState* saveState_ = nullptr;
    int winStreakMaxLevel_ = 0;
    int previousLevel_ = 0;
    Engine::Subscriptions subscriptions_;
};

// 1 when there is no win streak in the game.
inline int RewardMultiplier(const WinStreakStateController* streak) {
    return streak ? streak->RewardMultiplier() : 1;
}

}  // namespace Features::WinStreak
