// What the speakers play: a device with a fixed number of voices, each playing one clip at a time.
//
//     auto audio = OpenAudio(content);
//     auto music = audio->MakeSource();
//     music->SetVolume(0.6f);
//     music->Play("MainTheme", true);
//
// A clip is a file of the content's folder "sounds", read and unpacked beside the main thread; one that is
// not there yet when it is asked for starts as soon as it is.
#pragma once

#include <memory>
#include <string>
#include <vector>

namespace Engine {

class ContentFolder;

class AudioSource {
public:
    virtual ~AudioSource() = default;

    // From the clip's start, in place of what the source played before.
    virtual void Play(const std::string& clip, bool isLooping) = 0;
    virtual void Stop() = 0;
    virtual void Pause() = 0;
    virtual void Unpause() = 0;
    virtual bool IsPlaying() const = 0;
    // 1 is the clip as it was recorded; 2 an octave higher and twice as fast.
    virtual void SetPitch(float pitch) = 0;
    virtual void SetVolume(float volume) = 0;
};

class AudioDevice {
public:
    virtual ~AudioDevice() = default;

    // Sources end before their device.
    virtual std::unique_ptr<AudioSource> MakeSource() = 0;
    // Reads clips ahead, so that their first use is on time.
    virtual void Prepare(const std::vector<std::string>& clips) = 0;
    // Stops everything where it is while the application is in the background.
    virtual void SetSuspended(bool isSuspended) = 0;
};

// Null where there is no sound card. Systems take their time for it; any thread may open it.
std::unique_ptr<AudioDevice> OpenAudio(const ContentFolder& content);

// No sound at all: a loop plays until it is stopped, anything else has ended when it begins.
class SilentAudio final : public AudioDevice {
public:
    std::unique_ptr<AudioSource> MakeSource() override;
    void Prepare(const std::vector<std::string>&) override {}
    void SetSuspended(bool) override {}
};

}  // namespace Engine
