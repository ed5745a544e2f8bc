#include "levels/Clocks.h"

namespace Levels {

using enum Features::Level::LevelDifficulty;

float ClockFor(float robotSeconds, int position, Features::Level::LevelDifficulty difficulty) {
    // Nobody runs out of time in the first level, and hardly anybody in the next nine.
    if (position == 1) return 300;
    float share = difficulty == Insane     ? 1.45f
                  : difficulty == VeryHard ? 1.6f
                  : difficulty == Hard     ? 1.8f
                                           : 2.1f;
    if (position > 0 && position <= 10) share = std::max(share, 3.6f - 0.15f * static_cast<float>(position));
    return 5 * std::ceil(std::max(45.0f, robotSeconds * share) / 5);
}

}  // namespace Levels
