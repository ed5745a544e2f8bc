#include "quarrow/core/time/DateTimeServiceConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void DateTimeServiceConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<DateTimeServiceDataConfig>(json);
    if (data.datas.empty()) throw std::invalid_argument("the time service needs its row");
    configData_ = std::move(data);
}

}  // namespace Infrastructure
