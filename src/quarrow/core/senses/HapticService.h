// Every vibration of the game: `Vibrate(HapticType::LightImpact)`. At most one begins in
// 0.07 s, and none while the player has them switched off.
#pragma once

#include <vector>

#include "engine/base/Handle.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/core/lifecycle/Singletons.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/words/HapticType.h"

namespace Engine {
class FrameClock;
class HapticMotor;
}  // namespace Engine

namespace Infrastructure {

class ConfigProvider;
struct HapticPulse;

class HapticService final : public Singleton<HapticService>,
                            public ISystemDeinitializable,
                            public ISystemTickable {
public:
    ~HapticService() override;
    // Services of the boot scope.
    void Construct(const ConfigProvider& configs, const Engine::FrameClock& clock,
                   Engine::HapticMotor& motor);

    // Dropped, not put off, when it comes too soon after the last one.
    void Haptic(HapticType type);
    void HapticSelection() { Haptic(HapticType::Selection); }
    void HapticLight() { Haptic(HapticType::LightImpact); }

    // One of the common vibrations, and no pattern of the game's own.
    static bool IsDefault(HapticType type) { return static_cast<int>(type) < 1000; }

    bool IsHapticEnabled() const { return isHapticOn_; }
    void SetHapticEnabled(bool value) { isHapticOn_ = value; }

    void Deinitialize() override;
    void Tick() override;

private:
    friend Singleton;
    HapticService();
    void BeginPulse();

    static constexpr float Cooldown = 0.07f;
    Engine::Ref<const ConfigProvider> configs_;
    Engine::Ref<Engine::HapticMotor> motor_;
    const Engine::FrameClock* clock_ = nullptr;
    std::vector<HapticPulse> pattern_;  // the running one
    size_t pulse_ = 0;
    float pulseLeft_ = 0;
    float cooldownLeft_ = 0;
    bool isHapticOn_ = true;
};

}  // namespace Infrastructure
