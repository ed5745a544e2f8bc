#include "engine/platform/HapticMotor.h"

#include <SDL.h>

namespace Engine {
namespace {

class SystemMotor final : public HapticMotor {
public:
    explicit SystemMotor(SDL_Haptic* motor) : motor_(motor) {
        weights_.type = SDL_HAPTIC_LEFTRIGHT;
        weightsId_ = SDL_HapticNewEffect(motor_, &weights_);
        isReady_ = weightsId_ >= 0 || SDL_HapticRumbleInit(motor_) == 0;
    }
    ~SystemMotor() override { SDL_HapticClose(motor_); }

    bool IsReady() const { return isReady_; }

    void Vibrate(float strength, float frequency, float seconds) override {
        auto milliseconds = static_cast<Uint32>(seconds * 1000);
        if (weightsId_ < 0) {
            SDL_HapticRumblePlay(motor_, strength, milliseconds);
            return;
        }
        constexpr float Full = 32767;
        weights_.leftright.length = milliseconds;
        weights_.leftright.large_magnitude = static_cast<Uint16>(strength * Full);
        weights_.leftright.small_magnitude = static_cast<Uint16>(strength * frequency * Full);
        SDL_HapticUpdateEffect(motor_, weightsId_, &weights_);
        SDL_HapticRunEffect(motor_, weightsId_, 1);
    }

private:
    SDL_Haptic* motor_;
    // A large weight that hums and a small one that buzzes; a dull vibration has less of the small one.
    SDL_HapticEffect weights_{};
    int weightsId_ = -1;  // negative where there is only one
    bool isReady_ = false;
};

}  // namespace

std::unique_ptr<HapticMotor> OpenHapticMotor() {
    if (SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0 && SDL_NumHaptics() > 0) {
        if (SDL_Haptic* device = SDL_HapticOpen(0)) {
            auto motor = std::make_unique<SystemMotor>(device);
            if (motor->IsReady()) return motor;
        }
    }
    return std::make_unique<RecordingMotor>();
}

}  // namespace Engine
