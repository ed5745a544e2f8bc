// The base of every tutorial. One that is added writes when it may start and what happens:
//
//     class ShopTutorial final : public TutorialBase {
//     public:
//         explicit ShopTutorial(const LevelService& levelService);          // any services of the root scope
//         bool CanBeStarted() const override { return levelService_.CurrentLevelNumber() == 5; }
//
//     private:
//         Engine::Task<> PlayAsync() override;
//     };
//
// and gets its line in TutorialService.cpp. The same object may play again after it was stopped.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"

namespace Features::Tutorials {

class TutorialBase {
public:
    TutorialBase() = default;
    TutorialBase(const TutorialBase&) = delete;
    virtual ~TutorialBase() = default;

    // The player has done what it asks for.
    Engine::Event<> OnComplete;

    virtual bool CanBeStarted() const = 0;

    void Start();
    // Ends it where it stands; it does not complete.
    void Stop() { steps_.Clear(); }

protected:
    // All steps, up to the player's success. What they show belongs to their local variables: it then goes
    // with them, also when the tutorial is stopped.
    virtual Engine::Task<> PlayAsync() = 0;

private:
    Engine::Task<> PlayToTheEndAsync();

    Engine::TaskScope steps_;
};

}  // namespace Features::Tutorials
