#include "quarrow/economy/boosters/BoosterConfig.h"

#include <set>

#include "engine/json/Json.h"

namespace Features::Boosters {

void BoosterConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<StartBoosterDataConfig>(json);
    if (data.common.empty()) data.common.emplace_back();
    std::set<BoosterType> types;
    for (const auto* rows : {&data.preBoosters, &data.inGameBoosters}) {
        for (const BoosterData& row : *rows) {
            if (!types.insert(row.type).second)
                throw std::invalid_argument(fmt::format("{} is listed twice", Engine::EnumName(row.type)));
        }
    }
    data_ = std::move(data);
}

}  // namespace Features::Boosters
