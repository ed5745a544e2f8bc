#include "quarrow/economy/boosters/BoosterConfig.h"

#include <set>

#include "quarrow/core/config/TableRules.h"

namespace Features::Boosters {

void BoosterConfig::ReplaceData(std::string_view json) {
    using enum BoosterType;
    auto data = Engine::FromJson<StartBoosterDataConfig>(json);
    if (data.common.empty()) data.common.emplace_back();
    std::set<BoosterType> listed;
    auto keep = [&listed](auto& rows, std::string_view list, const std::set<BoosterType>& fitting) {
        Infrastructure::LeaveOutRows(rows, list, [&](const auto& row) -> std::string {
            if (!fitting.contains(row.type)) return Engine::EnumName(row.type) + " doesn't belong here";
            return listed.insert(row.type).second ? "" : Engine::EnumName(row.type) + " is listed twice";
        });
    };
    keep(data.preBoosters, "preBoosters", {BonusClock, BoostBottle});
    keep(data.inGameBoosters, "inGameBoosters", {TimeFreeze, SizeBooster, ObjectFinder, SuperMagnet});
    keep(data.winStreakBoosters, "winStreakBoosters", {BonusClockWinStreak, BoostBottleWinStreak});
    data_ = std::move(data);
}

}  // namespace Features::Boosters
