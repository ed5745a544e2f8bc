// Tells the publisher how each level began and how it ended, with its time and the boosters that helped.
// Whoever applies a booster in a level reports it here; a level that goes on after the game was closed keeps
// its count.
#pragma once

#include <map>
#include <vector>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/words/BoosterType.h"

namespace Infrastructure {
class AnalyticSender;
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
                                public Infrastructure::ISystemDeinitializable,
                                public ILevelSessionSavable {
public:
    GameBaseAnalytics(Infrastructure::AnalyticSender& analytics, const LevelService& levelService,
                      const LevelTimeManager& levelTimeManager,
                      const LavaQuest::LavaQuestStateController& lavaQuest,
                      const SuperSpeed::SuperSpeedController& superSpeedController,
                      Events::LevelStartedEvent& levelStartedEvent,
                      Events::LevelFinishEvent& levelFinishEvent);

    // Those that act when the level begins, endless ones too.
    void AddSelectedPreBoosters(const std::vector<Boosters::BoosterType>& boosters);
    // Once for each use.
    void AddUsedInGameBooster(Boosters::BoosterType booster) { ++inGameBoosters_[booster]; }
    void AddUsedWinStreakBooster(Boosters::BoosterType booster) { ++winStreakBoosters_[booster]; }

    void Initialize() override;
    void Deinitialize() override { subscriptions_.Clear(); }
    void RestoreSessionState(const LevelSessionData& sessionData) override;
    void SaveSessionState(LevelSessionData& sessionData) override;

private:
    std::string StartExtra() const;
    std::string FinishExtra() const;

    Infrastructure::AnalyticSender& analytics_;
    const LevelService& levelService_;
    const LevelTimeManager& levelTimeManager_;
    const LavaQuest::LavaQuestStateController& lavaQuest_;
    const SuperSpeed::SuperSpeedController& superSpeedController_;
    Events::LevelStartedEvent& levelStartedEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;

    std::vector<Boosters::BoosterType> preBoosters_;
    std::map<Boosters::BoosterType, int> inGameBoosters_, winStreakBoosters_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
