// What is scattered over every table besides the level's own things.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CollectableType.h"

namespace Engine {
class Random;
}
namespace Features::LevelConfiguration {
class LevelTableView;
struct CollectableData;
}  // namespace Features::LevelConfiguration

namespace Features::Level {

struct ObjectSpawnData {
    CollectableType collectableType{};
    int32_t unlockLevel = 1;  // the first level that has them
    int32_t count = 0;
    int32_t yPosition = 0;  // the height that they drop from
    float minScale = 1;
    float maxScale = 1;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = ObjectSpawnData;
        return Engine::FieldList(Field("collectableType", &D::collectableType, Engine::AsName),
                                 Field("unlockLevel", &D::unlockLevel), Field("count", &D::count),
                                 Field("yPosition", &D::yPosition), Field("minScale", &D::minScale),
                                 Field("maxScale", &D::maxScale));
    }
};

struct ObjectSpawnDataConfig {
    std::vector<ObjectSpawnData> objectSpawnDatas;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("objectSpawnDatas", &ObjectSpawnDataConfig::objectSpawnDatas));
    }
};

// So many, over the whole table.
std::vector<LevelConfiguration::CollectableData> Scatter(const ObjectSpawnData& row,
                                                         LevelConfiguration::LevelTableView& table,
                                                         Engine::Random& random);

class ObjectSpawnConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<ObjectSpawnData>& ObjectSpawnDatas() const { return configData_.objectSpawnDatas; }
    // The first row of the kind; null when there is none.
    const ObjectSpawnData* TryGet(CollectableType collectableType) const;
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    ObjectSpawnDataConfig configData_;
};

}  // namespace Features::Level
