#include "quarrow/core/senses/Senses.h"

#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"

namespace Infrastructure {

void PlaySound(SfxType sound, bool isRandom) {
    if (AudioService::Exists()) AudioService::I()->PlaySfx(sound, isRandom);
}

void PlaySoundSparsely(SfxType sound, bool isRandom, float gap) {
    if (AudioService::Exists()) AudioService::I()->PlaySfxSparsely(sound, isRandom, gap);
}

SoundLoop::SoundLoop(SfxType sound) : sound_(sound) {
    if (AudioService::Exists()) AudioService::I()->PlaySfxLoop(sound_, false);
}
SoundLoop::~SoundLoop() {
    if (AudioService::Exists()) AudioService::I()->StopSfxLoop(sound_);
}

void Vibrate(HapticType haptic) {
    if (HapticService::Exists()) HapticService::I().Haptic(haptic);
}

void Feel(SfxType sound, HapticType haptic) {
    PlaySound(sound);
    Vibrate(haptic);
}

}  // namespace Infrastructure
