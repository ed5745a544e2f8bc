// Explains the lava quest when its lake is first seen.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Features::LavaQuest {
class LavaQuestStateController;
}

namespace Features::Tutorials {

class LavaQuestStartTutorial final : public TutorialBase {
public:
    LavaQuestStartTutorial(const TutorialGame& game, const LavaQuest::LavaQuestStateController& lavaQuest)
        : TutorialBase(game), lavaQuest_(lavaQuest) {}
    bool CanBeStarted() const override;

private:
    Engine::Task<> PlayAsync() override;

    const LavaQuest::LavaQuestStateController& lavaQuest_;
};

}  // namespace Features::Tutorials
