#include "quarrow/live_events/win_streak/WinStreakConfig.h"

#include "engine/json/Json.h"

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
    auto data = Engine::FromJson<WinStreakDataConfig>(json);
    if (data.winStreakFeatureData.empty() || data.winStreakData.empty())
        throw std::invalid_argument("a win streak needs its switch and at least one level");
    data_ = std::move(data);
}

}  // namespace Features::WinStreak
