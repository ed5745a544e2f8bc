// Every sound by name: below 1000 music, from 1000 on effects.
#pragma once

#include "engine/base/Enum.h"

namespace Infrastructure {

ENGINE_ENUM(SfxType, int32_t, None = 0, MainTheme = 1, LevelTheme = 2, PopBase = 1000, PopTask = 1001,
            LevelUp = 1002, SizeBooster = 1003, FreezeTimeBooster = 1004, ObjectFinderBooster = 1005,
            BoosterButton = 1006, PopCurrency = 1007, GetCurrency = 1008, BoostBottle = 1009,
            BonusClock = 1010, SuperMagnet = 1011, ClickUI = 1012, JellyHolePopupOpen = 1013,
            LevelCompletePopupOpen = 1014, CoinsAppear = 1015, CoinWalletApply = 1016,
            TaskSlotComplete = 1017, ResurrectOpen = 1018, LooseOpen = 1019, BombExplode = 1020,
            WinStreakObjectShow = 1021, WinStreakThrow = 1022, SuperSpeed = 1023, MissionClaim = 1024,
            MissionBarImpact = 1025, LockerOpen = 1026, MissionSlotFly = 1027, TooltipShow = 1028,
            Ding = 1029, Jump = 1030, Lava = 1031, WhooshLeft = 1032, WhooshRight = 1033, Roller = 1034,
            ResultScreen = 1035, Pip = 1036);

}  // namespace Infrastructure
