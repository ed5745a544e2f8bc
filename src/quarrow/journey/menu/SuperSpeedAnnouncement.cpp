/*
 * Shows a popup when super speed has news, after waiting for a turn on the screen, and ends when
 * it is closed.
 */
#include "quarrow/journey/menu/SuperSpeedAnnouncement.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/menu/TextKeys.h"
#include "quarrow/journey/tutorials/ItemTutorialPopup.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::SuperSpeed {

using namespace Engine;
using namespace Infrastructure;
using Tutorials::ItemTutorialPopup;

Task<> SuperSpeedAnnouncement::ExecuteScheduledAsync(CancellationToken token) {
    if (!superSpeed_.HasNews()) co_return;
    // Kept in a local until the coroutine ends, so the turn lasts as long as the popup is open.
    auto turn = co_await freeScreen_.WaitForTurnAsync(token);
    Ref<ItemTutorialPopup> popup = co_await popupService_.GetAsync<ItemTutorialPopup>(token);
    popup->SetData(TextOf(LocKeys::SuperSpeedActivationPopup::Header), {},
                   TextOf(LocKeys::SuperSpeedActivationPopup::Description), {.icon = "super-speed"});
    popup->Open();
    // Marked only after opening: if one of the waits above is broken off, the news is still there
    // for the next time.
    superSpeed_.SetNewsShown();
    co_await UntilClosed(popup, token);
}

}  // namespace Features::SuperSpeed
