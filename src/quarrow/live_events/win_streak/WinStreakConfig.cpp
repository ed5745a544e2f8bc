#include "quarrow/live_events/win_streak/WinStreakConfig.h"

#include "quarrow/core/config/TableRules.h"

namespace Features::WinStreak {

int WinStreakConfig::GetMaxWinStreakLevel() const {
    int highest = 0;
    for (const WinStreakData& row : data_.winStreakData) highest = std::max(highest, row.lvl);
    return highest;
}

const WinStreakData& WinStreakConfig::GetWinStreakData(int level) const {
    auto row = std::ranges::find(data_.winStreakData, level, &WinStreakData::lvl);
    return row == data_.winStreakData.end() ? data_.winStreakData.front() : *row;
}

void WinStreakConfig::ReplaceData(std::string_view json) {
    auto check = [](const WinStreakDataConfig& data) {
        const WinStreakFeatureData& feature = data.winStreakFeatureData.front();
        if (data.winStreakData.empty()) throw std::invalid_argument("a win streak needs at least one level");
        if (feature.isMultiplierEnabled && feature.rewardMultiplier < 1)
            throw std::invalid_argument("\"rewardMultiplier\" has to be 1 or more");
    };
    data_ = Infrastructure::ReadFeatureTable(json, data_, &WinStreakDataConfig::winStreakFeatureData,
                                             &WinStreakFeatureData::isFeatureEnabled, check);
}

void WinStreakSpawnConfig::ReplaceData(std::string_view json) {
    spawnParams_ = Engine::FromJson<WinStreakSpawnParams>(json);
}

}  // namespace Features::WinStreak
