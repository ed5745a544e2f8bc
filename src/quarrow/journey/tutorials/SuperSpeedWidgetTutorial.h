// Shows where the way to super speed begins, in the popup before the first level that counts.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Features::SuperSpeed {
class SuperSpeedController;
}

namespace Features::Tutorials {

class SuperSpeedWidgetTutorial final : public TutorialBase {
public:
    SuperSpeedWidgetTutorial(const TutorialGame& game, const SuperSpeed::SuperSpeedController& superSpeed)
        : TutorialBase(game), superSpeed_(superSpeed) {}
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const SuperSpeed::SuperSpeedController& superSpeed_;
};

}  // namespace Features::Tutorials
