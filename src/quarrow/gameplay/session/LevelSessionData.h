// The snapshot of a level in play, from which it goes on after the application was ended. Each service of the
// level that takes part (ILevelSessionSavable) writes its own fields and reads them back.
#pragma once

#include <map>
#include <optional>

#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/words/BoosterType.h"

namespace Features::Level {

using LevelConfiguration::CollectableData;

struct RewardTrackLevelSessionState {
    int32_t collectedCountRaw = 0;
    CollectableType targetItemType{};
    std::vector<CollectableData> spawnData;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = RewardTrackLevelSessionState;
        return Engine::FieldList(Field("count", &S::collectedCountRaw), Field("target", &S::targetItemType),
                                 Field("spawnData", &S::spawnData));
    }
};

struct LevelSessionData {
    using BoosterType = Boosters::BoosterType;

    std::optional<LevelConfiguration::Level> level;  // what is left on the table
    LevelTableSkin skin{};
    std::vector<CollectableData> extraItems;
    std::map<CollectableType, std::pair<int, int>> collectedCurrency;  // eaten, of so many
    std::map<CollectableType, int> tasks;
    std::optional<RewardTrackLevelSessionState> rewardTrack;
    std::vector<CollectableData> winStreakObjects;
    int32_t experience = 0;
    int32_t lastReportedLevel = 0;  // the hole's size
    Infrastructure::SerializableVector3 pos;
    float progress01 = 0;
    float currentTime = 0;
    float totalTime = 0;
    LoseReason loseReason{};
    int32_t loseCounter = 0;
    int32_t currencyResurrectNumber = 0;
    std::map<BoosterType, int> activeBoosters;
    std::vector<BoosterType> preBoosters;
    std::map<BoosterType, int> inGameBoosters;
    std::map<BoosterType, int> winStreakBoosters;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = LevelSessionData;
        return Engine::FieldList(
            Field("level", &D::level), Field("levelSkin", &D::skin), Field("extraItems", &D::extraItems),
            Field("collectedCurrency", &D::collectedCurrency), Field("tasks", &D::tasks),
            Field("rewardTrack", &D::rewardTrack), Field("winStreak", &D::winStreakObjects),
            Field("exp", &D::experience), Field("reported", &D::lastReportedLevel), Field("pos", &D::pos),
            Field("progress", &D::progress01), Field("currentTime", &D::currentTime),
            Field("totalTime", &D::totalTime), Field("loseReason", &D::loseReason),
            Field("loseCounter", &D::loseCounter),
            Field("currencyResurrectNumber", &D::currencyResurrectNumber),
            Field("activeBoosters", &D::activeBoosters), Field("preBoosters", &D::preBoosters),
            Field("inGameBoosters", &D::inGameBoosters), Field("winStreakBoosters", &D::winStreakBoosters));
    }
};

}  // namespace Features::Level
