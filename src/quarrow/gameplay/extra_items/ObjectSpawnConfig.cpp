#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"

#include "engine/base/Random.h"
#include "engine/json/Json.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/table/LevelTableView.h"

namespace Features::Level {

std::vector<LevelConfiguration::CollectableData> Scatter(const ObjectSpawnData& row,
                                                         LevelConfiguration::LevelTableView& table,
                                                         Engine::Random& random) {
    std::vector<LevelConfiguration::CollectableData> scattered;
    for (int i = 0; i < row.count; ++i) {
        Engine::Vec3 place = table.GetRandomPoint(true);
        place.y = static_cast<float>(row.yPosition);
        scattered.push_back(
            {row.collectableType, place, {}, Engine::Vec3(random.Range(row.minScale, row.maxScale))});
    }
    return scattered;
}

const ObjectSpawnData* ObjectSpawnConfig::TryGet(CollectableType collectableType) const {
    auto row =
        std::ranges::find(configData_.objectSpawnDatas, collectableType, &ObjectSpawnData::collectableType);
    return row == configData_.objectSpawnDatas.end() ? nullptr : &*row;
}

void ObjectSpawnConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<ObjectSpawnDataConfig>(json);
}

}  // namespace Features::Level
