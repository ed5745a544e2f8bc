#include "quarrow/economy/wallet/FirstLaunchHandler.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Economy;

void AddWallet(FeatureList& game) {
    game.Service<Wallet>();
    game.Service<FirstLaunchHandler>();
}

}  // namespace Infrastructure
