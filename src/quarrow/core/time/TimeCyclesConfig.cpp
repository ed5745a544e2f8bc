#include "quarrow/core/time/TimeCyclesConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void TimeCyclesConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<TimeCycleDataConfig>(json);
    for (const TimeCycleData& row : configData_.datas) {
        if (!std::ranges::count(data.datas, row.cycleType, &TimeCycleData::cycleType))
            data.datas.push_back(row);
    }
    configData_ = std::move(data);
}

}  // namespace Infrastructure
