// Stops the level and takes the joystick away while a popup is open over it; a level that has none to give, as it
// still begins or is over, gets none back. In the menu, which has no such listener, popups stop nothing.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {

class InputService;
class PauseService;
class PopupService;

class PopupOpenedListener final : public ISystemInitializable, public ISystemDeinitializable {
public:
    PopupOpenedListener(PopupService& popupService, InputService& inputService, PauseService& pauseService)
        : popupService_(popupService), inputService_(inputService), pauseService_(pauseService) {}

    void Initialize() override;
    void Deinitialize() override { stateChanges_.Dispose(); }

private:
    void OnChangeState(PopupBase& popup, PopupState state);

    PopupService& popupService_;
    InputService& inputService_;
    PauseService& pauseService_;
    bool hasTakenInput_ = false;
    Engine::Subscription stateChanges_;
};

}  // namespace Infrastructure
