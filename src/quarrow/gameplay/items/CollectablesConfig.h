// What each kind of thing is worth, how large it is and which icon shows it; and how many bombs a level
// leaves out for players who have lost it before.
#pragma once

#include <string>
#include <unordered_map>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CollectableType.h"

namespace Features::Level {

struct CollectablesData {
    CollectableType type{};
    std::string iconName;
    std::string iconResurrectName;
    int32_t cost = 0;                // experience for eating one
    int32_t size = 0;                // the hole's size from which it fits
    float defaultScaleOverride = 1;  // its length on the table

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("type", &CollectablesData::type, Engine::AsName),
                                 Field("iconName", &CollectablesData::iconName),
                                 Field("iconResurrectName", &CollectablesData::iconResurrectName),
                                 Field("cost", &CollectablesData::cost),
                                 Field("size", &CollectablesData::size),
                                 Field("defaultScaleOverride", &CollectablesData::defaultScaleOverride));
    }
};

struct BombReduceData {
    int32_t loseCount = 0;
    int32_t reduceCount = 0;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("loseCount", &BombReduceData::loseCount),
                                 Engine::Field("reduceCount", &BombReduceData::reduceCount));
    }
};

struct CollectablesDataConfig {
    std::vector<CollectablesData> config;
    std::vector<BombReduceData> bombReduceData;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("config", &CollectablesDataConfig::config),
                                 Engine::Field("bombReduceData", &CollectablesDataConfig::bombReduceData));
    }
};

class CollectablesConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<CollectablesData>& Rows() const { return configData_.config; }
    // Throws std::out_of_range for a kind without a row.
    const CollectablesData& Get(CollectableType type) const { return grouped_.at(type); }
    // Null for a kind without a row.
    const CollectablesData* TryGet(CollectableType type) const;
    void Add(const CollectablesData& row);
    // A kind without a row shows the picture of its own name.
    std::string IconName(CollectableType type) const;
    // For the popups before a loss.
    std::string ResurrectIconName(CollectableType type) const;

    // How many bombs a level leaves out that was lost so often: the row of that number, or the most of those
    // below it.
    int GetBombReduceCount(int currentLevelLoseCount) const;

    void ReplaceData(std::string_view json) override;
    void Initialize() override;

private:
    CollectablesDataConfig configData_;
    std::unordered_map<CollectableType, CollectablesData> grouped_;
};

}  // namespace Features::Level
