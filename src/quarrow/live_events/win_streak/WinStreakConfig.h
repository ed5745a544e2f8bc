// What levels won in a row bring: how far the streak goes, and the boosters that each of its levels throws
// onto the table.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/BoosterType.h"

namespace Features::WinStreak {

struct WinStreakFeatureData {
    bool isFeatureEnabled = false;
    int32_t unlockLevel = 0;
    // Of what a won level adds to events, at the streak's highest level only.
    bool isMultiplierEnabled = false;
    int32_t rewardMultiplier = 1;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = WinStreakFeatureData;
        return Engine::FieldList(Field("isFeatureEnabled", &D::isFeatureEnabled),
                                 Field("unlockLevel", &D::unlockLevel),
                                 Field("isMultiplierEnabled", &D::isMultiplierEnabled),
                                 Field("rewardMultiplier", &D::rewardMultiplier, Engine::Limits(0, 1000)));
    }
};

struct WinStreakData {
    int32_t lvl = 0;  // a screen has a picture for each
    std::string iconName;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("lvl", &WinStreakData::lvl, Engine::Limits(0, 50)),
                                 Engine::Field("iconName", &WinStreakData::iconName));
    }
};

struct BoosterByLevelData {
    int32_t lvl = 0;
    Boosters::BoosterType boosterType{};
    int32_t itemCount = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = BoosterByLevelData;
        return Engine::FieldList(Field("lvl", &D::lvl), Field("boosterType", &D::boosterType),
                                 Field("itemCount", &D::itemCount, Engine::Limits(0, 50)));
    }
};

struct WinStreakDataConfig {
    std::vector<WinStreakFeatureData> winStreakFeatureData;  // one row
    std::vector<WinStreakData> winStreakData;
    std::vector<BoosterByLevelData> boosterByLevelData;  // thrown in this order

    static constexpr auto Fields() {
        using Engine::Field;
        using D = WinStreakDataConfig;
        return Engine::FieldList(Field("winStreakFeatureData", &D::winStreakFeatureData),
                                 Field("winStreakData", &D::winStreakData),
                                 Field("boosterByLevelData", &D::boosterByLevelData));
    }
};

class WinStreakConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const WinStreakFeatureData& WinStreakFeature() const { return data_.winStreakFeatureData.front(); }
    const std::vector<BoosterByLevelData>& BoosterByLevel() const { return data_.boosterByLevelData; }

    int GetMaxWinStreakLevel() const;
    // The first row's for a level without a row.
    const WinStreakData& GetWinStreakData(int level) const;

    void ReplaceData(std::string_view json) override;

private:
    // Switched off until there is a table.
    WinStreakDataConfig data_{.winStreakFeatureData = {{}}, .winStreakData = {{}}};
};

// Where the rocket crosses the view (0 is its left and lower edge, 1 the right and upper one), and how far
// from the hole the boosters come down.
struct WinStreakSpawnParams {
    float startXPosNorm = -0.2f;
    float endXPosNorm = 1.2f;
    float yPosNorm = 0.25f;
    float depthFromCamera = 1.5f;
    float minX = 0, maxX = 0;
    float minY = 0, maxY = 0;
    float minZ = 0, maxZ = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using P = WinStreakSpawnParams;
        return Engine::FieldList(Field("startXPosNorm", &P::startXPosNorm),
                                 Field("endXPosNorm", &P::endXPosNorm), Field("yPosNorm", &P::yPosNorm),
                                 Field("depthFromCamera", &P::depthFromCamera), Field("minX", &P::minX),
                                 Field("maxX", &P::maxX), Field("minY", &P::minY), Field("maxY", &P::maxY),
                                 Field("minZ", &P::minZ), Field("maxZ", &P::maxZ));
    }
};

class WinStreakSpawnConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const WinStreakSpawnParams& SpawnParams() const { return spawnParams_; }

    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    WinStreakSpawnParams spawnParams_;
};

}  // namespace Features::WinStreak
