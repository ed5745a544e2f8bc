#include "quarrow/core/utilities/Timer.h"

#include <fmt/format.h>

#include <cmath>

namespace Infrastructure {

std::string Timer::ToString() const {
    float seconds = timeCounter_ / UnitFactor();
    auto whole = static_cast<int64_t>(seconds);
    auto pair = [](int64_t large, const char* largeName, int64_t small, const char* smallName) {
        return fmt::format("Time rest: {}{}{}{}", large, largeName, small, smallName);
    };
    if (whole >= 86400) return pair(whole / 86400, "d", whole / 3600 % 24, "h");
    if (whole >= 3600) return pair(whole / 3600, "h", whole / 60 % 60, "m");
    if (whole >= 60) return pair(whole / 60, "m", whole % 60, "s");
    return fmt::format("Time rest: {:g}s", std::nearbyint(seconds * 100) / 100);
}

}  // namespace Infrastructure
