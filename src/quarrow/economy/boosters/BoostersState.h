// What the save record keeps of the boosters: how many there are, and until when some are free of charge.
#pragma once

#include <vector>

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"
#include "quarrow/words/BoosterType.h"

namespace Features::Boosters {

struct BoosterItemState {
    BoosterType type{};
    int32_t count = 0;
    Engine::DateTime infiniteBeginsTime, infiniteExpiresTime;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = BoosterItemState;
        return Engine::FieldList(Field("t", &S::type), Field("c", &S::count),
                                 Field("i", &S::infiniteExpiresTime, Engine::AsUnixSeconds),
                                 Field("ib", &S::infiniteBeginsTime, Engine::AsUnixSeconds));
    }
};

struct BoostersState {
    std::vector<BoosterItemState> states;

    static constexpr auto Fields() { return Engine::FieldList(Engine::Field("s", &BoostersState::states)); }
};

}  // namespace Features::Boosters
