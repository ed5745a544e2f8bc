#include "quarrow/gameplay/super_speed/SuperSpeedConfig.h"

#include "engine/json/Json.h"

namespace Features::SuperSpeed {
namespace {

struct SuperSpeedDataConfig {
    std::vector<SuperSpeedData> superSpeedData;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("superSpeedData", &SuperSpeedDataConfig::superSpeedData));
    }
};

}  // namespace

void SuperSpeedConfig::ReplaceData(std::string_view json) {
    auto config = Engine::FromJson<SuperSpeedDataConfig>(json);
    data_ = config.superSpeedData.size() == 1 ? config.superSpeedData.front() : SuperSpeedData{};
}

}  // namespace Features::SuperSpeed
