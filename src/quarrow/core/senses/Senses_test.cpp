// What the player hears and feels, on devices that write down what they are told.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/ContentFolder.h"
#include "engine/audio/Audio.h"
#include "engine/audio/SoundFile.h"
#include "engine/base/FrameClock.h"
#include "engine/base/Log.h"
#include "engine/platform/HapticMotor.h"
#include "engine/scene/World.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"
#include "quarrow/core/senses/HapticsCustomPresetsConfig.h"
#include "quarrow/core/senses/SoundsConfig.h"

namespace Infrastructure {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Everything that plays, until it is stopped.
class RecordingAudio final : public Engine::AudioDevice {
public:
    std::multiset<std::string> playing;

    std::unique_ptr<Engine::AudioSource> MakeSource() override { return std::make_unique<Source>(*this); }
    void Prepare(const std::vector<std::string>&) override {}
    void SetSuspended(bool) override {}

private:
    struct Source final : Engine::AudioSource {
        explicit Source(RecordingAudio& audio) : audio(audio) {}
        void Play(const std::string& name, bool) override {
            Stop();
            audio.playing.insert(clip = name);
        }
        void Stop() override {
            if (!clip.empty()) audio.playing.extract(clip);
            clip.clear();
        }
        void Pause() override {}
        void Unpause() override {}
        bool IsPlaying() const override { return !clip.empty(); }
        void SetPitch(float) override {}
        void SetVolume(float) override {}
        RecordingAudio& audio;
        std::string clip;
    };
};

class AudioServiceTest : public testing::Test {
protected:
    AudioServiceTest() {
        configs.Get<SoundsConfig>().ReplaceData(R"({"sounds": {
            "MainTheme": {"clip": ["menu"]}, "LevelTheme": {"clip": ["level"]}, "Pip": {"clip": ["pip"]},
            "Roller": {"clip": ["roll"]}}})");
        service.Construct(configs, audio, Engine::Random());
        service.Initialize();
    }
    Engine::LogRecorder log;
    RecordingAudio audio;
    ConfigProvider configs{Engine::ContentFolder("")};
    Engine::FrameClock clock;
    Engine::World world{clock};
    AudioService& service = world.AddRoot("Audio").Add<AudioService>();
};

TEST_F(AudioServiceTest, RemembersTheThemeWhileMusicIsOff) {
    service.SetMusicEnabled(true);
    EXPECT_THAT(audio.playing, IsEmpty());
    service.PlayMusic(SfxType::MainTheme, false);
    service.SetMusicEnabled(false);
    EXPECT_THAT(audio.playing, IsEmpty());
    service.PlayMusic(SfxType::LevelTheme, false);
    EXPECT_THAT(audio.playing, IsEmpty());
    service.SetMusicEnabled(true);
    EXPECT_THAT(audio.playing, ElementsAre("level"));
}

TEST_F(AudioServiceTest, SoundSwitchedOffEndsEffectsButNoLoops) {
    for (int i = 0; i < 100; ++i) service.PlaySfx(SfxType::Pip, true);
    EXPECT_LT(audio.playing.size(), 20u);   // the rest found no free source
    service.PlaySfx(SfxType::Lava, false);  // has no clip
    service.PlaySfx(SfxType::MainTheme, false);
    service.PlaySfxLoop(SfxType::Roller, false);
    service.SetSoundEnabled(false);
    service.PlaySfx(SfxType::Pip, false);
    service.PlaySfxLoop(SfxType::Roller, false);
    EXPECT_THAT(audio.playing, ElementsAre("roll"));

    // Asked for twice, it still ends.
    service.SetSoundEnabled(true);
    {
        const SoundLoop again(SfxType::Roller);
    }
    EXPECT_THAT(audio.playing, IsEmpty());
}

TEST_F(AudioServiceTest, WhatManyAskForRingsNowAndThen) {
    for (int frame = 0; frame < 12; ++frame) {
        for (int i = 0; i < 5; ++i) service.PlaySfxSparsely(SfxType::Pip, false, 0.05f);
        clock.BeginFrame(1 / 60.0f);
    }
    EXPECT_GE(audio.playing.size(), 3u);
    EXPECT_LE(audio.playing.size(), 4u);
}

// What ships can be heard, doesn't crackle, and music repeats without a seam.
TEST(ShippedSounds, AreWhole) {
    auto content = Engine::ContentFolder::BesideProgram();
    ConfigProvider configs(content);
    for (SfxType type : Engine::EnumValues<SfxType>()) {
        if (type == SfxType::None) continue;
        const AudioSound* sound = configs.Get<SoundsConfig>().TryGet(type);
        ASSERT_NE(sound, nullptr) << Engine::EnumName(type);
        for (const std::string& clip : sound->clip) {
            Engine::Sound decoded = Engine::DecodeSound(content.ReadBytes("sounds/" + clip + ".ogg"));
            const std::vector<int16_t>& samples = decoded.samples;
            int peak = 0;
            for (int16_t sample : samples) peak = std::max(peak, std::abs(sample));
            EXPECT_GT(peak, 8000) << clip;
            EXPECT_LT(peak, 32767) << clip;
            if (!AudioService::IsMusic(type)) continue;
            ASSERT_EQ(decoded.channels, 2);
            int seam = std::abs(samples.front() - samples[samples.size() - 2]);
            EXPECT_LT(seam, 1500) << clip;
        }
    }
}

TEST(HapticService, PlaysPatternsAndRestsBetween) {
    Engine::LogRecorder log;
    Engine::FrameClock clock;
    Engine::RecordingMotor motor;
    ConfigProvider configs{Engine::ContentFolder("")};
    configs.Get<HapticsCustomPresetsConfig>().ReplaceData(
        R"({"customPresets": [{"hapticType": "CBzBzClip", "clip": [
        {"strength": 0.5, "seconds": 0.05}, {"strength": 0, "seconds": 0.05}, {"strength": 1, "seconds": 0.05}]},
        {"hapticType": "CExtraPower", "amplitude": 0.9, "frequency": 0.2, "duration": 0.1}]})");
    auto& service = HapticService::I();
    service.Construct(configs, clock, motor);
    auto pass = [&](float seconds) {
        clock.SetTimeScale(0);  // a paused game feels all the same
        clock.BeginFrame(seconds);
        service.Tick();
    };
    auto count = [&] { return motor.Vibrations().size(); };

    service.Haptic(HapticType::CBzBzClip);
    service.HapticLight();
    EXPECT_EQ(count(), 1u);
    for (int i = 0; i < 10; ++i) pass(0.03f);
    EXPECT_EQ(count(), 2u);
    EXPECT_EQ(motor.Vibrations().back().strength, 1);

    service.Haptic(HapticType::CExtraLight);  // has no pattern, and still counts
    service.HapticLight();
    EXPECT_EQ(count(), 2u);
    pass(0.08f);
    service.SetHapticEnabled(false);
    service.HapticLight();
    service.SetHapticEnabled(true);
    service.HapticLight();
    EXPECT_EQ(count(), 3u);
    pass(0.08f);
    service.Haptic(HapticType::CExtraPower);
    EXPECT_EQ(motor.Vibrations().back().strength, 0.9f);
    EXPECT_EQ(motor.Vibrations().back().frequency, 0.2f);
    EXPECT_EQ(motor.Vibrations().back().seconds, 0.1f);
    pass(0.2f);
}

}  // namespace
}  // namespace Infrastructure
