// For whoever opens or explains something by itself, without a tap of the player: the moment in which nothing
// else asks for attention.
//
//     co_await UntilScreenIsFree(popups, input, 0.4f, token);
//     popup->Open();
//
// To ask once, without waiting: PopupService::IsScreenFree.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Infrastructure {

class InputUiService;
class PopupService;

// The interface takes no taps while this lives; it gives them back on every way out.
class WithoutTaps {
public:
    explicit WithoutTaps(InputUiService& input);
    ~WithoutTaps();
    WithoutTaps(const WithoutTaps&) = delete;

private:
    InputUiService& input_;
};

// While a step is being prepared, a tap would take the player elsewhere.
Engine::Task<> WaitWithoutTaps(InputUiService& input, float seconds, Engine::CancellationToken token = {});

// Ends when nothing has been open for so many seconds, in which no tap opens anything.
Engine::Task<> UntilScreenIsFree(const PopupService& popups, InputUiService& input, float seconds,
                                 Engine::CancellationToken token = {});

}  // namespace Infrastructure
