// What a developer has bent for a trial.
#pragma once

#include <string>

namespace Infrastructure {

struct CheatState {
    std::string forceLevelId;  // the next level, whatever the order says
    bool popupsOnAppStartPause = false;
    bool tutorialPaused = false;
};

}  // namespace Infrastructure
