// Tells the publisher how each level began and how it ended, with its time and the boosters that helped.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class AnalyticSender;
}
namespace Features::Boosters {
class UsedBoosters;
}
namespace Features::Events {
class LevelFinishEvent;
class LevelStartedEvent;
}  // namespace Features::Events
namespace Features::LavaQuest {
class LavaQuestStateController;
}
namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Level {

class LevelService;
class LevelTimeManager;

class GameBaseAnalytics final : public Infrastructure::ISystemInitializable,
                                public Infrastructure::ISystemDeinitializable {
public:
    GameBaseAnalytics(Infrastructure::AnalyticSender& analytics, const LevelService& levelService,
                      const LevelTimeManager& levelTimeManager, const Boosters::UsedBoosters& usedBoosters,
                      const LavaQuest::LavaQuestStateController* lavaQuest,
                      const SuperSpeed::SuperSpeedController& superSpeedController,
                      Events::LevelStartedEvent& levelStartedEvent,
                      Events::LevelFinishEvent& levelFinishEvent);

    void Initialize() override;
    void Deinitialize() override { subscriptions_.Clear(); }

private:
    std::string StartExtra() const;
    std::string FinishExtra() const;

    Infrastructure::AnalyticSender& analytics_;
    const LevelService& levelService_;
    const LevelTimeManager& levelTimeManager_;
    const Boosters::UsedBoosters& usedBoosters_;
    const LavaQuest::LavaQuestStateController* lavaQuest_;
    const SuperSpeed::SuperSpeedController& superSpeedController_;
    Events::LevelStartedEvent& levelStartedEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;

    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
