// What the save record keeps of the ladder of free and paid gifts.
#pragma once

#include <optional>

#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"

namespace Features::FreePaidOffer {

// The look changes with every ladder.
ENGINE_ENUM(FreePaidOfferSkinType, int32_t, SkinType_1 = 1, SkinType_2 = 2);

struct FreePaidOfferState {
    int32_t offerCounter = 1;  // the number of the week's ladder
    int32_t presetId = 0;      // 0: none chosen yet
    int32_t offerIdx = 0;      // of the step to take next; past the last one when all are taken
    FreePaidOfferSkinType freePaidOfferSkinType = FreePaidOfferSkinType::SkinType_1;
    // The end of the week, once a step of its ladder was bought.
    std::optional<Engine::DateTime> paidUntil;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = FreePaidOfferState;
        return Engine::FieldList(Field("fpc", &D::offerCounter), Field("fpp", &D::presetId),
                                 Field("fpo", &D::offerIdx), Field("fps", &D::freePaidOfferSkinType),
                                 Field("fpu", &D::paidUntil, Engine::LeaveOutNull));
    }
};

}  // namespace Features::FreePaidOffer
