#include "quarrow/live_events/season_pass/SeasonPassConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::SeasonPass {

void SeasonPassConfig::ReplaceData(std::string_view json) {
    auto check = [](const SeasonPassFeatureDataConfig& data) {
        if (data.bonusBankData.empty() || data.rewards.empty())
            throw std::invalid_argument("a season pass needs a bonus bank and steps");
        constexpr int MaxStepNumber = 1000;  // each is an analytics event
        for (const SeasonPassRewardData& step : data.rewards) {
            if (step.stepNumber < 0 || step.stepNumber > MaxStepNumber)
                throw std::invalid_argument("a step's number (\"sn\") has to lie between 0 and 1000");
        }
        if (data.bonusBankData.front().convertValue <= 0)
            throw std::invalid_argument("a step of the bonus bank has to take points");
    };
    auto data = Infrastructure::ReadFeatureTable(json, configData_, &SeasonPassFeatureDataConfig::featureData,
                                                 &SeasonPassFeatureData::isEnabled, check);
    std::ranges::sort(data.rewards, {}, &SeasonPassRewardData::stepNumber);
    configData_ = std::move(data);
}

}  // namespace Features::SeasonPass
