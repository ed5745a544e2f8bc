// What the save record keeps of the lives. How many there are stands in the wallet.
#pragma once

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"

namespace Features::Economy {

struct LifeControllerState {
    bool firstLaunch = true;
    int32_t rewardedResurrectCount = 0;  // today, for an advertisement each
    Engine::DateTime lastLifeRestoreDate;
    Engine::DateTime infiniteLifeBeginDate, infiniteLifeExpireDate;
    int32_t bombResurrectCount = 0;
    int32_t rewardedLifeCount = 0;  // today
    int32_t additionalMaxLifeCount = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = LifeControllerState;
        return Engine::FieldList(Field("firstLaunch", &S::firstLaunch),
                                 Field("rrc", &S::rewardedResurrectCount),
                                 Field("r", &S::lastLifeRestoreDate, Engine::AsUnixSeconds),
                                 Field("i", &S::infiniteLifeExpireDate, Engine::AsUnixSeconds),
                                 Field("ib", &S::infiniteLifeBeginDate, Engine::AsUnixSeconds),
                                 Field("brc", &S::bombResurrectCount), Field("rlc", &S::rewardedLifeCount),
                                 Field("alc", &S::additionalMaxLifeCount));
    }
};

}  // namespace Features::Economy
