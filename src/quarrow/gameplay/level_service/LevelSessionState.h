// What the save record keeps of the level last played: how it stands, and the snapshot from which it goes on.
#pragma once

#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/json/JsonFields.h"

namespace Features::Level {

ENGINE_ENUM(SessionStateType, int32_t, None = 0, InProcess = 1, PendingResurrect = 2, Win = 3, Loose = 4);

struct LevelSessionState {
    int32_t lastLevelNumber = -1;
    std::string lastLevelId;
    SessionStateType state{};
    std::optional<std::string> sessionDataCompressedJson;  // a LevelSessionData

    // The number and the state stay.
    void ClearSessionData() {
        lastLevelId.clear();
        sessionDataCompressedJson.reset();
    }

    static constexpr auto Fields() {
        using Engine::Field;
        using S = LevelSessionState;
        return Engine::FieldList(Field("lastLvl", &S::lastLevelNumber), Field("lastLvlId", &S::lastLevelId),
                                 Field("state", &S::state),
                                 Field("sessionData", &S::sessionDataCompressedJson));
    }
};

}  // namespace Features::Level
