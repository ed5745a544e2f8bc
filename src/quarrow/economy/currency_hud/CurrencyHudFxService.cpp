#include "quarrow/economy/currency_hud/CurrencyHudFxService.h"

#include "engine/base/Random.h"
#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/currency_hud/CurrencyHudService.h"
#include "quarrow/economy/currency_hud/CurrencyModel.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/main_ui/Overlay3dCameraService.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/PoolService.h"

namespace Features::Economy {

using namespace Infrastructure;

CurrencyHudFxService::CurrencyHudFxService(CurrencyHudService& hudService,
                                           const MainUIProvider& mainUIProvider,
                                           const Pool::PoolService& poolService,
                                           const ConfigProvider& configProvider,
                                           Overlay3dCameraService& overlay3dCameraService,
                                           Engine::Random& random)
    : hudService_(hudService),
      mainUIProvider_(mainUIProvider),
      poolService_(poolService),
      configProvider_(configProvider),
      overlay3dCameraService_(overlay3dCameraService),
      random_(random) {}

void CurrencyHudFxService::Schedule(CurrencyType currency, int32_t amount) {
    if (amount <= 0) return;
    auto same = std::ranges::find(scheduled_, currency, &Flight::currency);
    if (same == scheduled_.end()) {
        scheduled_.push_back({currency, amount});
    } else {
        same->amount += amount;
    }
}

Engine::Task<> CurrencyHudFxService::ExecuteScheduledAsync(Engine::CancellationToken token) {
    if (scheduled_.empty()) co_return;
    std::vector<Flight> flights = std::exchange(scheduled_, {});
    const CurrencyModelFxData* fxData =
        configProvider_.Get<CurrencyModelAnimConfig>().TryGet(FxType::FlyToUi);
    if (!fxData) co_return;

    // Also when the menu is left halfway.
    auto end = [this, &flights] {
        overlay3dCameraService_.Release(this);
        for (const Flight& flight : flights) {
            hudService_.Refresh(flight.currency, hudService_.GetArrived(flight.currency), false,
                                ActionType::Set);
        }
    };
    overlay3dCameraService_.Acquire(this);
    PlaySound(SfxType::CoinsAppear);
    try {
        for (const Flight& flight : flights) co_await FlyAsync(flight, *fxData, token);
        co_await Engine::EndOfFrame(token);
    } catch (...) {
        end();
        throw;
    }
    end();
}

Engine::Task<> CurrencyHudFxService::FlyAsync(Flight flight, const CurrencyModelFxData& fxData,
                                              Engine::CancellationToken token) {
    // Some of it may be spent already.
    int32_t total = hudService_.GetArrived(flight.currency);
    int32_t shown = std::max(total - flight.amount, 0);
    hudService_.Refresh(flight.currency, shown, false, ActionType::Set);
    auto& texts = poolService_.Get<Pool::FloatingTextPool>();
    if (auto* text = texts.TryGetItem(Pool::FloatingTextType::FlyToUiFx))
        text->Show(fmt::format("+{}", flight.amount), {0, 0}, 1, true);

    std::vector<Engine::Task<>> landings;
    int count = std::min(total - shown, fxData.itemsCount);
    for (int i = 0; i < count; ++i) {
        shown += (total - shown) / (count - i);
        landings.push_back(Launch(i + 1, flight.currency, shown, fxData, token));
        co_await Engine::UnscaledSeconds(fxData.delay, token);
    }
    co_await Engine::WhenAll(std::move(landings));
}

Engine::Task<> CurrencyHudFxService::Launch(int index, CurrencyType currency, int32_t value,
                                            const CurrencyModelFxData& fxData,
                                            Engine::CancellationToken token) {
    const Engine::RectTransform* target = hudService_.TryGetIconTarget(currency);
    PoolableCurrencyModel* model =
        target ? poolService_.Get<CurrencyModelPool>().TryGetItem(currency) : nullptr;
    if (!model) co_return;
    const Engine::RectTransform& area = mainUIProvider_.FxFlyToUiStartArea().Rectangle();
    Engine::Rect rect = area.GetRect();
    Engine::Vec2 start(random_.Range(rect.min.x, rect.Max().x), random_.Range(rect.min.y, rect.Max().y));
    float depth = fxData.zOffset * static_cast<float>(index);
    auto land = [this, currency, value, haptic = fxData.hapticOnFinish] {
        hudService_.Refresh(currency, value, true, ActionType::Set);
        Vibrate(haptic);
        PlaySound(SfxType::CoinWalletApply);
    };
    co_await model->FlyAsync(
        fxData, overlay3dCameraService_.RectTransformToWorldPointOverlay3DCamera(area, start, depth),
        overlay3dCameraService_.RectTransformToWorldPointOverlay3DCamera(*target, target->GetRect().Center(),
                                                                         depth),
        land, std::move(token));
}

}  // namespace Features::Economy
