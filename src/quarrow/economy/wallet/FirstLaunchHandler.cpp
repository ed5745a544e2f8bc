#include "quarrow/economy/wallet/FirstLaunchHandler.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/economy/wallet/Wallet.h"

namespace Features::Economy {

void FirstLaunchHandler::Load(Infrastructure::Progress& progress) {
    launchCount_ = progress.appState.launchCount;
}

void FirstLaunchHandler::Initialize() {
    if (launchCount_ != 0) return;
    if (const CurrencyData* coins = configProvider_.Get<CurrencyConfig>().TryGet(CurrencyType::Coins)) {
        wallet_.Increase(CurrencyType::Coins, coins->welcomeBonus, "welcome bonus");
    }
}

}  // namespace Features::Economy
