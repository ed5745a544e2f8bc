// Plays the game's music and sound effects by name: `PlaySound(SfxType::ClickUI)`.
// One theme at a time. Effects share a few sources; one that finds no free source isn't played. What each
// name sounds like stands in the sounds table.
#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Random.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/lifecycle/Singletons.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/words/SfxType.h"

namespace Engine {
class AudioDevice;
class AudioSource;
}  // namespace Engine

namespace Infrastructure {

class ConfigProvider;
struct AudioSound;
class SoundsConfig;

class AudioService final : public SingletonComponent<AudioService>,
                           public ISystemInitializable,
                           public ISystemDeinitializable,
                           public IStateReporter {
public:
    AudioService();
    ~AudioService() override;
    void Construct(const ConfigProvider& configs, Engine::AudioDevice& device, const Engine::Random& random);

    // `isRandom` picks any of the sound's clips; otherwise it is the first one.
    void PlayMusic(SfxType music, bool isRandom);
    void StopMusic();
    void PauseMusic();
    void UnpauseMusic();
    void PlaySfx(SfxType sfx, bool isRandom);
    // Not again within `gap` seconds.
    void PlaySfxSparsely(SfxType sfx, bool isRandom, float gap);
    // Once, however often it is asked for, until it is stopped.
    void PlaySfxLoop(SfxType sfx, bool isRandom);
    void StopSfxLoop(SfxType sfx);

    // The player's choice. A theme asked for meanwhile starts when music is switched on.
    void SetMusicEnabled(bool value);
    // Loops go on.
    void SetSoundEnabled(bool value);

    static bool IsMusic(SfxType type) { return static_cast<int>(type) < 1000; }

    void Initialize() override;
    void Deinitialize() override;
    void ReportState(Engine::JsonWriter& json) const override;

private:
    using Sources = std::vector<std::unique_ptr<Engine::AudioSource>>;
    // Null while effects are switched off, and for what has no sound or is music.
    const AudioSound* FindEffect(SfxType sfx) const;
    Engine::AudioSource* FindIdle(const Sources& sources) const;
    void Play(Engine::AudioSource& source, const AudioSound& sound, bool isRandom, bool isLooping);

    const SoundsConfig* sounds_ = nullptr;
    Engine::AudioDevice* device_ = nullptr;
    Engine::Random random_;  // a copy of the game's: sounds never change its course

    std::unique_ptr<Engine::AudioSource> musicSource_;
    Sources sfxSources_;
    Sources sfxSourcesLoop_;
    std::map<SfxType, Engine::AudioSource*> activeSfxLoops_;
    std::map<SfxType, double> playedSparsely_;  // when each last rang
    SfxType currentMusicTheme_ = SfxType::None;
    bool isMusicEnabled_ = true;
    bool isSoundEnabled_ = true;
};

}  // namespace Infrastructure
