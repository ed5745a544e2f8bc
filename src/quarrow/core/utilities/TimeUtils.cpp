#include "quarrow/core/utilities/TimeUtils.h"

#include <fmt/format.h>

#include <cmath>
#include <optional>
#include <stdexcept>

namespace Infrastructure {
namespace {

std::function<std::string(std::string_view)> textSource;
std::optional<TimeLocalize> letters;

}  // namespace

const TimeLocalize& TimeLocalize::Letters() {
    if (!letters) {
        letters.emplace();
        if (textSource) {
            *letters = {textSource("utils_t_d"), textSource("utils_t_h"), textSource("utils_t_m"),
                        textSource("utils_t_s")};
        }
    }
    return *letters;
}

void TimeLocalize::SetSource(std::function<std::string(std::string_view)> getText) {
    textSource = std::move(getText);
    letters.reset();
}

namespace TimeUtils {
namespace {

struct Duration {
    int64_t totalHours;
    int64_t days, hours, minutes, seconds;

    explicit Duration(double value) {
        int64_t whole = std::llround(value * 1000) / 1000;
        totalHours = whole / 3600;
        days = whole / 86400;
        hours = totalHours % 24;
        minutes = whole / 60 % 60;
        seconds = whole % 60;
    }
};

// At least two digits, the sign aside.
std::string D2(int64_t number) {
    return fmt::format("{}{:02}", number < 0 ? "-" : "", std::abs(number));
}

std::string Lettered(std::string_view number, const std::string& letter, float lettersSizePerc) {
    return fmt::format("{}<size={}%>{}</size>", number, lettersSizePerc, letter);
}

DateTime AtTime(DateTime day, int hour, int minute, int second) {
    if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59) {
        throw std::out_of_range(fmt::format("{}:{}:{} is no time of day", hour, minute, second));
    }
    return day.Date().AddSeconds(hour * 3600 + minute * 60 + second);
}

int DaysFromTo(DayOfWeek from, DayOfWeek to) {
    return (static_cast<int>(to) - static_cast<int>(from) + 7) % 7;
}

}  // namespace

std::string GetTimeString(double seconds, std::string_view delimiter, bool trimFirstZero) {
    Duration time(seconds);
    auto first = [&](int64_t number) { return trimFirstZero ? std::to_string(number) : D2(number); };
    std::string minutes = time.totalHours > 0
                              ? fmt::format("{}{}{}", first(time.totalHours), delimiter, D2(time.minutes))
                              : first(time.minutes);
    return fmt::format("{}{}{}", minutes, delimiter, D2(time.seconds));
}

std::string GetTimeStringWithDays(double seconds, std::string_view delimiter) {
    Duration time(seconds);
    if (time.days <= 0) return GetTimeString(seconds, delimiter, false);
    return fmt::format("{}{}. {}{}{}{}{}", time.days, TimeLocalize::Letters().day, D2(time.hours), delimiter,
                       D2(time.minutes), delimiter, D2(time.seconds));
}

std::string GetTimeString(double seconds, float lettersSizePerc, bool isHHMMSSformat,
                          bool showMinorZeroValues) {
    Duration time(seconds);
    const TimeLocalize& letters = TimeLocalize::Letters();
    if (isHHMMSSformat) {
        std::string text =
            fmt::format("{} {} {} {}", D2(time.minutes), letters.minute, D2(time.seconds), letters.second);
        return time.totalHours > 0 ? fmt::format("{} {} {}", D2(time.totalHours), letters.hour, text) : text;
    }
    auto part = [&](std::string_view number, const std::string& letter) {
        return Lettered(number, letter, lettersSizePerc);
    };
    if (time.days > 0) {
        std::string text = part(std::to_string(time.days), letters.day);
        return time.hours > 0 ? text + " " + part(std::to_string(time.hours), letters.hour) : text;
    }
    // The smaller unit ends with a space, which labels rely on to stay centred.
    if (time.hours > 0) {
        std::string text = part(std::to_string(time.hours), letters.hour);
        if (!showMinorZeroValues && time.minutes <= 0) return text;
        return text + " " + part(D2(time.minutes), letters.minute) + " ";
    }
    if (time.minutes > 0) {
        std::string text = part(D2(time.minutes), letters.minute);
        if (!showMinorZeroValues && time.seconds <= 0) return text;
        return text + " " + part(D2(time.seconds), letters.second) + " ";
    }
    return part(D2(time.seconds), letters.second);
}

std::string GetTimeStringForWidget(double seconds) {
    return seconds < 86400 ? GetTimeString(seconds, ":", false) : GetTimeString(seconds, 100, false, true);
}

std::string GetStringFromDateTime(DateTime time) {
    return fmt::format("{:02}:{:02}:{:02} {:02}-{:02}-{:04}", time.Hour(), time.Minute(), time.Second(),
                       time.Day(), time.Month(), time.Year());
}

DateTime GetNextDay(DateTime checkTime, int targetHour, int targetMinute, int targetSecond) {
    DateTime next = AtTime(checkTime, targetHour, targetMinute, targetSecond);
    return next > checkTime ? next : next.AddDays(1);
}

DateTime GetNextMonthFirstDay(DateTime checkTime, int targetHour, int targetMinute, int targetSecond) {
    int year = checkTime.Year(), month = checkTime.Month();
    DateTime next = AtTime(DateTime(year, month, 1), targetHour, targetMinute, targetSecond);
    if (next > checkTime) return next;
    DateTime nextMonth = month == 12 ? DateTime(year + 1, 1, 1) : DateTime(year, month + 1, 1);
    return AtTime(nextMonth, targetHour, targetMinute, targetSecond);
}

DateTime GetNextWeekDay(DateTime checkDate, DayOfWeek targetDayOfWeek, int targetHour, int targetMinute,
                        int second, bool isIncludeCheckTime) {
    DateTime next = GetDayOfWeekFrom(checkDate, targetDayOfWeek, targetHour, targetMinute, second);
    bool isNext = isIncludeCheckTime ? next >= checkDate : next > checkDate;
    return isNext ? next : next.AddDays(7);
}

DateTime GetDayOfWeekFrom(DateTime fromDate, DayOfWeek targetDayOfWeek, int targetHour, int targetMinute,
                          int second) {
    return AtTime(fromDate, targetHour, targetMinute, second)
        .AddDays(DaysFromTo(fromDate.DayOfWeek(), targetDayOfWeek));
}

DateTime GetDayOfWeekBeforeOrEqual(DateTime fromDate, DayOfWeek targetDayOfWeek, int targetHour,
                                   int targetMinute, int second) {
    return AtTime(fromDate, targetHour, targetMinute, second)
        .AddDays(-DaysFromTo(targetDayOfWeek, fromDate.DayOfWeek()));
}

}  // namespace TimeUtils
}  // namespace Infrastructure
