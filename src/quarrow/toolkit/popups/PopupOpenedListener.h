// Stops the level and takes the joystick away while a popup is open over it. In the menu, which has no such
// listener, popups stop nothing.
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
    Engine::Subscription stateChanges_;
};

}  // namespace Infrastructure
