// How the level in play ends. All that could end it is reported here, and what comes first decides:
//
//     Waiting -> Playing             the first touch
//     Playing -> Eaten -> Won        the last thing on the list is eaten; its icon has landed
//     Playing -> Dying -> Offered    a bomb is eaten, or the time is up; a second chance stands open
//                Offered -> Playing  it was taken
//     Playing, Dying, Offered -> Lost
//
// A step that doesn't fit any more is refused: it returns false, and the caller then neither pays nor shows
// anything. Outside of Waiting and Playing the clock stands still, and stick and HUD take no taps.
//
// What a won and a lost level bring stands in order in LevelOutcome.cpp.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "engine/ui/TapLock.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class Scope;
}

namespace Features::Level {

enum class LevelStage : uint8_t { Waiting, Playing, Eaten, Won, Dying, Offered, Lost };

class LevelOutcome final : public Infrastructure::ISystemInitializable,
                           public Infrastructure::ISystemDeinitializable {
public:
    explicit LevelOutcome(Engine::Scope& services) : services_(services) {}

    // All is booked and saved; what follows is for the player to see.
    Engine::Event<> OnWon, OnLost;

    LevelStage Stage() const { return stage_; }
    // The hole can be steered, as far as the level is concerned.
    bool IsOpen() const { return stage_ == LevelStage::Waiting || stage_ == LevelStage::Playing; }

    bool Die();
    bool OfferSecondChance();
    // The seconds are for the clock.
    bool Revive(int addedSeconds);
    // The player declines the second chance, or leaves (LevelExit).
    bool Lose(LoseReason reason);
    // To the next scene, from any state of the level.
    void GoOn();

    void Initialize() override;
    void Deinitialize() override;

private:
    template <class T>
    T& Get() const;

    void SetStage(LevelStage stage);
    void Eat();
    void Win();
    void BookWin() const;
    void BookLoss(LoseReason reason) const;
    Engine::Task<> ShowLavaQuestAsync();
    Engine::Task<> ShowLossAsync();
    // When nothing shows how the level ended, the next scene comes by itself.
    Engine::Task<> TellAsync(const Engine::Event<>& end);
    Engine::Task<> GoOnAsync();

    Engine::Scope& services_;
    LevelStage stage_ = LevelStage::Waiting;
    bool isLeaving_ = false;
    std::optional<Engine::TapLock> hudLock_;  // stops a button that was just tapped, too
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
