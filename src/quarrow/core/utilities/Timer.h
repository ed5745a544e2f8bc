// Counts down while its owner tells it how much time has passed.
//
//     Timer refresh(1);
//     if (refresh.IsOffAfterUpdate(seconds)) refresh.Reset();  // each frame
#pragma once

#include <cstdint>
#include <string>

namespace Infrastructure {

enum class TimerUnit : int32_t { Sec = 1, Ms = 2 };

class Timer {
public:
    // Full at first; `maxTime` is in the unit, what passes always in seconds.
    explicit Timer(float maxTime = 0, TimerUnit unit = TimerUnit::Sec)
        : maxTime_(maxTime), timeCounter_(maxTime), unit_(unit) {}

    void Reset() { timeCounter_ = maxTime_; }
    void Reset(float maxTime, TimerUnit unit) { *this = Timer(maxTime, unit); }
    void SetCurTime(float time) { timeCounter_ = time > maxTime_ ? maxTime_ : time > 0 ? time : 0; }
    void SetOff() { timeCounter_ = 0; }

    void Update(float seconds) {
        float passed = seconds * UnitFactor();
        timeCounter_ = passed < timeCounter_ ? timeCounter_ - passed : 0;
    }
    bool IsOffAfterUpdate(float seconds) {
        Update(seconds);
        return IsOff();
    }
    bool IsOff() const { return timeCounter_ == 0; }

    float TimeRest() const { return timeCounter_; }
    float TimeMax() const { return maxTime_; }
    float TimeMaxSec() const { return maxTime_ / UnitFactor(); }
    float TimeRestPart() const { return timeCounter_ / maxTime_; }
    float TimeRestPercent() const { return TimeRestPart() * 100; }
    // For logs: "Time rest: 1m30s".
    std::string ToString() const;

private:
    float UnitFactor() const { return unit_ == TimerUnit::Ms ? 1000.0f : 1.0f; }

    float maxTime_;
    float timeCounter_;
    TimerUnit unit_;
};

}  // namespace Infrastructure
