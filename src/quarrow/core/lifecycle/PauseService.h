// Stops the game's time while at least one party holds a pause: the load screen, a popup over a level. Menus
// live by unscaled time and go on.
#pragma once

#include <set>

#include "engine/base/FrameClock.h"

namespace Infrastructure {

class PauseService {
public:
    explicit PauseService(Engine::FrameClock& clock) : clock_(clock) {}

    // Whether this call stopped the time.
    bool Pause(const void* initiator) {
        bool isFirst = initiators_.empty();
        if (isFirst) clock_.SetTimeScale(0);
        initiators_.insert(initiator);
        return isFirst;
    }
    // Whether this call let the time run again.
    bool Resume(const void* initiator) {
        if (initiators_.empty()) return false;
        initiators_.erase(initiator);
        if (!initiators_.empty()) return false;
        clock_.SetTimeScale(1);
        return true;
    }

private:
    Engine::FrameClock& clock_;
    std::set<const void*> initiators_;
};

}  // namespace Infrastructure
