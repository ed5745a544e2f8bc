#include "quarrow/gameplay/extra_collectables/ExtraItemsUIConfig.h"

#include "engine/json/Json.h"

namespace Features::Level {

const ExtraItemsUIData* ExtraItemsUIConfig::TryGetData(CollectableType collectableType) const {
    auto row = std::ranges::find(configData_.datas, collectableType, &ExtraItemsUIData::collectableType);
    return row == configData_.datas.end() ? nullptr : &*row;
}

void ExtraItemsUIConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<ExtraCollectableUIDataConfig>(json);
}

}  // namespace Features::Level
