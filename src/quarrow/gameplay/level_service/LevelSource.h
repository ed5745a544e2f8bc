// The level to play now, as the services of the level scene see it.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/economy/PlayerLevel.h"
#include "quarrow/gameplay/level_data/LevelData.h"

namespace Features::LevelConfiguration {

class ILevelSource : public Economy::IPlayerLevel {
public:
    virtual const LevelData& GetCurrentLevelData() const = 0;
    // How often the player has lost this level.
    virtual int CurrentLevelLoseCount() const = 0;
    // Past the levels whose order is set, where each takes a skin by chance.
    virtual bool IsSequenceOff() const = 0;
    virtual std::string FallbackLevelId() const = 0;
    // Takes the fallback level in place of one that can't be built, and the shipped fallback if that was it.
    virtual Engine::Task<> ApplyFallbackLevelAsync(Engine::CancellationToken token) = 0;
};

}  // namespace Features::LevelConfiguration
