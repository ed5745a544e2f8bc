// What the save record keeps of the super discount: its look, which changes from sale to sale.
#pragma once

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"

namespace Features::SuperDiscountUi {

ENGINE_ENUM(SuperDiscountSkinType, int32_t, SkinType_1 = 0, SkinType_2 = 1);

struct SuperDiscountState {
    SuperDiscountSkinType superDiscountSkinType{};

    static constexpr auto Fields() {
        return Engine::FieldList(
            Engine::Field("s", &SuperDiscountState::superDiscountSkinType, Engine::AsNumber));
    }
};

}  // namespace Features::SuperDiscountUi
