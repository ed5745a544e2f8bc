// Rewards as texts: read from tables and letters, and named for analytics.
#pragma once

#include <optional>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/economy/rewards/ComplexReward.h"

namespace Features::Economy {

namespace RewardUtils {

// Nothing when the text is empty; also, with an error in the log, when it can't be read.
template <class T = ComplexReward>
std::optional<T> ConvertFromJson(std::string_view json) {
    if (json.empty()) return std::nullopt;
    try {
        return Engine::FromJson<T>(json, Engine::JsonStyle::Reward);
    } catch (const std::exception& error) {
        Engine::Log::Error("Error of deserialization JSON: {}", error.what());
        return std::nullopt;
    }
}

}  // namespace RewardUtils

namespace AnalyticsRewardJsonCreator {

// [{"reward_id":"Coins","amount":500},{"reward_id":"BonusClock","minutes":30}]
std::string CreateJson(const ComplexReward& reward);

}  // namespace AnalyticsRewardJsonCreator

}  // namespace Features::Economy
