// The race for points: from which level it runs, what a won level gives, and what there is to win on the way
// and at its end.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Competition {

struct CompetitionFeatureData {
    bool isEnabled = false;
    int32_t showWidgetLevel = 0;
    int32_t unlockLevel = 0;
    int32_t giveCountPerLevel = 0;
    bool isMultiplierEnabled = false;
    std::string leaderboardName;                // of the game server
    int32_t leaderboardCount = 0;               // rows that are asked for and shown
    float connectToNewLeaderboardDelaySec = 3;  // after the last race
    bool isDebugLog = false;                    // of what goes to analytics
    bool isCheckInternetConnect = true;         // off: the connection counts as there
    int32_t connectCheckTimeoutMs = 2000;
    std::string connectCheckUrl;  // empty: the game's usual one

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CompetitionFeatureData;
        return Engine::FieldList(
            Field("en", &D::isEnabled), Field("swv", &D::showWidgetLevel), Field("lv", &D::unlockLevel),
            Field("count", &D::giveCountPerLevel), Field("enMulti", &D::isMultiplierEnabled),
            Field("lname", &D::leaderboardName), Field("lcount", &D::leaderboardCount),
            Field("cDelay", &D::connectToNewLeaderboardDelaySec), Field("debug", &D::isDebugLog),
            Field("icCheck", &D::isCheckInternetConnect), Field("icTimeout", &D::connectCheckTimeoutMs),
            Field("icUrl", &D::connectCheckUrl));
    }
};

struct CompetitionMultiplierData {
    int32_t value = 0;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("val", &CompetitionMultiplierData::value));
    }
};

struct CompetitionRewardTrackData {
    int32_t stepNumber = 0;
    int32_t collectCount = 0;  // on top of the step before
    std::string rewardJson;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CompetitionRewardTrackData;
        return Engine::FieldList(Field("sn", &D::stepNumber), Field("cc", &D::collectCount),
                                 Field("rj", &D::rewardJson));
    }
};

struct CompetitionServerRewardData {
    std::string rewardJson;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("rj", &CompetitionServerRewardData::rewardJson));
    }
};

struct CompetitionDataConfig {
    std::vector<CompetitionFeatureData> featureData;         // one row
    std::vector<CompetitionMultiplierData> multiplierData;   // by wins in a row; the last one stays
    std::vector<CompetitionRewardTrackData> rewardTracks;    // in the order of their steps
    std::vector<CompetitionServerRewardData> serverRewards;  // of the first place, the second and so on

    static constexpr auto Fields() {
        using Engine::Field;
        using D = CompetitionDataConfig;
        return Engine::FieldList(
            Field("featureData", &D::featureData), Field("multiplierData", &D::multiplierData),
            Field("rewardTracks", &D::rewardTracks), Field("serverRewards", &D::serverRewards));
    }
};

class CompetitionConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const CompetitionFeatureData& Feature() const { return configData_.featureData.front(); }
    const std::vector<CompetitionMultiplierData>& Multipliers() const { return configData_.multiplierData; }
    const std::vector<CompetitionRewardTrackData>& RewardTracks() const { return configData_.rewardTracks; }
    const std::vector<CompetitionServerRewardData>& ServerRewards() const {
        return configData_.serverRewards;
    }

    void ReplaceData(std::string_view json) override;

private:
    CompetitionDataConfig configData_{.featureData = {{}}};  // switched off until there is a table
};

}  // namespace Features::Competition
