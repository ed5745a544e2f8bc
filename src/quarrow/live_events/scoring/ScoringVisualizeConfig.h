// How the points of a won level come up in the menu and fly into their widgets.
#pragma once

#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/live_events/scoring/ScoringFeature.h"
#include "quarrow/toolkit/widgets/WidgetsConfig.h"

namespace Features::Scoring {

// Distances are in units of the canvas, towards the middle of the screen; durations and delays in seconds.
struct ScoringConfigData {
    ScoringFeature feature{};
    MainMenu::WidgetId widgetId{};
    float startDelay = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = ScoringConfigData;
        return Engine::FieldList(Field("feature", &D::feature, Engine::AsName),
                                 Field("widgetId", &D::widgetId, Engine::AsName),
                                 Field("startDelay", &D::startDelay));
    }
};

// An icon fades in, bounces, stays a moment and flies, one after the other.
struct ScoringIconAnimationParams {
    float fadeInDuration = 0;
    Engine::Curve fadeInEase = Engine::Curve::Linear(0, 0, 1, 1);
    float bounceDuration = 0;
    Engine::Curve scaleCurveX = Engine::Curve::Linear(0, 1, 1, 1), scaleCurveY = scaleCurveX;
    float stayDuration = 0;
    float moveDuration = 1;
    Engine::Curve movementEase = Engine::Curve::Linear(0, 0, 1, 1);
    Engine::Curve verticalOffsetCurve = Engine::Curve::Linear(0, 0, 1, 0);
    float offsetVerticalMulti = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using P = ScoringIconAnimationParams;
        return Engine::FieldList(
            Field("fadeInDuration", &P::fadeInDuration), Field("fadeInEase", &P::fadeInEase),
            Field("bounceDuration", &P::bounceDuration), Field("scaleCurveX", &P::scaleCurveX),
            Field("scaleCurveY", &P::scaleCurveY), Field("stayDuration", &P::stayDuration),
            Field("moveDuration", &P::moveDuration), Field("movementEase", &P::movementEase),
            Field("verticalOffsetCurve", &P::verticalOffsetCurve),
            Field("offsetVerticalMulti", &P::offsetVerticalMulti));
    }
};

struct ScoringTextAnimationParams {
    float fadeInDuration = 0.3f;
    float stayDuration = 0.7f;
    Engine::Vec2 hidePosOffset{0, 50};
    float hideMoveDuration = 0.3f;
    float fadeOutDuration = 0.3f;

    static constexpr auto Fields() {
        using Engine::Field;
        using P = ScoringTextAnimationParams;
        return Engine::FieldList(
            Field("fadeInDuration", &P::fadeInDuration), Field("stayDuration", &P::stayDuration),
            Field("hidePosOffset", &P::hidePosOffset), Field("hideMoveDuration", &P::hideMoveDuration),
            Field("fadeOutDuration", &P::fadeOutDuration));
    }
};

// The factor of a winning streak, on its way into the sum.
struct WinStreakLabelAnimation {
    float winStreakShowDelay = 0.3f;
    float winStreakMoveDuration = 0.55f;
    float targetScaleDuration = 0.3f;

    static constexpr auto Fields() {
        using Engine::Field;
        using P = WinStreakLabelAnimation;
        return Engine::FieldList(Field("winStreakShowDelay", &P::winStreakShowDelay),
                                 Field("winStreakMoveDuration", &P::winStreakMoveDuration),
                                 Field("targetScaleDuration", &P::targetScaleDuration));
    }
};

struct ScoringVisualizeData {
    float animationsBeginDelay = 0.5f;
    std::vector<ScoringConfigData> scoringData;  // a row for each feature
    int32_t maxIconCount = 11;
    float betweenDelayMin = 0;
    float betweenDelayMax = 0;
    // The rectangle beside the widget where the points come up.
    Engine::Vec2 minSpawnPosition{0};
    Engine::Vec2 maxSpawnPosition{0};
    ScoringIconAnimationParams iconAnimParams;
    ScoringTextAnimationParams textAnimParams;
    WinStreakLabelAnimation winStreakAnimParams;
    float widgetScaleDuration = 0.2f;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = ScoringVisualizeData;
        return Engine::FieldList(
            Field("animationsBeginDelay", &D::animationsBeginDelay), Field("scoringData", &D::scoringData),
            Field("maxIconCount", &D::maxIconCount), Field("betweenDelayMin", &D::betweenDelayMin),
            Field("betweenDelayMax", &D::betweenDelayMax), Field("minSpawnPosition", &D::minSpawnPosition),
            Field("maxSpawnPosition", &D::maxSpawnPosition), Field("iconAnimParams", &D::iconAnimParams),
            Field("textAnimParams", &D::textAnimParams),
            Field("winStreakAnimParams", &D::winStreakAnimParams),
            Field("widgetScaleDuration", &D::widgetScaleDuration));
    }
};

class ScoringVisualizeConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const ScoringVisualizeData& Data() const { return data_; }
    // Null for a feature without a row.
    const ScoringConfigData* Find(ScoringFeature feature) const;

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    ScoringVisualizeData data_;
};

}  // namespace Features::Scoring
