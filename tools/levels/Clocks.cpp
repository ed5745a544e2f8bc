#include "levels/Clocks.h"

#include <algorithm>
#include <cmath>

namespace Levels {

using enum Features::Level::LevelDifficulty;

float ClockFor(const PlayedLevel& played, const Aims& aims, int position,
               Features::Level::LevelDifficulty difficulty) {
    constexpr float FirstLevel = 300, Unplayed = 900;
    if (position == 1) return FirstLevel;  // it teaches how to steer
    if (played.seconds.empty()) return Unplayed;
    const bool isEarly = position > 0 && position <= 10;
    float tooSlow = isEarly                  ? aims.firstLevels
                    : difficulty == Insane   ? aims.insane
                    : difficulty == VeryHard ? aims.veryHard
                    : difficulty == Hard     ? aims.hard
                                             : aims.plain;
    auto last = static_cast<float>(played.seconds.size() - 1);
    auto slowest = static_cast<size_t>(std::lround(last * (1 - tooSlow)));
    // To the second: in steps of five, half of those who should run out of time would not.
    return std::max(static_cast<float>(played.seconds[slowest]), isEarly ? 90.0f : 45.0f);
}

}  // namespace Levels
