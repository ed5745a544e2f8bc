#include "quarrow/core/localization/LocalizationConfig.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"

namespace Infrastructure {

void LocalizationConfig::ReplaceData(std::string_view json) {
    configData_ = Engine::FromJson<LocalizationDataConfig>(json);
}

void LocalizationConfig::Initialize() {
    cached_.clear();
    for (const LocalizationData& row : configData_.datas) {
        if (!cached_.emplace(row.key, row).second) Engine::Log::Error("Duplicate key {}!", row.key);
    }
}

const LocalizationData* LocalizationConfig::TryGet(std::string_view key) const {
    auto found = cached_.find(std::string(key));
    return found == cached_.end() ? nullptr : &found->second;
}

}  // namespace Infrastructure
