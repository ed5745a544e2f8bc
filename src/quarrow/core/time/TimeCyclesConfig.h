// When days, weeks and months begin anew, in universal time. One row a cycle; features rest on each of them,
// so a cycle that a new table leaves out keeps the row that it had.
#pragma once

#include <vector>

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/TimeCycleType.h"

namespace Infrastructure {

struct TimeCycleData {
    TimeCycleType cycleType = TimeCycleType::Daily;
    int32_t targetHour = 0;
    int32_t targetMinute = 0;
    Engine::DayOfWeek targetDayOfWeek = Engine::DayOfWeek::Sunday;  // of the weekly ones

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("cycleType", &TimeCycleData::cycleType),
                                 Field("targetHour", &TimeCycleData::targetHour, Engine::Limits(0, 23)),
                                 Field("targetMinute", &TimeCycleData::targetMinute, Engine::Limits(0, 59)),
                                 Field("targetDayOfWeek", &TimeCycleData::targetDayOfWeek));
    }
};

struct TimeCycleDataConfig {
    std::vector<TimeCycleData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &TimeCycleDataConfig::datas));
    }
};

class TimeCyclesConfig final : public JsonConvertableConfig {
public:
    const std::vector<TimeCycleData>& Items() const { return configData_.datas; }
    void ReplaceData(std::string_view json) override;

private:
    TimeCycleDataConfig configData_;
};

}  // namespace Infrastructure
