// What shakes the phone in the player's hand. Where there is nothing to shake, what was asked for is kept
// instead.
#pragma once

#include <deque>
#include <memory>

#include "engine/base/Handle.h"

namespace Engine {

class HapticMotor : public Referable {
public:
    virtual ~HapticMotor() = default;
    // In place of what was still running. Strength and frequency from 0 to 1: a low frequency is dull, where
    // the device can tell them apart.
    virtual void Vibrate(float strength, float frequency, float seconds) = 0;
};

class RecordingMotor final : public HapticMotor {
public:
    struct Vibration {
        float strength;
        float frequency;
        float seconds;
    };
    void Vibrate(float strength, float frequency, float seconds) override {
        if (vibrations_.size() == Longest) vibrations_.pop_front();
        vibrations_.push_back({strength, frequency, seconds});
    }
    // The latest ones, oldest first.
    const std::deque<Vibration>& Vibrations() const { return vibrations_; }

private:
    static constexpr size_t Longest = 100;
    std::deque<Vibration> vibrations_;
};

// The device's own motor, or one that records.
std::unique_ptr<HapticMotor> OpenHapticMotor();

}  // namespace Engine
