#include "quarrow/toolkit/popups/FreeScreen.h"

#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"

namespace Infrastructure {

Engine::Task<FreeScreen::Turn> FreeScreen::WaitForTurnAsync(Engine::CancellationToken token) {
    Turn turn = co_await turns_.Enter(token);
    do {
        co_await Engine::Until([this] { return IsFree(); }, token);
        co_await WaitWithoutInput(inputUiService_, 0.4f, token);
    } while (!IsFree());  // what was bought may have arrived meanwhile
    co_return turn;
}

// What opens while the scene is being left would be shown to no one.
bool FreeScreen::IsFree() const {
    return popupService_.IsScreenFree() && !loadScreenUI_.IsOpened();
}

}  // namespace Infrastructure
