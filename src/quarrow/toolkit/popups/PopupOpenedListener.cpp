#include "quarrow/toolkit/popups/PopupOpenedListener.h"

#include "quarrow/core/input/InputService.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

void PopupOpenedListener::Initialize() {
    if (stateChanges_) return;
    stateChanges_ = popupService_.OnChangeState.Subscribe(
        [this](PopupBase& popup, PopupState state) { OnChangeState(popup, state); });
}

void PopupOpenedListener::OnChangeState(PopupBase& popup, PopupState state) {
    if (state == PopupState::BeginOpen) {
        // An earlier handler may have closed it already.
        if (!popup.IsOpened() || !pauseService_.Pause(&popup)) return;
        hasTakenInput_ = inputService_.IsEnabled();
        inputService_.DisableInput();
    } else if (state == PopupState::BeginClose || state == PopupState::Closed) {
        // Closed counts for a popup whose opening was cancelled; after BeginClose there is nothing left to
        // resume.
        if (pauseService_.Resume(&popup) && std::exchange(hasTakenInput_, false)) inputService_.EnableInput();
        // Until it has gone, a popup still lies between the finger and the level.
        if (state == PopupState::Closed) inputService_.TakeWaitingFinger();
    }
}

}  // namespace Infrastructure
