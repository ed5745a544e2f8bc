// How long things take on the season pass's screen, in seconds.
#pragma once

#include "engine/base/Math.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::SeasonPass {

struct SeasonPassStateAnimParams {
    // A padlock that is tapped shakes.
    float lockRotationOnClickDuration = 0.15f;
    float lockRotationOnClickMaxZAngle = 15;  // degrees
    // From the bar to the border's padlock, which then flies off.
    float trailFxMoveDuration = 0.5f;
    Engine::Vec2 lockFinishPosShiftedFromStart{300, -1200};  // in units of the canvas
    // The list, for one new step and for as many as count.
    float scrollMinDuration = 1;
    float scrollMaxDuration = 3;
    int32_t scrollMaxRanksForDuration = 5;
    float frameScaleDuration = 0.3f;  // of the padlock that comes in its place
    float claimSlotScaleDuration = 0.35f;

    float ScrollDuration(int rankUps) const {
        const float share =
            static_cast<float>(rankUps - 1) / static_cast<float>(std::max(scrollMaxRanksForDuration - 1, 1));
        return glm::mix(scrollMinDuration, scrollMaxDuration, std::clamp(share, 0.0f, 1.0f));
    }

    static constexpr auto Fields() {
        using Engine::Field;
        using P = SeasonPassStateAnimParams;
        return Engine::FieldList(Field("lockRotationOnClickDuration", &P::lockRotationOnClickDuration),
                                 Field("lockRotationOnClickMaxZAngle", &P::lockRotationOnClickMaxZAngle),
                                 Field("trailFxMoveDuration", &P::trailFxMoveDuration),
                                 Field("lockFinishPosShiftedFromStart", &P::lockFinishPosShiftedFromStart),
                                 Field("scrollMinDuration", &P::scrollMinDuration),
                                 Field("scrollMaxDuration", &P::scrollMaxDuration),
                                 Field("scrollMaxRanksForDuration", &P::scrollMaxRanksForDuration),
                                 Field("frameScaleDuration", &P::frameScaleDuration),
                                 Field("claimSlotScaleDuration", &P::claimSlotScaleDuration));
    }
};

class SeasonPassAnimationConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const SeasonPassStateAnimParams& StatePopupParams() const { return data_.statePopupParams; }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    struct Data {
        SeasonPassStateAnimParams statePopupParams;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("statePopupParams", &Data::statePopupParams));
        }
    };
    Data data_;
};

}  // namespace Features::SeasonPass
