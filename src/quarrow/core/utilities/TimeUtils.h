// The texts of every countdown, and the next moments at which days, weeks and months begin anew.
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"

namespace Infrastructure {

// The letters after the numbers: asked for once, when the first text needs one, and kept for the rest of the
// run.
struct TimeLocalize {
    std::string day = "d";
    std::string hour = "h";
    std::string minute = "m";
    std::string second = "s";

    static const TimeLocalize& Letters();
    // Where the texts of a key come from. Without it the letters are English.
    static void SetSource(std::function<std::string(std::string_view key)> getText);
};

namespace TimeUtils {

using Engine::DateTime;
using Engine::DayOfWeek;

constexpr double WEEK_SECONDS = 604800;

// "MM:SS", from an hour on "HH:MM:SS"; hours may pass 23.
std::string GetTimeString(double seconds, std::string_view delimiter, bool trimFirstZero);
// As above, from a day on "2d. 05:03:09".
std::string GetTimeStringWithDays(double seconds, std::string_view delimiter);
// The two largest units with small letters: "2d 5h". The letters have `lettersSizePerc` of the numbers' size.
// `isHHMMSSformat` shows every unit instead, "05 h 03 m 09 s", without sizes.
std::string GetTimeString(double seconds, float lettersSizePerc, bool isHHMMSSformat,
                          bool showMinorZeroValues);
// A clock below a day, days and hours above.
std::string GetTimeStringForWidget(double seconds);
// "18:40:27 22-12-2026"
std::string GetStringFromDateTime(DateTime time);

// The next such moment after `checkTime`. An hour, minute or second that no clock shows is a
// std::out_of_range.
DateTime GetNextDay(DateTime checkTime, int targetHour, int targetMinute, int targetSecond);
DateTime GetNextMonthFirstDay(DateTime checkTime, int targetHour, int targetMinute, int targetSecond);
// With `isIncludeCheckTime` a moment equal to `checkDate` counts as next.
DateTime GetNextWeekDay(DateTime checkDate, DayOfWeek targetDayOfWeek, int targetHour, int targetMinute,
                        int second, bool isIncludeCheckTime);
// That weekday on or after, on or before the day of `fromDate`; the time of that day doesn't count.
DateTime GetDayOfWeekFrom(DateTime fromDate, DayOfWeek targetDayOfWeek, int targetHour, int targetMinute,
                          int second);
DateTime GetDayOfWeekBeforeOrEqual(DateTime fromDate, DayOfWeek targetDayOfWeek, int targetHour,
                                   int targetMinute, int second);

// A range that may run over the end, as weekdays from Friday to Monday do.
constexpr bool IsBetween(int check, int start, int end) {
    return start <= end ? start <= check && check <= end : check >= start || check <= end;
}

}  // namespace TimeUtils
}  // namespace Infrastructure
