// Leads to the reward track in the menu, on the level that opens it.
#pragma once

#include "quarrow/journey/tutorials/TutorialBase.h"

namespace Features::RewardTrack {
class RewardTrackStateController;
}

namespace Features::Tutorials {

class RewardTrackUnlockTutorial final : public TutorialBase {
public:
    RewardTrackUnlockTutorial(const TutorialGame& game,
                              const RewardTrack::RewardTrackStateController& rewardTrack)
        : TutorialBase(game), rewardTrack_(rewardTrack) {}
    bool CanBeStarted() const override;
    bool IsOfOneLevel() const override { return true; }

private:
    Engine::Task<> PlayAsync() override;

    const RewardTrack::RewardTrackStateController& rewardTrack_;
};

}  // namespace Features::Tutorials
