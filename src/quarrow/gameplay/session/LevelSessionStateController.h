// Keeps the snapshot of the level in play, so that a game that was ended goes on where it was. With each save
// every service of the level writes its part (ILevelSessionSavable); when the level scene starts again they
// get it back before they start themselves.
//
//     None -> InProcess, with the first touch -> Win or Loose, which leave no snapshot
//             InProcess <-> PendingResurrect, while a second chance is offered
#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "engine/container/Scope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class AssetCatalogue;
}
namespace Features::Events {
class LevelFinishEvent;
class LevelStartedEvent;
class SecondChanceEvent;
}  // namespace Features::Events

namespace Features::Level {

class ILevelSessionSavable;
class LevelService;
class LevelSessionStateService;
struct LevelSessionData;
struct LevelSessionState;
enum class SessionStateType : int32_t;

class LevelSessionStateController final : public Infrastructure::ISystemInitializable,
                                          public Infrastructure::ISystemDeinitializable,
                                          public Infrastructure::ISavable {
public:
    LevelSessionStateController(const Infrastructure::AssetCatalogue& assets,
                                const Engine::Collection<ILevelSessionSavable>& sessionSavables,
                                const LevelSessionStateService& stateService, LevelService& levelService,
                                Events::LevelStartedEvent& levelStartedEvent,
                                Events::LevelFinishEvent& levelFinishEvent,
                                Events::SecondChanceEvent& secondChanceEvent);
    ~LevelSessionStateController() override;

    void Initialize() override;
    void Deinitialize() override { subscriptions_.Clear(); }
    void Load(Infrastructure::Progress& progress) override { progress_ = &progress; }
    void Save(Infrastructure::Progress& progress) override;

private:
    LevelSessionState& State() const;
    void Restore();
    void OnLevelStarted();
    void OnLevelFinished();
    // Nothing is left to go on with.
    void Finish(SessionStateType state);

    const Infrastructure::AssetCatalogue& assets_;
    const Engine::Collection<ILevelSessionSavable>& sessionSavables_;
    const LevelSessionStateService& stateService_;
    LevelService& levelService_;
    Events::LevelStartedEvent& levelStartedEvent_;
    Events::LevelFinishEvent& levelFinishEvent_;
    Events::SecondChanceEvent& secondChanceEvent_;

    Infrastructure::Progress* progress_ = nullptr;
    std::unique_ptr<LevelSessionData> sessionData_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Level
