// What the save record keeps of the super speed.
#pragma once

#include "engine/json/JsonFields.h"

namespace Features::SuperSpeed {

struct SuperSpeedState {
    int32_t winCounter = 0;
    bool isPopupShown = false;  // the player was told of it

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("winCounter", &SuperSpeedState::winCounter),
                                 Engine::Field("isPopupShown", &SuperSpeedState::isPopupShown));
    }
};

}  // namespace Features::SuperSpeed
