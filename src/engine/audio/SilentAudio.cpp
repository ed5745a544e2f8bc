#include "engine/audio/Audio.h"

namespace Engine {
namespace {

class SilentSource final : public AudioSource {
public:
    void Play(const std::string&, bool isLooping) override {
        isLooping_ = isLooping;
        isPaused_ = false;
    }
    void Stop() override { isLooping_ = isPaused_ = false; }
    void Pause() override { isPaused_ = true; }
    void Unpause() override { isPaused_ = false; }
    bool IsPlaying() const override { return isLooping_ && !isPaused_; }
    void SetPitch(float) override {}
    void SetVolume(float) override {}

private:
    bool isLooping_ = false;
    bool isPaused_ = false;
};

}  // namespace

std::unique_ptr<AudioSource> SilentAudio::MakeSource() {
    return std::make_unique<SilentSource>();
}

}  // namespace Engine
