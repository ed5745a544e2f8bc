// How the ladder of gifts looks, which changes from week to week, and how it moves when a step is taken.
#pragma once

#include "engine/base/Curve.h"
#include "engine/base/Math.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/shop/SkinOf.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferState.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/words/HapticType.h"

namespace Features::FreePaidOffer {

struct FreePaidOfferSkinData {
    Style::Tone tone = Style::Tone::Orange;
    std::string popupHeaderLocKey;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = FreePaidOfferSkinData;
        return Engine::FieldList(Field("tone", &D::tone, Engine::AsName),
                                 Field("popupHeaderLocKey", &D::popupHeaderLocKey));
    }
};

class FreePaidOfferSkinConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    FreePaidOfferSkinData GetFreePaidOfferSkin(FreePaidOfferSkinType type) const {
        return SkinOf(data_.freePaidOfferSkinData, type);
    }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    struct Data {
        std::map<FreePaidOfferSkinType, FreePaidOfferSkinData> freePaidOfferSkinData;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("freePaidOfferSkinData", &Data::freePaidOfferSkinData));
        }
    };
    Data data_;
};

// Times in seconds. The delays count from the moment when the step's tick appears and its rewards fly out.
struct FreePaidOfferAnimations {
    Infrastructure::HapticType rewardFloatHaptic{};
    float tickScaleDuration = 1;
    Engine::Curve tickScaleCurve;
    // The step that was taken goes, where others follow below the last one in sight.
    float currentSlotScaleDelayAfterAllRewards = 0.4f;
    float currentSlotScaleDuration = 1;
    std::vector<float> otherSlotsMovementDelayAfterAllRewards;  // for each place, from the top
    float otherSlotsMovementDuration = 0.5f;
    // Where the next step's lock falls to, in units of the design.
    Engine::Vec2 lockFinishPosShiftedFromStart{0};

    float MovementDelay(size_t place) const {
        const auto& delays = otherSlotsMovementDelayAfterAllRewards;
        return delays.empty() ? currentSlotScaleDelayAfterAllRewards
                              : delays[std::min(place, delays.size() - 1)];
    }

    static constexpr auto Fields() {
        using Engine::Field;
        using A = FreePaidOfferAnimations;
        return Engine::FieldList(
            Field("rewardFloatHaptic", &A::rewardFloatHaptic, Engine::AsName),
            Field("tickScaleDuration", &A::tickScaleDuration), Field("tickScaleCurve", &A::tickScaleCurve),
            Field("currentSlotScaleDelayAfterAllRewards", &A::currentSlotScaleDelayAfterAllRewards),
            Field("currentSlotScaleDuration", &A::currentSlotScaleDuration),
            Field("otherSlotsMovementDelayAfterAllRewards", &A::otherSlotsMovementDelayAfterAllRewards),
            Field("otherSlotsMovementDuration", &A::otherSlotsMovementDuration),
            Field("lockFinishPosShiftedFromStart", &A::lockFinishPosShiftedFromStart));
    }
};

class FreePaidOfferAnimationConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const FreePaidOfferAnimations& Animations() const { return animations_; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    FreePaidOfferAnimations animations_;
};

}  // namespace Features::FreePaidOffer
