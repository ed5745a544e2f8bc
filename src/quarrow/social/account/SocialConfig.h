// Which of the game's online features are on, and from which level.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Social {

struct SocialFeatureData {
    bool isFeatureEnabled = false;  // off: the device never logs in
    bool isCloudSaveEnabled = false;
    int32_t unlockLevel = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using S = SocialFeatureData;
        return Engine::FieldList(Field("isFeatureEnabled", &S::isFeatureEnabled),
                                 Field("isCloudSaveEnabled", &S::isCloudSaveEnabled),
                                 Field("unlockLevel", &S::unlockLevel));
    }
};

struct LeaderboardData {
    float topUpdateCooldownSec = 60;  // between two looks at the others' scores

    static constexpr auto Fields() {
        return Engine::FieldList(
            Engine::Field("topUpdateCooldownSec", &LeaderboardData::topUpdateCooldownSec));
    }
};

struct SocialDataConfig {
    std::vector<SocialFeatureData> feature;
    std::vector<LeaderboardData> leaderboard;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("feature", &SocialDataConfig::feature),
                                 Engine::Field("leaderboard", &SocialDataConfig::leaderboard));
    }
};

class SocialConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // Everything is off until there is a table.
    const SocialFeatureData& Feature() const { return configData_.feature.front(); }
    const LeaderboardData& Leaderboard() const { return configData_.leaderboard.front(); }
    void ReplaceData(std::string_view json) override;

private:
    SocialDataConfig configData_{{{}}, {{}}};
};

}  // namespace Features::Social
