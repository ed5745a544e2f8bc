// The weekly reward track: on which days which ladder of rewards stands, and which treats are collected for
// it.
#pragma once

#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CollectableType.h"

namespace Features::RewardTrack {

struct RewardTrackFeatureData {
    bool isEnabled = false;
    int32_t unlockLevel = 0;
    int32_t spawnCount = 0;  // treats in each level
    int32_t spawnYPos = 0;
    float minScale = 1;
    float maxScale = 1;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = RewardTrackFeatureData;
        return Engine::FieldList(Field("isEnabled", &D::isEnabled), Field("unlockLevel", &D::unlockLevel),
                                 Field("spawnCount", &D::spawnCount, Engine::Limits(0, 500)),
                                 Field("spawnYPos", &D::spawnYPos), Field("minScale", &D::minScale),
                                 Field("maxScale", &D::maxScale));
    }
};

// Friday to Monday runs over the week's end.
struct RewardTrackData {
    int32_t id = 0;
    Engine::DayOfWeek startDay{};
    Engine::DayOfWeek endDay{};

    static constexpr auto Fields() {
        using Engine::Field;
        using D = RewardTrackData;
        return Engine::FieldList(Field("id", &D::id), Field("startDay", &D::startDay),
                                 Field("endDay", &D::endDay));
    }
};

struct RewardTargetData {
    Level::CollectableType item{};
    std::string themeImageName;  // on the page of a track that wants it

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("item", &RewardTargetData::item),
                                 Engine::Field("themeImageName", &RewardTargetData::themeImageName));
    }
};

struct RewardTrackRewardData {
    int32_t id = 0;  // of the track
    int32_t stepNumber = 0;
    int32_t collectCount = 0;  // on top of the step before
    std::string rewardJson;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = RewardTrackRewardData;
        return Engine::FieldList(Field("id", &D::id), Field("sn", &D::stepNumber),
                                 Field("cc", &D::collectCount), Field("rj", &D::rewardJson));
    }
};

struct RewardTrackDataConfig {
    std::vector<RewardTrackFeatureData> feature;  // one row
    std::vector<RewardTrackData> trackData;
    std::vector<RewardTargetData> targets;  // one after another, a new one with each track
    std::vector<RewardTrackRewardData> rewards;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = RewardTrackDataConfig;
        return Engine::FieldList(Field("feature", &D::feature), Field("trackData", &D::trackData),
                                 Field("targets", &D::targets), Field("rewards", &D::rewards));
    }
};

class RewardTrackConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const RewardTrackFeatureData& Feature() const { return data_.feature.front(); }
    const std::vector<RewardTrackData>& TrackData() const { return data_.trackData; }
    const std::vector<RewardTargetData>& Targets() const { return data_.targets; }
    // In the order of their steps.
    std::vector<RewardTrackRewardData> GetRewards(int trackId) const;

    void ReplaceData(std::string_view json) override;

private:
    // Switched off until there is a table.
    RewardTrackDataConfig data_{.feature = {{}}, .targets = {{}}};
};

}  // namespace Features::RewardTrack
