// How the game's own button answers a tap, and how long a step the animations may take.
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
    float maxDeltaTime = 0.033f;  // seconds that one frame moves the animations at most

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("buttonBounce", &BroTweenDataConfig::buttonBounce),
                                 Engine::Field("maxDeltaTime", &BroTweenDataConfig::maxDeltaTime));
    }
};

class BroTweenConfig final : public JsonConvertableConfig {
public:
    const ButtonBounceParams& ButtonBounce() const { return data_.buttonBounce; }
    float MaxDeltaTime() const { return data_.maxDeltaTime; }
    void ReplaceData(std::string_view json) override;

private:
    BroTweenDataConfig data_;
};

}  // namespace Infrastructure
