#include "engine/base/DateTime.h"

#include <fmt/format.h>

#include <chrono>
#include <cstdio>
#include <ctime>

namespace Engine {
namespace {

using namespace std::chrono;

year_month_day Calendar(DateTime time) {
    return year_month_day(sys_days(days(time.Date().WholeUnixSeconds() / 86400)));
}

}  // namespace

DateTime::DateTime(int y, int m, int d, int hour, int minute, int second) {
    int64_t day =
        sys_days(year(y) / month(static_cast<unsigned>(m)) / std::chrono::day(static_cast<unsigned>(d)))
            .time_since_epoch()
            .count();
    ticks_ = (((day * 24 + hour) * 60 + minute) * 60 + second) * TicksPerSecond;
}

int DateTime::Year() const {
    return static_cast<int>(Calendar(*this).year());
}
int DateTime::Month() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(*this).month()));
}
int DateTime::Day() const {
    return static_cast<int>(static_cast<unsigned>(Calendar(*this).day()));
}

Engine::DayOfWeek DateTime::DayOfWeek() const {
    int64_t day = Date().WholeUnixSeconds() / 86400;  // 1970 began on a Thursday
    return static_cast<Engine::DayOfWeek>(((day + 4) % 7 + 7) % 7);
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
    std::string copy(text);
    int y = 0, m = 0, d = 0, hour = 0, minute = 0, second = 0, used = 0;
    if (std::sscanf(copy.c_str(), "%4d-%2d-%2d%n", &y, &m, &d, &used) != 3 || used != 10) return std::nullopt;
    year_month_day date =
        year(y) / month(static_cast<unsigned>(m)) / std::chrono::day(static_cast<unsigned>(d));
    if (!date.ok()) return std::nullopt;
    const char* rest = copy.c_str() + used;
    int64_t fraction = 0;
    double offset = 0;
    if (*rest == 'T' || *rest == ' ') {
        if (std::sscanf(rest + 1, "%2d:%2d:%2d%n", &hour, &minute, &second, &used) != 3 || used != 8)
            return std::nullopt;
        if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59)
            return std::nullopt;
        rest += 1 + used;
        if (*rest == '.') {
            ++rest;
            int64_t unit = TicksPerSecond / 10;
            for (; *rest >= '0' && *rest <= '9'; ++rest, unit /= 10) fraction += (*rest - '0') * unit;
        }
        if (*rest == 'Z') {
            ++rest;
        } else if (*rest == '+' || *rest == '-') {
            int offsetHours = 0, offsetMinutes = 0;
            if (std::sscanf(rest + 1, "%2d:%2d%n", &offsetHours, &offsetMinutes, &used) != 2)
                return std::nullopt;
            offset = (*rest == '-' ? -1 : 1) * (offsetHours * 3600 + offsetMinutes * 60);
            rest += 1 + used;
        }
    }
    if (*rest != 0) return std::nullopt;
    return DateTime(DateTime(y, m, d, hour, minute, second).ticks_ + fraction).AddSeconds(-offset);
}

std::string DateTime::ToIso8601() const {
    std::string text = fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}", Year(), Month(), Day(), Hour(),
                                   Minute(), Second());
    int64_t fraction = ticks_ - WholeUnixSeconds() * TicksPerSecond;
    if (fraction != 0) {
        text += fmt::format(".{:07}", fraction);
        while (text.back() == '0') text.pop_back();
    }
    return text + "Z";
}

DateTime SystemClock::UtcNow() const {
    return DateTime(duration_cast<nanoseconds>(system_clock::now().time_since_epoch()).count() / 100);
}

double SystemClock::LocalOffset() const {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return static_cast<double>(local.tm_gmtoff);
}

}  // namespace Engine
