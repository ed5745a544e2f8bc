// The times of a running game, moved once a frame: by the window's loop with measured time, or by a test or
// the driving mode by hand.
//
//   scaled time    what the game world lives by; stands still at time scale 0 and moves at most 0.1 s a frame
//   unscaled time  what menus live by; carries a whole absence
#pragma once

#include <algorithm>
#include <cstdint>

namespace Engine {

class FrameClock {
public:
    static constexpr float LongestScaledFrame = 0.1f;
    static constexpr float FixedStep = 0.02f;

    void BeginFrame(float seconds) {
        ++frame_;
        unscaledDelta_ = seconds;
        unscaledTime_ += seconds;
        delta_ = std::min(seconds, LongestScaledFrame) * timeScale_;
        time_ += delta_;
    }
    // Call until it answers false; each true is one physics step, during which Delta and Time are the step's
    // own.
    bool BeginFixedStep() {
        if (time_ - fixedTime_ < FixedStep - 1e-6) {
            inFixedStep_ = false;
            return false;
        }
        fixedTime_ += FixedStep;
        return inFixedStep_ = true;
    }

    float Delta() const { return inFixedStep_ ? FixedStep : delta_; }
    double Time() const { return inFixedStep_ ? fixedTime_ : time_; }
    float UnscaledDelta() const { return unscaledDelta_; }
    double UnscaledTime() const { return unscaledTime_; }
    int64_t Frame() const { return frame_; }
    // How far the frame stands between the last physics step and the next one, 0 to 1.
    float StepFraction() const {
        return std::clamp(static_cast<float>((time_ - fixedTime_) / FixedStep), 0.0f, 1.0f);
    }

    float TimeScale() const { return timeScale_; }
    void SetTimeScale(float scale) { timeScale_ = std::max(scale, 0.0f); }

private:
    float timeScale_ = 1;
    float delta_ = 0;
    float unscaledDelta_ = 0;
    double time_ = 0;
    double unscaledTime_ = 0;
    double fixedTime_ = 0;
    int64_t frame_ = 0;
    bool inFixedStep_ = false;
};

}  // namespace Engine
