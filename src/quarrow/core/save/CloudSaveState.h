// What the save record keeps of the player's copy in the cloud.
#pragma once

#include "engine/json/JsonFields.h"

namespace Features::Social {

struct CloudSaveState {
    // It was settled which game this device goes on with; from then on the cloud only receives.
    bool isDownloaded = false;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("d", &CloudSaveState::isDownloaded));
    }
};

}  // namespace Features::Social
