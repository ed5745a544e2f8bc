// The reward for won levels, in a row or not: after enough of them the hole moves at its super speed, in every level,
// until one is lost.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
}
namespace Features::LevelConfiguration {
class ILevelSource;
}

namespace Features::SuperSpeed {

class SuperSpeedConfig;
struct SuperSpeedState;

class SuperSpeedController final : public Infrastructure::ISavable {
public:
    SuperSpeedController(const Infrastructure::ConfigProvider& configProvider,
                         const LevelConfiguration::ILevelSource& levelSource);
    ~SuperSpeedController() override;

    bool IsFeatureEnabled() const;
    bool IsAnnounced() const;
    bool IsUnlocked() const;
    int WinCount() const;
    int MaxWinCount() const;
    int UnlockLevel() const;
    bool IsSuperSpeedActive() const;

    // Whether it was earned and the player has not been told yet.
    bool HasNews() const;
    void SetNewsShown();

    // The current level was won, lost or left. Losses cost only a speed that was earned.
    void HandleLevelFinish(bool isWin);

    // For trying it out; the level does not matter then.
    void CheatMax() { isCheated_ = true; }
    void CheatReset();

    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    const SuperSpeedConfig& config_;
    const LevelConfiguration::ILevelSource& levelSource_;
    std::unique_ptr<SuperSpeedState> ownState_;  // until there is a record
    SuperSpeedState* state_;
    bool isCheated_ = false;
};

}  // namespace Features::SuperSpeed
