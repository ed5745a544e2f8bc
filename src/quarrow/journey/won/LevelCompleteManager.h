// Shows a won level: the joy, then the reward. The player's continue leads to the next scene, past an
// advertisement at times; a player who watches one for more coins is spared that.
#pragma once

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class Advertisement;
class ConfigProvider;
class InputService;
class PopupService;
}  // namespace Infrastructure
namespace Features::Economy {
class CurrencyHudFxService;
class Wallet;
}  // namespace Features::Economy

namespace Features::Level {

class LevelOutcome;
class LevelReward;
class LevelService;
class LevelTimeManager;

class LevelCompleteManager final : public Infrastructure::ISystemInitializable,
                                   public Infrastructure::ISystemDeinitializable {
public:
    LevelCompleteManager(const Infrastructure::ConfigProvider& configProvider,
                         const LevelService& levelService, const LevelTimeManager& levelTimeManager,
                         const LevelReward& reward, LevelOutcome& outcome, Economy::Wallet& wallet,
                         Economy::CurrencyHudFxService& currencyHudFxService,
                         Infrastructure::Advertisement& advertisement,
                         Infrastructure::PopupService& popupService, Infrastructure::InputService& input);

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> ShowWinAsync();
    Engine::Task<> ContinueAsync();
    void MultiplyByRewardedAds();
    // Of the things on the level's list.
    std::vector<std::string> TaskPictures() const;

    const Infrastructure::ConfigProvider& configProvider_;
    const LevelService& levelService_;
    const LevelTimeManager& levelTimeManager_;
    const LevelReward& reward_;
    LevelOutcome& outcome_;
    Economy::Wallet& wallet_;
    Economy::CurrencyHudFxService& currencyHudFxService_;
    Infrastructure::Advertisement& advertisement_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::InputService& input_;

    Engine::Subscription winning_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Level
