// The queue of popups that open by themselves. Each waits for its turn until nothing is open, and then a
// moment without taps, since one that is already under way would hit it:
//
//     auto turn = co_await freeScreen.WaitForTurnAsync(token);
//     co_await popups.OpenAsync<GreetingPopup>(token);
//
// The next has its turn when `turn` goes and what was opened is closed. Look again after the wait whether
// there is still something to show.
#pragma once

#include "engine/tasks/Completion.h"

namespace Infrastructure {

class InputUiService;
class PopupService;

class FreeScreen {
public:
    FreeScreen(InputUiService& inputUiService, const PopupService& popupService)
        : inputUiService_(inputUiService), popupService_(popupService) {}

    using Turn = Engine::AsyncGate::Pass;
    Engine::Task<Turn> WaitForTurnAsync(Engine::CancellationToken token);

private:
    InputUiService& inputUiService_;
    const PopupService& popupService_;
    Engine::AsyncGate turns_;
};

}  // namespace Infrastructure
