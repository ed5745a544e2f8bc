// What the player hears and feels, from anywhere in the game; silent without a device.
#pragma once

#include "quarrow/words/HapticType.h"
#include "quarrow/words/SfxType.h"

namespace Infrastructure {

// The first of the sound's clips, or any of them.
void PlaySound(SfxType sound, bool isRandom = false);
// For what many ask for at once: together they would crackle. `gap` is the shortest time between two, in seconds.
void PlaySoundSparsely(SfxType sound, bool isRandom = false, float gap = 0.05f);
// One that goes on for as long as this object is there:
//
//     const SoundLoop filling(SfxType::MissionSlotFly);
class SoundLoop {
public:
    explicit SoundLoop(SfxType sound);
    SoundLoop(const SoundLoop&) = delete;
    SoundLoop& operator=(const SoundLoop&) = delete;
    ~SoundLoop();

private:
    SfxType sound_;
};
// Dropped, not put off, when it comes too soon after the last one.
void Vibrate(HapticType haptic);
// Both, as small successes have them.
void Feel(SfxType sound, HapticType haptic = HapticType::CExtraLight);

}  // namespace Infrastructure
