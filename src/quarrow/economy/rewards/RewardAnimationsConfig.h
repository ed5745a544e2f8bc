// How a reward's pictures fly out of the place where it was won: in rows, one after another.
#pragma once

#include "engine/base/Math.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Economy {

struct RewardAnimations {
    int32_t elementsInRowMaxCount = 3;
    int32_t rowMaxCount = 3;             // after these the next one flies to the first row again
    float rewardFlyoutInterval = 0.15f;  // seconds between two pictures
    float rewardFlyoutSpreadX = 100;     // between their places, in pixels of the design
    float rewardFlyoutSpreadY = 75;
    float rewardFlyoutIconScale = 1.4f;

    static constexpr auto Fields() {
        using Engine::Field;
        using A = RewardAnimations;
        return Engine::FieldList(Field("elementsInRowMaxCount", &A::elementsInRowMaxCount),
                                 Field("rowMaxCount", &A::rowMaxCount),
                                 Field("rewardFlyoutInterval", &A::rewardFlyoutInterval),
                                 Field("rewardFlyoutSpreadX", &A::rewardFlyoutSpreadX),
                                 Field("rewardFlyoutSpreadY", &A::rewardFlyoutSpreadY),
                                 Field("rewardFlyoutIconScale", &A::rewardFlyoutIconScale));
    }
};

class RewardAnimationsConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const RewardAnimations& Animations() const { return animations_; }
    // Where the picture flies to, from the place where all start: the `index`th of `count`, in pixels of the
    // design.
    Engine::Vec2 PlaceOf(int index, int count) const;

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    RewardAnimations animations_;
};

}  // namespace Features::Economy
