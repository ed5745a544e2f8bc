// How the game's own button answers a tap, how long a step the animations may take, and how many of them are
// expected at once.
#pragma once

#include "engine/base/Curve.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

struct ButtonBounceParams {
    Engine::Curve curve;      // of the scale
    float duration = 0;       // seconds
    float callbackDelay = 0;  // seconds from the tap until the button acts

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("curve", &ButtonBounceParams::curve),
                                 Engine::Field("duration", &ButtonBounceParams::duration),
                                 Engine::Field("callbackDelay", &ButtonBounceParams::callbackDelay));
    }
};

struct BroTweenDataConfig {
    ButtonBounceParams buttonBounce;
    uint32_t activeScaledStartCapacity = 500;  // more only take memory while playing
    uint32_t activeUnscaledStartCapacity = 100;
    float maxDeltaTime = 0.033f;  // seconds that one frame moves the animations at most

    static constexpr auto Fields() {
        return Engine::FieldList(
            Engine::Field("buttonBounce", &BroTweenDataConfig::buttonBounce),
            Engine::Field("activeScaledStartCapacity", &BroTweenDataConfig::activeScaledStartCapacity),
            Engine::Field("activeUnscaledStartCapacity", &BroTweenDataConfig::activeUnscaledStartCapacity),
            Engine::Field("maxDeltaTime", &BroTweenDataConfig::maxDeltaTime));
    }
};

class BroTweenConfig final : public JsonConvertableConfig {
public:
    const ButtonBounceParams& ButtonBounce() const { return data_.buttonBounce; }
    uint32_t ActiveScaledStartCapacity() const { return data_.activeScaledStartCapacity; }
    uint32_t ActiveUnscaledStartCapacity() const { return data_.activeUnscaledStartCapacity; }
    float MaxDeltaTime() const { return data_.maxDeltaTime; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    BroTweenDataConfig data_;
};

}  // namespace Infrastructure
