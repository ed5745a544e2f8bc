#include "quarrow/core/config/SystemSettingsConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void SystemSettingsConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<SettingsDataConfig>(json);
    if (data.datas.empty()) throw std::invalid_argument("the system settings need their row");
    configData_ = std::move(data);
}

}  // namespace Infrastructure
