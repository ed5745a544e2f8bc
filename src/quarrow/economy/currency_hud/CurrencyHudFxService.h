// Shows what a level has paid once the menu is there: coins fly into their counter one after another, each
// with its share. The wallet has them already, from a change without `updateHud`.
//
//     wallet.Increase(CurrencyType::Coins, 50, Reason::In::LevelComplete, false);
//     currencyHudFx.Schedule(CurrencyType::Coins, 50);
#pragma once

#include <vector>

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/words/CurrencyType.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
class MainUIProvider;
class Overlay3dCameraService;
}  // namespace Infrastructure
namespace Infrastructure::Pool {
class PoolService;
}

namespace Features::Economy {

class CurrencyHudService;
struct CurrencyModelFxData;

class CurrencyHudFxService final : public Infrastructure::ISystemDeinitializable {
public:
    CurrencyHudFxService(CurrencyHudService& hudService, const Infrastructure::MainUIProvider& mainUIProvider,
                         const Infrastructure::Pool::PoolService& poolService,
                         const Infrastructure::ConfigProvider& configProvider,
                         Infrastructure::Overlay3dCameraService& overlay3dCameraService,
                         Engine::Random& random);

    void Deinitialize() override { scheduled_.clear(); }

    void Schedule(CurrencyType currency, int32_t amount);
    // Ends when everything has landed. Cancelled, the counters show at once what the player has.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

private:
    struct Flight {
        CurrencyType currency;
        int32_t amount;
    };

    Engine::Task<> FlyAsync(Flight flight, const CurrencyModelFxData& fxData,
                            Engine::CancellationToken token);
    Engine::Task<> Launch(int index, CurrencyType currency, int32_t value, const CurrencyModelFxData& fxData,
                          Engine::CancellationToken token);

    CurrencyHudService& hudService_;
    const Infrastructure::MainUIProvider& mainUIProvider_;
    const Infrastructure::Pool::PoolService& poolService_;
    const Infrastructure::ConfigProvider& configProvider_;
    Infrastructure::Overlay3dCameraService& overlay3dCameraService_;
    Engine::Random& random_;

    std::vector<Flight> scheduled_;
};

}  // namespace Features::Economy
