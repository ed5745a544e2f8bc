// Explains the win streak in the popup before a level, on the level that opens it.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Features::WinStreak {
class WinStreakStateController;
}

namespace Features::Tutorials {

class WinStreakUnlockTutorial final : public TutorialBase {
public:
    WinStreakUnlockTutorial(const TutorialGame& game, const WinStreak::WinStreakStateController& winStreak)
        : TutorialBase(game), winStreak_(winStreak) {}
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const WinStreak::WinStreakStateController& winStreak_;
};

}  // namespace Features::Tutorials
