// The boosters inside a level. Those that were chosen before it act when it appears and are used up with the
// first touch; the others stand on the panel below and run for a while after a tap. Their time passes only while the
// hole can move: not while the level still begins, nor while a bomb explodes. Boosters that run when a level is
// interrupted go on when it does.
#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/gameplay/session/LevelSessionSavable.h"
#include "quarrow/words/BoosterType.h"

namespace Engine {
class FrameClock;
}
namespace Infrastructure {
class ConfigProvider;
class InputService;
class Instantiator;
class MainUIProvider;
}  // namespace Infrastructure
namespace Features::LevelConfiguration {
class ILevelSource;
}
namespace Features::Events {
class LevelFinishEvent;
}

namespace Features::Boosters {

class BoosterConfig;
class BoosterModel;
class BoostersManager;
class BoostersPanelHud;
class InGameBoosterBehaviour;
class StartBoosters;
class UsedBoosters;

class InGameBoosterController final : public Infrastructure::ISystemInitializable,
                                      public Infrastructure::ISystemDeinitializable,
                                      public Infrastructure::ISystemTickable,
                                      public Infrastructure::IStateReporter,
                                      public Level::ILevelSessionSavable {
public:
    InGameBoosterController(const Infrastructure::ConfigProvider& configProvider,
                            const LevelConfiguration::ILevelSource& levelSource,
                            const Infrastructure::MainUIProvider& mainUIProvider,
                            Infrastructure::InputService& inputService,
                            Infrastructure::Instantiator& instantiator, BoostersManager& boostersManager,
                            StartBoosters& startBoosters, UsedBoosters& usedBoosters,
                            Events::LevelFinishEvent& levelFinishEvent, const Engine::FrameClock& clock);
    ~InGameBoosterController() override;

    bool HasActiveBoosters() const { return !activeBoosters_.empty(); }
    // The player has used one; it acts already.
    Engine::Event<> OnUsed;

    // The boosters that were chosen before the level act, all at once. Ends with their show.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);
    // And are used up.
    void DecreaseSelectedPreBoosters();

    void Initialize() override;
    void Deinitialize() override;
    void Tick() override;
    void RestoreSessionState(const Level::LevelSessionData& sessionData) override;
    void SaveSessionState(Level::LevelSessionData& sessionData) override;
    void ReportState(Engine::JsonWriter& json) const override;

private:
    void SelectPreBoosters();
    void AddBooster(BoosterModel& model);
    void OnSlotClick(InGameBoosterBehaviour& booster);
    void Use(InGameBoosterBehaviour& booster);
    void ResumeBoosters();
    void Refresh(InGameBoosterBehaviour& booster);
    void StopActiveBoosters();

    const Infrastructure::ConfigProvider& configProvider_;
    const BoosterConfig& config_;
    const LevelConfiguration::ILevelSource& levelSource_;
    BoostersPanelHud& panel_;
    Infrastructure::InputService& inputService_;
    Infrastructure::Instantiator& instantiator_;
    BoostersManager& boostersManager_;
    StartBoosters& startBoosters_;
    UsedBoosters& usedBoosters_;
    Events::LevelFinishEvent& levelFinishEvent_;
    const Engine::FrameClock& clock_;

    std::map<BoosterType, std::unique_ptr<InGameBoosterBehaviour>> inGameRegistry_;
    std::vector<InGameBoosterBehaviour*> activeBoosters_;
    std::vector<BoosterModel*> selectedPreBoosters_;
    std::vector<InGameBoosterBehaviour*> waitingBoosters_;  // tapped before the hole could move
    // Of a level that is resumed: what ran, and for how many seconds more.
    std::optional<std::map<BoosterType, int>> prevSessionActiveBoosters_;
    Engine::Subscriptions subscriptions_, slotClicks_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Boosters
