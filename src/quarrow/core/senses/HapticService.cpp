#include "quarrow/core/senses/HapticService.h"

#include "engine/base/FrameClock.h"
#include "engine/platform/HapticMotor.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/HapticsCustomPresetsConfig.h"

namespace Infrastructure {
namespace {

std::vector<HapticPulse> PresetPattern(HapticType type) {
    switch (type) {
        case HapticType::Selection:
            return {{0.25f, 0.015f}};
        case HapticType::Success:
            return {{0.4f, 0.03f}, {0, 0.07f}, {0.8f, 0.05f}};
        case HapticType::Warning:
            return {{0.8f, 0.04f}, {0, 0.08f}, {0.5f, 0.04f}};
        case HapticType::Failure:
            return {{0.6f, 0.04f}, {0, 0.05f}, {0.6f, 0.04f}, {0, 0.05f}, {1, 0.07f}};
        case HapticType::LightImpact:
            return {{0.35f, 0.02f}};
        case HapticType::MediumImpact:
            return {{0.6f, 0.03f}};
        case HapticType::HeavyImpact:
            return {{1, 0.045f, 0.5f}};
        case HapticType::RigidImpact:
            return {{0.9f, 0.015f}};
        case HapticType::SoftImpact:
            return {{0.4f, 0.05f, 0.3f}};
        default:
            return {};
    }
}

std::vector<HapticPulse> CustomPattern(HapticType type, const ConfigProvider& configs) {
    const CustomPresetData* preset = configs.Get<HapticsCustomPresetsConfig>().TryGet(type);
    if (!preset) return {};
    if (!preset->clip.empty()) return preset->clip;
    return {{preset->amplitude, preset->duration, preset->frequency}};
}

}  // namespace

HapticService::HapticService() = default;
HapticService::~HapticService() = default;

void HapticService::Construct(const ConfigProvider& configs, const Engine::FrameClock& clock,
                              Engine::HapticMotor& motor) {
    configs_ = configs;
    clock_ = &clock;
    motor_ = motor;
}

void HapticService::Deinitialize() {
    pattern_.clear();
}

void HapticService::Haptic(HapticType type) {
    if (type == HapticType::None || !isHapticOn_ || cooldownLeft_ > 0 || !configs_ || !motor_) return;
    cooldownLeft_ = Cooldown;
    pattern_ = IsDefault(type) ? PresetPattern(type) : CustomPattern(type, *configs_);
    pulse_ = 0;
    BeginPulse();
}

void HapticService::BeginPulse() {
    if (pulse_ >= pattern_.size()) return;
    const HapticPulse& pulse = pattern_[pulse_];
    pulseLeft_ = pulse.seconds;
    if (pulse.strength > 0) motor_->Vibrate(pulse.strength, pulse.frequency, pulse.seconds);
}

void HapticService::Tick() {
    float seconds = clock_->UnscaledDelta();
    if (cooldownLeft_ > 0) cooldownLeft_ -= seconds;
    if (pulse_ < pattern_.size() && (pulseLeft_ -= seconds) <= 0) {
        ++pulse_;
        BeginPulse();
    }
}

}  // namespace Infrastructure
