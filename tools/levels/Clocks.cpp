#include "levels/Clocks.h"

namespace Levels {

using enum Features::Level::LevelDifficulty;

float ClockFor(float robotSeconds, int position, Features::Level::LevelDifficulty difficulty) {
    // Nobody runs out of time in the first level, and hardly anybody in the next nine.
    if (position == 1) return 300;
    const bool isEarly = position > 0 && position <= 10;
    float share = difficulty == Insane     ? 1.6f
                  : difficulty == VeryHard ? 1.75f
                  : difficulty == Hard     ? 1.9f
                                           : 2.2f;
    float seconds = std::max(robotSeconds * (isEarly ? 3 : share), isEarly ? 90.0f : 60.0f);
    return 5 * std::ceil(seconds / 5);
}

}  // namespace Levels
