#include "quarrow/toolkit/popups/FreeScreen.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

using Engine::CancellationToken;
using Engine::Task;

WithoutTaps::WithoutTaps(InputUiService& input) : input_(input) {
    input_.DisableInput();
}

WithoutTaps::~WithoutTaps() {
    input_.EnableInput();
}

Task<> WaitWithoutTaps(InputUiService& input, float seconds, CancellationToken token) {
    WithoutTaps taps(input);
    co_await Engine::UnscaledSeconds(seconds, token);
}

Task<> UntilScreenIsFree(const PopupService& popups, InputUiService& input, float seconds,
                         CancellationToken token) {
    do {
        co_await Engine::Until([&popups] { return popups.IsScreenFree(); }, token);
        // A button acts a moment after its tap, and what was bought may arrive: look again.
        co_await WaitWithoutTaps(input, seconds, token);
    } while (!popups.IsScreenFree());
}

}  // namespace Infrastructure
