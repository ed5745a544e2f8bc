// What a booster does that runs for a while in a level. The controller starts it with a press on its slot,
// ticks it, and ends it when its time is up; then it can be used again.
//
//     Apply -> Tick ... Tick -> Unapply          or Deinitialize, when the level is over meanwhile
#pragma once

#include <memory>

namespace Infrastructure {
class Instantiator;
}

namespace Features::Boosters {

class BoosterModel;
class InGameBoosterSlotView;

class InGameBoosterBehaviour {
public:
    InGameBoosterBehaviour(BoosterModel& model, InGameBoosterSlotView& view) : model_(model), view_(view) {}
    virtual ~InGameBoosterBehaviour() = default;

    // Uses one up.
    void Apply();
    // Goes on with what was left when the level was interrupted.
    void ApplyRestore(float seconds);
    void Tick(float dt);
    void Unapply();
    // What it has done to the hole stays.
    virtual void Deinitialize() {}

    bool IsOff() const { return currentTime_ <= 0; }
    float CurrentTime() const { return currentTime_; }
    BoosterModel& Model() const { return model_; }
    InGameBoosterSlotView& View() const { return view_; }

protected:
    virtual void ActionsOnApply(bool isRestored) = 0;
    virtual void ActionsOnTick(float dt) { (void)dt; }
    virtual void ActionsOnUnapply() = 0;

private:
    void Begin(float seconds, bool isRestored);

    BoosterModel& model_;
    InGameBoosterSlotView& view_;
    float currentTime_ = 0;
};

// The behaviours themselves stand in InGameBoosters.cpp. Throws for a type that is not used in levels.
std::unique_ptr<InGameBoosterBehaviour> CreateInGameBooster(Infrastructure::Instantiator& instantiator,
                                                            BoosterModel& model, InGameBoosterSlotView& view);

}  // namespace Features::Boosters
