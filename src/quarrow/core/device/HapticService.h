// Every vibration goes through here. A stand-in until the device can shake.
#pragma once

#include "quarrow/core/lifecycle/Singletons.h"
#include "quarrow/words/HapticType.h"

namespace Infrastructure {

class HapticService final : public Singleton<HapticService> {
public:
    void Haptic(HapticType) {}
    void HapticSelection() { Haptic(HapticType::Selection); }
    void HapticLight() { Haptic(HapticType::LightImpact); }
};

}  // namespace Infrastructure
