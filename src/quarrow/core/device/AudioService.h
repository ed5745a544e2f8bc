// Plays the game's music and sound effects by name. A silent stand-in until the sounds are there.
#pragma once

#include "quarrow/core/lifecycle/Singletons.h"
#include "quarrow/words/SfxType.h"

namespace Infrastructure {

class AudioService final : public SingletonComponent<AudioService> {
public:
    void PlayMusic(SfxType, bool /*isRandom*/) {}
    void StopMusic() {}
    void PauseMusic() {}
    void UnpauseMusic() {}
    void PlaySfx(SfxType, bool /*isRandom*/) {}
};

}  // namespace Infrastructure
