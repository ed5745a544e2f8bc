#include "engine/platform/HapticMotor.h"

#include <SDL.h>

namespace Engine {
namespace {

class SystemMotor final : public HapticMotor {
public:
    explicit SystemMotor(SDL_Haptic* motor) : motor_(motor) {}
    ~SystemMotor() override { SDL_HapticClose(motor_); }
    void Vibrate(float strength, float seconds) override {
        SDL_HapticRumblePlay(motor_, strength, static_cast<Uint32>(seconds * 1000));
    }

private:
    SDL_Haptic* motor_;
};

}  // namespace

std::unique_ptr<HapticMotor> OpenHapticMotor() {
    if (SDL_InitSubSystem(SDL_INIT_HAPTIC) == 0) {
        SDL_Haptic* motor = SDL_NumHaptics() > 0 ? SDL_HapticOpen(0) : nullptr;
        if (motor && SDL_HapticRumbleInit(motor) == 0) return std::make_unique<SystemMotor>(motor);
        if (motor) SDL_HapticClose(motor);
    }
    return std::make_unique<RecordingMotor>();
}

}  // namespace Engine
