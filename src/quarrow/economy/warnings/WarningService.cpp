#include "quarrow/economy/warnings/WarningService.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/wallet/CurrencyConfig.h"
#include "quarrow/economy/warnings/TextKeys.h"
#include "quarrow/toolkit/pools/PoolService.h"

namespace Features::Level {

using namespace Infrastructure::Pool;

void WarningService::ShowNotEnough(Economy::CurrencyType currency, Engine::Vec2 position,
                                   bool isAnchored) const {
    const Economy::CurrencyData* row = configProvider_.Get<Economy::CurrencyConfig>().TryGet(currency);
    if (!row) return;
    ShowAlert(Infrastructure::TextOf(Infrastructure::LocKeys::Currency::NotEnough,
                                     Infrastructure::TextOf(row->nameLocKey)),
              FloatingTextType::NotEnoughCurrency, position, isAnchored);
}

void WarningService::ShowAlert(std::string text, FloatingTextType alertType, Engine::Vec2 position,
                               bool isAnchored) const {
    if (PoolableFloatingText* shown = poolService_.Get<FloatingTextPool>().TryGetItem(alertType))
        shown->Show(std::move(text), position, 1, isAnchored);
}

}  // namespace Features::Level
