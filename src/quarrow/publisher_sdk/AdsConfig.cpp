/*
 * Reads the advertisement rules from JSON and keeps the first row.
 */
#include "quarrow/publisher_sdk/AdsConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {
namespace {

// Only the first row is read.
struct AdsDataConfig {
    std::vector<AdsData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &AdsDataConfig::datas));
    }
};

}  // namespace

void AdsConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<AdsDataConfig>(json);
    // Thrown before row_ is touched, so an empty list leaves the earlier rules in force.
    if (data.datas.empty()) throw std::invalid_argument("the rules of advertisements are missing");
    row_ = data.datas.front();
}

}  // namespace Infrastructure
