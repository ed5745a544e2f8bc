// A whole game without a window, in which the robot plays one level once.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "stand_ins/player/Player.h"

namespace Robot {

using StandIns::Manner;

struct Outcome {
    bool isWon = false;
    bool isBombed = false;
    float seconds = 0;
    int holeSize = 0;
    std::vector<std::string> left;  // of the tasks, and where
};

// A shipped level by its id; it gets all the time that it may need. `seed` makes one try differ from another.
Outcome Play(const std::string& levelId, uint64_t seed, const Manner& manner = {});

}  // namespace Robot
