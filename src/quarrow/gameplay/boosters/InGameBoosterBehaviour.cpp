#include "quarrow/gameplay/boosters/InGameBoosterBehaviour.h"

#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/boosters/BoosterModel.h"
#include "quarrow/gameplay/boosters/BoostersPanelHud.h"

namespace Features::Boosters {

void InGameBoosterBehaviour::Apply() {
    model_.Decrease();
    Infrastructure::PlaySound(Infrastructure::SfxType::BoosterButton);
    Begin(model_.Data().durationSec, false);
}

void InGameBoosterBehaviour::ApplyRestore(float seconds) {
    Begin(seconds, true);
}

void InGameBoosterBehaviour::Begin(float seconds, bool isRestored) {
    currentTime_ = seconds;
    view_.SetRunning(true);
    ActionsOnApply(isRestored);
}

void InGameBoosterBehaviour::Tick(float dt) {
    currentTime_ -= dt;
    view_.SetProgress(currentTime_ / model_.Data().durationSec);
    ActionsOnTick(dt);
}

void InGameBoosterBehaviour::Unapply() {
    view_.SetRunning(false);
    ActionsOnUnapply();
}

}  // namespace Features::Boosters
