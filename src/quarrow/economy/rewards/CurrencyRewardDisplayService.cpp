/*
 * Collects received currencies until they are to be shown, then runs one task for the whole batch:
 * fill the popup, open it, wait until it is closed, and start the counter effects. The wallet
 * isn't touched here.
 */
#include "quarrow/economy/rewards/CurrencyRewardDisplayService.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/wallet/CurrencyConfig.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Economy {

using namespace Infrastructure;

void CurrencyRewardDisplayService::ExecuteScheduled() {
    // The list is emptied as it is handed over, so a second call shows nothing twice, and what is
    // scheduled while a popup is open waits for the next call.
    if (!scheduled_.empty()) tasks_.Run(ShowAsync(std::exchange(scheduled_, {})));
}

// Takes the list by value, so that the coroutine owns it across its waits.
Engine::Task<> CurrencyRewardDisplayService::ShowAsync(std::vector<ReceivedCurrency> received) {
    auto popup = co_await popupService_.GetAsync<CurrencyRewardDisplayPopup>();
    popup->SetUp(received);
    popup->Open();
    co_await UntilClosed(popup);
    for (auto [currency, amount] : received) currencyHudFxService_.Schedule(currency, amount);
    co_await currencyHudFxService_.ExecuteScheduledAsync({});
}

void CurrencyRewardDisplayService::Deinitialize() {
    scheduled_.clear();
    tasks_.Clear();
}

void CurrencyRewardDisplayPopup::SetUp(const std::vector<ReceivedCurrency>& received) {
    // Removes the slots of the last showing. Going from the end keeps the indexes valid even as
    // the list shrinks.
    for (size_t i = slotRoot_->Children().size(); i-- > 0;) slotRoot_->Children()[i]->Destroy();
    const auto& currencies = configProvider_->Get<CurrencyConfig>();
    for (auto [currency, amount] : received) {
        const CurrencyData* row = currencies.TryGet(currency);
        // A currency without a row in the config gets no slot, though ShowAsync still schedules
        // its counter effect.
        if (!row) continue;
        AddSlot(*slotRoot_, {.size = 220, .picture = row->packIconName, .amount = std::to_string(amount)});
    }
}

CurrencyRewardDisplayPopup& BuildCurrencyRewardDisplayPopup(Engine::SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.hasTitle = false});
    return popup.Add<CurrencyRewardDisplayPopup>(AddGroup(tray));
}

}  // namespace Features::Economy
