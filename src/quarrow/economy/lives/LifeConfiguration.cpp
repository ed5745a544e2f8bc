#include "quarrow/economy/lives/LifeConfiguration.h"

#include "engine/json/Json.h"

namespace Features::Economy {
namespace {

struct LifeUiData {
    bool rewardedLifeEnabled = false;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("rewardedLifeEnabled", &LifeUiData::rewardedLifeEnabled));
    }
};
// Only the first row is read.
struct LifeUiDataConfig {
    std::vector<LifeUiData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &LifeUiDataConfig::datas));
    }
};

}  // namespace

void LifeConfiguration::ReplaceData(std::string_view json) {
    auto rules = Engine::FromJson<LifeRules>(json);
    if (rules.lifeCooldownSec <= 0) throw std::invalid_argument("lives need some time to come back");
    rules_ = rules;
}

void LifeUiConfiguration::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<LifeUiDataConfig>(json);
    rewardedLifeEnabled_ = !data.datas.empty() && data.datas.front().rewardedLifeEnabled;
}

}  // namespace Features::Economy
