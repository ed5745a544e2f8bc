#include "quarrow/toolkit/popups/FreeScreen.h"

#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

Engine::Task<FreeScreen::Turn> FreeScreen::WaitForTurnAsync(Engine::CancellationToken token) {
    Turn turn = co_await turns_.Enter(token);
    do {
        co_await Engine::Until([this] { return popupService_.IsScreenFree(); }, token);
        co_await WaitWithoutInput(inputUiService_, 0.4f, token);
    } while (!popupService_.IsScreenFree());  // what was bought may have arrived meanwhile
    co_return turn;
}

}  // namespace Infrastructure
