// Developers' switches. Nothing in the game uses them yet: they wait for a panel that sets them.
#pragma once

#include <string>

namespace Infrastructure {

struct CheatState {
    std::string forceLevelId;  // the next level, in place of the order's
    bool popupsOnAppStartPause = false;
    bool tutorialPaused = false;
};

}  // namespace Infrastructure
