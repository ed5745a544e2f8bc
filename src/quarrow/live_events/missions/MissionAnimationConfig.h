// How long things take on the missions' board and on the toasts of missions that are done, in seconds.
#pragma once

#include "engine/base/Math.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Missions {

struct MissionStatePopupAnimParams {
    // A stage's missions come one after another.
    float slotMinScale = 0.6f;
    float slotFadeAlphaMin = 0.5f;
    float slotAppearInterval = 0.15f;
    float slotAppearDelay = 0.4f;
    float slotAnimationDuration = 0.15f;
    float slotBounceDuration = 0.15f;
    float completeRewardFlightInterval = 0.15f;  // between the points that fly into the bar
    float rewardChestClaimedDuration = 0.15f;
    // The cook's cake.
    float characterObjectUpperHalfDisappearDuration = 0.15f;
    float characterObjectLowerHalfDisappearDuration = 0.15f;
    float characteChestScaleDuration = 0.15f;
    float characterObjectFadeReappearDuration = 0.15f;

    static constexpr auto Fields() {
        using Engine::Field;
        using P = MissionStatePopupAnimParams;
        return Engine::FieldList(
            Field("slotMinScale", &P::slotMinScale), Field("slotFadeAlphaMin", &P::slotFadeAlphaMin),
            Field("slotAppearInterval", &P::slotAppearInterval),
            Field("slotAppearDelay", &P::slotAppearDelay),
            Field("slotAnimationDuration", &P::slotAnimationDuration),
            Field("slotBounceDuration", &P::slotBounceDuration),
            Field("completeRewardFlightInterval", &P::completeRewardFlightInterval),
            Field("rewardChestClaimedDuration", &P::rewardChestClaimedDuration),
            Field("characterObjectUpperHalfDisappearDuration", &P::characterObjectUpperHalfDisappearDuration),
            Field("characterObjectLowerHalfDisappearDuration", &P::characterObjectLowerHalfDisappearDuration),
            Field("characteChestScaleDuration", &P::characteChestScaleDuration),
            Field("characterObjectFadeReappearDuration", &P::characterObjectFadeReappearDuration));
    }
};

class MissionAnimationConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const MissionStatePopupAnimParams& StatePopupParams() const { return data_.statePopupParams; }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    struct Data {
        MissionStatePopupAnimParams statePopupParams;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("statePopupParams", &Data::statePopupParams));
        }
    };
    Data data_;
};

struct MissionAnimation {
    float beginOffsetY = 350;  // above its place, in units of the canvas
    float toastShowDuration = 0.35f;
    float startDelay = 0.25f;
    float changeTextDuration = 0.6f;  // the bar fills in the same time
    float scaleDuration = 0.2f;
    float stayDuration = 0.8f;
    float toastHideDuration = 0.35f;

    static constexpr auto Fields() {
        using Engine::Field;
        using A = MissionAnimation;
        return Engine::FieldList(
            Field("beginOffsetY", &A::beginOffsetY), Field("toastShowDuration", &A::toastShowDuration),
            Field("startDelay", &A::startDelay), Field("changeTextDuration", &A::changeTextDuration),
            Field("scaleDuration", &A::scaleDuration), Field("stayDuration", &A::stayDuration),
            Field("toastHideDuration", &A::toastHideDuration));
    }
};

struct MissionToastNotifierAnimations {
    float betweenDelay = 0.2f;
    Engine::Vec2 anchoredPositionFromTop{0, -150};
    MissionAnimation missionAnimation;

    static constexpr auto Fields() {
        using Engine::Field;
        using A = MissionToastNotifierAnimations;
        return Engine::FieldList(Field("betweenDelay", &A::betweenDelay),
                                 Field("anchoredPositionFromTop", &A::anchoredPositionFromTop),
                                 Field("missionAnimation", &A::missionAnimation));
    }
};

class MissionToastNotifierAnimationConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const MissionToastNotifierAnimations& Animations() const { return animations_; }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    MissionToastNotifierAnimations animations_;
};

}  // namespace Features::Missions
