#include "quarrow/live_events/season_pass/SeasonPassConfig.h"

#include "engine/json/Json.h"

namespace Features::SeasonPass {

void SeasonPassConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<SeasonPassFeatureDataConfig>(json);
    if (data.featureData.empty() || data.bonusBankData.empty() || data.rewards.empty())
        throw std::invalid_argument("a season pass needs its switch, a bonus bank and steps");
    if (data.bonusBankData.front().convertValue <= 0)
        throw std::invalid_argument("a step of the bonus bank has to take points");
    std::ranges::sort(data.rewards, {}, &SeasonPassRewardData::stepNumber);
    configData_ = std::move(data);
}

}  // namespace Features::SeasonPass
