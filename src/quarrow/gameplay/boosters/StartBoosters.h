// What boosters do that act once: those that are chosen before a level, and the gifts of a win streak that
// the hole eats.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/words/BoosterType.h"

namespace Infrastructure {
class ConfigProvider;
class MainUIProvider;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class PoolService;
}
namespace Features::Events {
class ExperienceAddRequest;
}
namespace Features::Level {
class LevelTimeManager;
struct EffectsData;
}  // namespace Features::Level

namespace Features::Boosters {

class StartBoosters {
public:
    StartBoosters(const Infrastructure::ConfigProvider& configProvider,
                  const Infrastructure::MainUIProvider& mainUIProvider,
                  const Infrastructure::Pool::PoolService& poolService,
                  Level::LevelTimeManager& levelTimeManager,
                  Events::ExperienceAddRequest& experienceAddRequest);

    // Ends with its show. `boostedValue` is the row's: seconds or experience.
    Engine::Task<> ApplyAsync(BoosterType type, float boostedValue, Engine::CancellationToken token);

private:
    // A clock flies to the level's own.
    Engine::Task<> AddTimeAsync(int seconds, Engine::CancellationToken token);

    const Level::EffectsData& fx_;
    const Infrastructure::MainUIProvider& mainUIProvider_;
    const Infrastructure::Pool::PoolService& poolService_;
    Level::LevelTimeManager& levelTimeManager_;
    Events::ExperienceAddRequest& experienceAddRequest_;
};

}  // namespace Features::Boosters
