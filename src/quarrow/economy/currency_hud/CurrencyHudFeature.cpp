#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/currency_hud/CurrencyModel.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Economy;

void AddCurrencyHud(FeatureList& game) {
    game.Pool<CurrencyModelPool>();
    game.Service<CurrencyHudService>();
    game.Service<CurrencyHudFxService>();
}

}  // namespace Infrastructure
