#include "quarrow/core/senses/AudioService.h"

#include "engine/audio/Audio.h"
#include "engine/base/FrameClock.h"
#include "engine/json/JsonWriter.h"
#include "engine/scene/World.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/SoundsConfig.h"

namespace Infrastructure {
namespace {

constexpr size_t SfxSourcesCount = 18;
constexpr size_t SfxSourcesLoopCount = 4;

}  // namespace

AudioService::AudioService() = default;
AudioService::~AudioService() = default;

void AudioService::Construct(const ConfigProvider& configs, Engine::AudioDevice& device,
                             const Engine::Random& random) {
    random_ = random;
    sounds_ = &configs.Get<SoundsConfig>();
    device_ = &device;
    musicSource_ = device.MakeSource();
    for (size_t i = 0; i < SfxSourcesCount; ++i) sfxSources_.push_back(device.MakeSource());
    for (size_t i = 0; i < SfxSourcesLoopCount; ++i) sfxSourcesLoop_.push_back(device.MakeSource());
}

void AudioService::Initialize() {
    activeSfxLoops_.clear();
    for (const auto& [type, sound] : sounds_->Sounds()) {
        if (!IsMusic(type)) device_->Prepare(sound.clip);
    }
}

void AudioService::Deinitialize() {
    for (auto& [type, source] : activeSfxLoops_) source->Stop();
    activeSfxLoops_.clear();
}

void AudioService::PlayMusic(SfxType music, bool isRandom) {
    currentMusicTheme_ = music;
    if (!IsMusic(music) || !isMusicEnabled_) return;
    if (const AudioSound* sound = sounds_->TryGet(music)) Play(*musicSource_, *sound, isRandom, true);
}

void AudioService::StopMusic() {
    if (isMusicEnabled_) musicSource_->Stop();
}
void AudioService::PauseMusic() {
    if (isMusicEnabled_) musicSource_->Pause();
}
void AudioService::UnpauseMusic() {
    if (isMusicEnabled_) musicSource_->Unpause();
}

void AudioService::SetMusicEnabled(bool value) {
    isMusicEnabled_ = value;
    if (value) {
        PlayMusic(currentMusicTheme_, true);
    } else {
        musicSource_->Stop();
    }
}

void AudioService::SetSoundEnabled(bool value) {
    if (!value) {
        for (auto& source : sfxSources_) source->Stop();
    }
    isSoundEnabled_ = value;
}

void AudioService::PlaySfx(SfxType sfx, bool isRandom) {
    const AudioSound* sound = FindEffect(sfx);
    Engine::AudioSource* source = sound ? FindIdle(sfxSources_) : nullptr;
    if (source) Play(*source, *sound, isRandom, false);
}

void AudioService::PlaySfxSparsely(SfxType sfx, bool isRandom, float gap) {
    const double now = GetWorld().Clock().UnscaledTime();
    const auto [last, isFirst] = playedSparsely_.try_emplace(sfx, now);
    if (!isFirst && now - last->second < gap) return;
    last->second = now;
    PlaySfx(sfx, isRandom);
}

void AudioService::PlaySfxLoop(SfxType sfx, bool isRandom) {
    if (activeSfxLoops_.contains(sfx)) return;
    const AudioSound* sound = FindEffect(sfx);
    Engine::AudioSource* source = sound ? FindIdle(sfxSourcesLoop_) : nullptr;
    if (!source) return;
    Play(*source, *sound, isRandom, true);
    activeSfxLoops_[sfx] = source;
}

void AudioService::StopSfxLoop(SfxType sfx) {
    if (auto loop = activeSfxLoops_.extract(sfx)) loop.mapped()->Stop();
}

const AudioSound* AudioService::FindEffect(SfxType sfx) const {
    return isSoundEnabled_ && !IsMusic(sfx) ? sounds_->TryGet(sfx) : nullptr;
}

Engine::AudioSource* AudioService::FindIdle(const Sources& sources) const {
    for (const auto& source : sources) {
        if (!source->IsPlaying()) return source.get();
    }
    return nullptr;
}

void AudioService::Play(Engine::AudioSource& source, const AudioSound& sound, bool isRandom, bool isLooping) {
    source.SetPitch(random_.Range(1 - sound.pinchModifier, 1 + sound.pinchModifier));
    source.SetVolume(sound.volume);
    int index = isRandom ? random_.Range(0, static_cast<int>(sound.clip.size())) : 0;
    source.Play(sound.clip[static_cast<size_t>(index)], isLooping);
}

void AudioService::ReportState(Engine::JsonWriter& json) const {
    if (musicSource_->IsPlaying()) json.Name("music").Value(Engine::EnumName(currentMusicTheme_));
}

}  // namespace Infrastructure
