// The looks of danger and time in a level: the clock's colours and pulses, the vignettes, the freeze, the
// hole's death.
#pragma once

#include <map>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/HapticType.h"

namespace Features::Level {

using Engine::Color;
using Engine::Curve;

struct TimerSliderFxData {
    Color defaultColor;
    std::map<int, Color> colorsByTime;  // by the percentage of the level's time that is left
    Curve curve;
    float duration = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = TimerSliderFxData;
        return Engine::FieldList(Field("defaultColor", &D::defaultColor),
                                 Field("colorsByTime", &D::colorsByTime), Field("curve", &D::curve),
                                 Field("duration", &D::duration));
    }
};

struct TimerTextFxData {
    int32_t beginTime = 0;  // seconds left
    Color defaultColor;
    Color lowColor;
    Curve curve;
    float duration = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = TimerTextFxData;
        return Engine::FieldList(Field("beginTime", &D::beginTime), Field("defaultColor", &D::defaultColor),
                                 Field("lowColor", &D::lowColor), Field("curve", &D::curve),
                                 Field("duration", &D::duration));
    }
};

struct TimerTextBoostFxData {
    Color boostColor;
    float textDurationSec = 0;
    Curve scaleCurve;
    float hudScale = 0;
    float scaleDurationSec = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = TimerTextBoostFxData;
        return Engine::FieldList(Field("boostColor", &D::boostColor),
                                 Field("textDurationSec", &D::textDurationSec),
                                 Field("scaleCurve", &D::scaleCurve), Field("hudScale", &D::hudScale),
                                 Field("scaleDurationSec", &D::scaleDurationSec));
    }
};

struct TimerFx {
    int32_t value = 0;  // seconds left
    bool isContinuous = false;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("value", &TimerFx::value),
                                 Engine::Field("isContinuous", &TimerFx::isContinuous));
    }
};

struct VignetteAnimFxData {
    float minAlpha = 0;
    float maxAlpha = 0;
    Curve curve;
    float duration = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = VignetteAnimFxData;
        return Engine::FieldList(Field("minAlpha", &D::minAlpha), Field("maxAlpha", &D::maxAlpha),
                                 Field("curve", &D::curve), Field("duration", &D::duration));
    }
};

struct CameraShakeFxData {
    float duration = 0;
    float strength = 0;
    int32_t vibrato = 0;   // shakes a second
    float randomness = 0;  // degrees
    bool fadeout = false;
    bool isFullRandomness = false;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CameraShakeFxData;
        return Engine::FieldList(Field("duration", &D::duration), Field("strength", &D::strength),
                                 Field("vibrato", &D::vibrato), Field("randomness", &D::randomness),
                                 Field("fadeout", &D::fadeout),
                                 Field("isFullRandomness", &D::isFullRandomness));
    }
};

struct EffectsData {
    TimerSliderFxData sliderFx;
    TimerTextFxData textFx;
    std::vector<TimerFx> lowTimesFx;
    VignetteAnimFxData lowTimeVignetteFx;
    TimerTextBoostFxData preBoosterBonusClockFx;
    VignetteAnimFxData freezeTimeVignetteFx;
    Curve hudFreezeCurve;
    float hudFreezeDuration = 0;
    float hudShakeDuration = 0;
    float hudShakeStrength = 0;
    int32_t hudShakeVibrato = 0;
    Curve sliderFreezeCurve;
    float sliderFreezeDuration = 0;
    Color sliderFreezeColor;
    Infrastructure::HapticType deathHaptics = Infrastructure::HapticType::HeavyImpact;
    CameraShakeFxData deathCamShake;
    VignetteAnimFxData deathVignetteFx;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = EffectsData;
        return Engine::FieldList(
            Field("sliderFx", &D::sliderFx), Field("textFx", &D::textFx), Field("lowTimesFx", &D::lowTimesFx),
            Field("lowTimeVignetteFx", &D::lowTimeVignetteFx),
            Field("preBoosterBonusClockFx", &D::preBoosterBonusClockFx),
            Field("freezeTimeVignetteFx", &D::freezeTimeVignetteFx),
            Field("hudFreezeCurve", &D::hudFreezeCurve), Field("hudFreezeDuration", &D::hudFreezeDuration),
            Field("hudShakeDuration", &D::hudShakeDuration), Field("hudShakeStrength", &D::hudShakeStrength),
            Field("hudShakeVibrato", &D::hudShakeVibrato), Field("sliderFreezeCurve", &D::sliderFreezeCurve),
            Field("sliderFreezeDuration", &D::sliderFreezeDuration),
            Field("sliderFreezeColor", &D::sliderFreezeColor),
            Field("deathHaptics", &D::deathHaptics, Engine::AsName),
            Field("deathCamShake", &D::deathCamShake), Field("deathVignetteFx", &D::deathVignetteFx));
    }
};

class EffectsConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const EffectsData& Data() const { return data_; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    EffectsData data_;
};

}  // namespace Features::Level
