// Decides which tutorial runs. Those that belong to a trigger and have not been completed run one after
// another, as long as one can start; then it takes the trigger again. One that comes while a tutorial is shown is
// forgotten. Every change of scene stops the tutorial that runs.
//
// All tutorials of the game stand in TutorialService.cpp, in the order in which they have their turn.
#pragma once

#include <memory>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/TutorialTrigger.h"

namespace Infrastructure {
class Instantiator;
class SceneLoadController;
}  // namespace Infrastructure

namespace Features::Tutorials {

class TutorialBase;
class TutorialGame;
struct TutorialState;
enum class TutorialGroup : int32_t;

class TutorialService final : public Infrastructure::ISystemInitializable,
                              public Infrastructure::ISystemDeinitializable,
                              public Infrastructure::ISavable,
                              public Infrastructure::IStateReporter {
public:
    TutorialService(Infrastructure::Instantiator& instantiator,
                    Infrastructure::SceneLoadController& sceneLoadController, const TutorialGame& game,
                    TutorialTriggerEvent& tutorialTriggerEvent);
    ~TutorialService() override;

    // Whether the menu takes no taps on Play until its tutorials begin: the level is listed for that, or one of
    // them would never come again.
    bool NeedLockLevelStart(int levelNumber) const;

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    // Completions are written into the record at once.
    void Save(Infrastructure::Progress&) override {}
    void ReportState(Engine::JsonWriter& json) const override;

private:
    struct Registered {
        std::string id;  // as the save record knows it
        TutorialTrigger trigger;
        std::unique_ptr<TutorialBase> tutorial;
    };

    void RegisterTutorials();
    template <class T, class... Args>
    void Register(TutorialGroup group, TutorialTrigger trigger, std::string id, const Args&... args);
    void HandleTutorialTrigger(TutorialTrigger trigger);
    bool IsDue(const Registered& item, TutorialTrigger trigger) const;
    const Registered* FindNext(TutorialTrigger trigger) const;
    void TryStartNextTutorial(TutorialTrigger trigger);
    void StartTutorial(const Registered& next);
    bool IsCompleted(const std::string& id) const;
    void MarkCompleted(const std::string& id);
    void StopTutorials();

    Infrastructure::Instantiator& instantiator_;
    Infrastructure::SceneLoadController& sceneLoadController_;
    const TutorialGame& game_;
    TutorialTriggerEvent& tutorialTriggerEvent_;
    TutorialState* state_ = nullptr;

    std::vector<Registered> tutorials_;
    const Registered* running_ = nullptr;
    Engine::Subscription completion_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::Tutorials
