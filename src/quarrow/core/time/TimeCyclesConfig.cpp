#include "quarrow/core/time/TimeCyclesConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Infrastructure {

void TimeCyclesConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<TimeCycleDataConfig>(json);
    KeepRows(data.datas, configData_.datas, &TimeCycleData::cycleType);
    configData_ = std::move(data);
}

}  // namespace Infrastructure
