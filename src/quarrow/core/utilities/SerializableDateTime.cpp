#include "quarrow/core/utilities/SerializableDateTime.h"

#include <fmt/format.h>

#include <chrono>
#include <stdexcept>

namespace Infrastructure {

using Engine::DateTime;

namespace {

constexpr int64_t TicksPerMillisecond = DateTime::TicksPerSecond / 1000;

bool IsOnTheCalendar(const SerializableDateTime& value) {
    using namespace std::chrono;
    return value.years >= 1 && value.years <= 9999 && value.month >= 1 && value.month <= 12 &&
           value.day >= 1 && value.day <= 31 && (year(value.years) / value.month / value.day).ok();
}

bool IsOnTheClock(const SerializableDateTime& value) {
    auto isBelow = [](int32_t number, int32_t end) { return number >= 0 && number < end; };
    return isBelow(value.hour, 24) && isBelow(value.minute, 60) && isBelow(value.second, 60) &&
           isBelow(value.millisecond, 1000);
}

}  // namespace

DateTime ToDateTime(const SerializableDateTime& value, double localOffset) {
    if (!IsOnTheCalendar(value) || !IsOnTheClock(value)) {
        throw std::out_of_range(fmt::format("{}-{}-{} {}:{}:{}.{} is no moment", value.years, value.month,
                                            value.day, value.hour, value.minute, value.second,
                                            value.millisecond));
    }
    DateTime second(value.years, value.month, value.day, value.hour, value.minute, value.second);
    DateTime time(second.Ticks() + value.millisecond * TicksPerMillisecond);
    return value.kind == DateTimeKind::Local ? time.AddSeconds(-localOffset) : time;
}

SerializableDateTime ToSerializableDateTime(DateTime time) {
    int64_t part = time.Ticks() - time.WholeUnixSeconds() * DateTime::TicksPerSecond;
    return {.hour = time.Hour(),
            .minute = time.Minute(),
            .second = time.Second(),
            .day = time.Day(),
            .month = time.Month(),
            .years = time.Year(),
            .millisecond = static_cast<int32_t>(part / TicksPerMillisecond),
            .kind = DateTimeKind::Utc};
}

SerializableDateTime Add(const SerializableDateTime& value, double seconds) {
    SerializableDateTime later = ToSerializableDateTime(ToDateTime(value).AddSeconds(seconds));
    later.kind = value.kind;
    return later;
}

}  // namespace Infrastructure
