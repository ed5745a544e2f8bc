// What the save record keeps of the reward track.
#pragma once

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"

namespace Features::RewardTrack {

struct RewardTrackState {
    int32_t collectTargetIdx = -1;
    int32_t collectedItemCount = 0;  // may pass the track's end
    Engine::DateTime endDate;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = RewardTrackState;
        return Engine::FieldList(Field("cti", &S::collectTargetIdx), Field("cic", &S::collectedItemCount),
                                 Field("end", &S::endDate, Engine::AsUnixSeconds));
    }
};

}  // namespace Features::RewardTrack
