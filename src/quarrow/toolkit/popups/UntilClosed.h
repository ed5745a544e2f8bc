// Waits until a popup is closed or gone, or until it has closed by itself before anybody waited.
//
//     auto popup = co_await popupService.OpenAsync<GiftPopup>(token);
//     co_await UntilClosed(popup, token);
#pragma once

#include "engine/tasks/TaskLoop.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {

inline Engine::Task<> UntilClosed(Engine::Ref<PopupBase> popup, Engine::CancellationToken token = {}) {
    co_await Engine::Until([&popup] { return !popup || !popup->IsOpened(); }, std::move(token));
}

}  // namespace Infrastructure
