#include "quarrow/core/lifecycle/AppInterruptObserver.h"

namespace Infrastructure {

void AppInterruptObserver::SetGameInterrupt(InterruptingType type, bool isInterrupted) {
    if (isInterrupted) {
        if (appInterrupted_.empty()) Interrupt.Raise();
        appInterrupted_.insert(type);
    } else {
        appInterrupted_.erase(type);
        if (appInterrupted_.empty()) Resume.Raise();
    }
}

void AppInterruptObserver::OnFocus(bool focused) {
    Focused.Raise(focused);
    SetGameInterrupt(InterruptingType::LostFocus, !focused);
}

}  // namespace Infrastructure
