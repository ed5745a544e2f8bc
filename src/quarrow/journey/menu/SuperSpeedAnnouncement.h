// Tells the player in the menu that super speed has been earned, once each time.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Infrastructure {
class FreeScreen;
class PopupService;
}  // namespace Infrastructure

namespace Features::SuperSpeed {

class SuperSpeedController;

class SuperSpeedAnnouncement {
public:
    SuperSpeedAnnouncement(SuperSpeedController& superSpeed, Infrastructure::PopupService& popupService,
                           Infrastructure::FreeScreen& freeScreen)
        : superSpeed_(superSpeed), popupService_(popupService), freeScreen_(freeScreen) {}

    // Ends when the player has seen it, at once when there is nothing to tell.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

private:
    SuperSpeedController& superSpeed_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::FreeScreen& freeScreen_;
};

}  // namespace Features::SuperSpeed
