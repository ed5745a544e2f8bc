// Tells the player in the menu that super speed has been earned, once each time.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Infrastructure {
class PopupService;
}

namespace Features::SuperSpeed {

class SuperSpeedController;

class SuperSpeedAnnouncement {
public:
    SuperSpeedAnnouncement(SuperSpeedController& superSpeed, Infrastructure::PopupService& popupService)
        : superSpeed_(superSpeed), popupService_(popupService) {}

    // Ends when the player has seen it, at once when there is nothing to tell.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

private:
    SuperSpeedController& superSpeed_;
    Infrastructure::PopupService& popupService_;
};

}  // namespace Features::SuperSpeed
