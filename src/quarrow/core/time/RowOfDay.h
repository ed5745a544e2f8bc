// Tables of a week: each row holds from its `startDay` to the end of its `endDay`, also over a weekend.
//
//     if (auto today = FindRowOfDay(config_.TrackData(), beginOfToday)) Begin(*today.row, today.endDate);
#pragma once

#include <algorithm>
#include <vector>

#include "quarrow/core/utilities/TimeUtils.h"

namespace Infrastructure {

template <class Row>
struct RowOfDay {
    const Row* row = nullptr;  // none holds on that day
    Engine::DateTime endDate;

    explicit operator bool() const { return row; }
};

template <class Row>
RowOfDay<Row> FindRowOfDay(const std::vector<Row>& rows, Engine::DateTime beginOfDay) {
    const int weekday = static_cast<int>(beginOfDay.DayOfWeek());
    auto row = std::ranges::find_if(rows, [weekday](const Row& days) {
        return TimeUtils::IsBetween(weekday, static_cast<int>(days.startDay), static_cast<int>(days.endDay));
    });
    if (row == rows.end()) return {};
    const int daysLeft = (static_cast<int>(row->endDay) - weekday + 7) % 7;
    return {&*row, beginOfDay.AddDays(daysLeft + 1)};
}

}  // namespace Infrastructure
