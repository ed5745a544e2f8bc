// Turns the system's notices that the application was paused or lost its focus into two events: Interrupt
// when the first such reason begins, Resume when the last one ends. Listen here to save or to stop a clock
// while the player is away. Interrupt is raised before the reason counts: IsInterrupted is still false in
// its handlers.
#pragma once

#include <set>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Infrastructure {

ENGINE_ENUM(InterruptingType, int32_t, LostFocus = 0, ApplicationPause = 1, ApplicationQuit = 2);

class AppInterruptObserver final : public Engine::Component {
public:
    Engine::Event<> Interrupt;
    Engine::Event<> Resume;
    Engine::Event<bool> Focused;

    bool IsInterrupted() const { return !appInterrupted_.empty(); }
    void SetGameInterrupt(InterruptingType type, bool isInterrupted);

    void OnPause(bool paused) override { SetGameInterrupt(InterruptingType::ApplicationPause, paused); }
    void OnFocus(bool focused) override;

private:
    std::set<InterruptingType> appInterrupted_;
};

}  // namespace Infrastructure
