#include "engine/audio/Audio.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cstdlib>
#include <thread>

#include "engine/assets/ContentFolder.h"
#include "engine/audio/SoundFile.h"
#include "engine/base/Log.h"

namespace Engine {
namespace {

using namespace std::chrono_literals;

bool Becomes(bool expected, const AudioSource& source) {
    for (int i = 0; i < 500 && source.IsPlaying() != expected; ++i) std::this_thread::sleep_for(10ms);
    return source.IsPlaying() == expected;
}

// A card without loudspeakers, which plays in real time.
TEST(Audio, PlaysStopsAndEnds) {
    setenv("ALSOFT_DRIVERS", "null", 1);
    LogRecorder log;
    auto audio = OpenAudio(ContentFolder::BesideProgram());
    audio->Prepare({"Pip"});
    auto once = audio->MakeSource(), loop = audio->MakeSource(), broken = audio->MakeSource();
    loop->Play("Pip", true);
    once->Play("Pip", false);
    EXPECT_TRUE(once->IsPlaying());
    EXPECT_TRUE(Becomes(false, *once));
    EXPECT_TRUE(loop->IsPlaying());

    loop->Pause();
    EXPECT_FALSE(loop->IsPlaying());
    loop->Unpause();
    EXPECT_TRUE(loop->IsPlaying());
    loop->Play("MainTheme", true);
    loop->Stop();  // while it may still be unpacked
    EXPECT_TRUE(Becomes(false, *loop));

    // Music is unpacked while it plays, and ends with its source.
    loop->Play("LevelTheme", true);
    EXPECT_TRUE(loop->IsPlaying());
    std::this_thread::sleep_for(1500ms);
    EXPECT_TRUE(loop->IsPlaying());
    loop->Pause();
    EXPECT_FALSE(loop->IsPlaying());
    loop->Unpause();
    EXPECT_TRUE(loop->IsPlaying());
    loop->Play("Pip", false);
    EXPECT_TRUE(Becomes(false, *loop));

    broken->Play("no such clip", false);
    EXPECT_TRUE(Becomes(false, *broken));
    EXPECT_TRUE(log.Contains("[Audio] The clip no such clip stays silent"));
    once->Play("LevelTheme", false);  // and the game ends
}

TEST(SoundFile, RefusesWhatIsBroken) {
    auto file = ContentFolder::BesideProgram().ReadBytes("sounds/Ding.ogg");
    EXPECT_GT(DecodeSound(file).Seconds(), 0.5);
    std::vector<uint8_t> text(1000, 'x');
    EXPECT_THROW(DecodeSound(text), std::runtime_error);
    EXPECT_THROW(DecodeSound({}), std::runtime_error);
    // Damage anywhere may cost sound, never the game.
    for (size_t i = 0; i < file.size(); i += 97) {
        auto damaged = file;
        damaged[i] ^= 0x55;
        damaged.resize(file.size() - i / 2);
        try {
            DecodeSound(damaged);
        } catch (const std::runtime_error&) {
        }
    }
}

}  // namespace
}  // namespace Engine
