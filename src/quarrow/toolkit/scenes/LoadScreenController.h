// Shows and hides the load screen and stops the game's time while it is up. The root flow and the scene
// loader open it; the flow of the new scene closes it when that scene is ready.
#pragma once

#include "quarrow/toolkit/scenes/LoadScreenUI.h"

namespace Infrastructure {

class PauseService;
class SdkService;

class LoadScreenController {
public:
    LoadScreenController(LoadScreenUI& loadScreenUI, PauseService& pauseService, SdkService& sdkService);

    void Initialize() { loadScreenUI_.Initialize(); }
    void Open(LoadScreenReason reason, bool showSlider);
    // Fades in; completes at once when the screen is already up.
    Engine::Task<> OpenAsync(LoadScreenReason reason, bool showSlider, Engine::CancellationToken token);
    void Close(LoadScreenReason reason);
    // Takes the bar to a stage in so many seconds and waits that long. Ends as cancelled when the screen is
    // closed before.
    Engine::Task<> PlayProgressToStageAsync(float seconds, int stage, Engine::CancellationToken token,
                                            bool fake);

private:
    LoadScreenUI& loadScreenUI_;
    PauseService& pauseService_;
    Engine::CancellationSource closing_;
};

}  // namespace Infrastructure
