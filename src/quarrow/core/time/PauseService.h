// Stops the game's time while at least one party holds a pause: the load screen, a popup over a level. Menus
// live by unscaled time and go on.
#pragma once

#include <set>

namespace Engine {
class FrameClock;
}

namespace Infrastructure {

class PauseService {
public:
    explicit PauseService(Engine::FrameClock& clock) : clock_(clock) {}

    // Whether this call stopped the time.
    bool Pause(const void* initiator);
    // Whether this call let the time run again.
    bool Resume(const void* initiator);

private:
    Engine::FrameClock& clock_;
    std::set<const void*> initiators_;
};

// The game's time stands still while this lives.
class PausedTime {
public:
    explicit PausedTime(PauseService& pauseService) : pauseService_(pauseService) {
        pauseService_.Pause(this);
    }
    ~PausedTime() { pauseService_.Resume(this); }
    PausedTime(const PausedTime&) = delete;

private:
    PauseService& pauseService_;
};

}  // namespace Infrastructure
