// A moment in universal time, in steps of 100 ns since 1970, and the device's clock that tells it.
#pragma once

#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"

namespace Engine {

ENGINE_ENUM(DayOfWeek, int32_t, Sunday = 0, Monday, Tuesday, Wednesday, Thursday, Friday, Saturday);

class DateTime {
public:
    static constexpr int64_t TicksPerSecond = 10'000'000;

    constexpr DateTime() = default;
    constexpr explicit DateTime(int64_t ticks) : ticks_(ticks) {}
    DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);

    static constexpr DateTime FromUnixSeconds(double seconds) {
        return DateTime(static_cast<int64_t>(seconds * TicksPerSecond));
    }
    // "2026-12-22T18:40:27Z", with fractions and offsets; a date alone is its midnight.
    static std::optional<DateTime> Parse(std::string_view iso8601);

    constexpr int64_t Ticks() const { return ticks_; }
    constexpr double UnixSeconds() const { return static_cast<double>(ticks_) / TicksPerSecond; }
    constexpr int64_t WholeUnixSeconds() const { return Floor(ticks_, TicksPerSecond); }

    int Year() const;
    int Month() const;
    int Day() const;
    int Hour() const { return static_cast<int>(SecondOfDay() / 3600); }
    int Minute() const { return static_cast<int>(SecondOfDay() / 60 % 60); }
    int Second() const { return static_cast<int>(SecondOfDay() % 60); }
    Engine::DayOfWeek DayOfWeek() const;
    // Midnight of the same day.
    DateTime Date() const { return DateTime(Floor(ticks_, TicksPerSecond * 86400) * TicksPerSecond * 86400); }

    constexpr DateTime AddSeconds(double seconds) const {
        return DateTime(ticks_ + static_cast<int64_t>(seconds * TicksPerSecond));
    }
    constexpr DateTime AddDays(double days) const { return AddSeconds(days * 86400); }

    std::string ToIso8601() const;

    constexpr auto operator<=>(const DateTime&) const = default;

private:
    static constexpr int64_t Floor(int64_t value, int64_t unit) {
        return value >= 0 ? value / unit : -((-value + unit - 1) / unit);
    }
    int64_t SecondOfDay() const { return WholeUnixSeconds() - Floor(WholeUnixSeconds(), 86400) * 86400; }

    int64_t ticks_ = 0;
};

// Seconds from `b` to `a`.
constexpr double operator-(DateTime a, DateTime b) {
    return static_cast<double>(a.Ticks() - b.Ticks()) / DateTime::TicksPerSecond;
}

// What the phone believes the time to be. Handed in, so that a test moves it by hand.
class DeviceClock {
public:
    virtual ~DeviceClock() = default;
    virtual DateTime UtcNow() const = 0;
    // Seconds to add to universal time for the player's own.
    virtual double LocalOffset() const = 0;
};

class SystemClock final : public DeviceClock {
public:
    DateTime UtcNow() const override;
    double LocalOffset() const override;
};

// Stands still until it is moved.
class ManualClock final : public DeviceClock {
public:
    explicit ManualClock(DateTime now = DateTime(2026, 1, 5, 12)) : now_(now) {}
    DateTime UtcNow() const override { return now_; }
    double LocalOffset() const override { return 0; }
    void Advance(double seconds) { now_ = now_.AddSeconds(seconds); }
    void Set(DateTime now) { now_ = now; }

private:
    DateTime now_;
};

}  // namespace Engine
