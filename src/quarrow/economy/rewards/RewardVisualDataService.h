// Turns rewards into pictures with amounts, for every screen that tells what is in one, and lets them fly out
// when it is given:
//
//     RewardContainerVisualData pictures = visuals.GetContainerData(reward);
//     cell.SetRewardData(pictures);
//     co_await visuals.PlayFloatingIconsAsync(pictures, chest.Position(), token);
#pragma once

#include <optional>

#include "engine/base/Math.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/RewardVisualData.h"

namespace Infrastructure {
class BroTweenSafe;
class ConfigProvider;
class MainUIProvider;
namespace Pool {
class PoolService;
}
}  // namespace Infrastructure
namespace Features::Boosters {
class BoostersManager;
}

namespace Features::Economy {

class CurrencyConfig;
class FloatingPurchaseRewardItemViewPool;
class RewardAnimationsConfig;
class RewardContainersConfig;
struct ComplexReward;

class RewardVisualDataService final : public Infrastructure::ISystemInitializable {
public:
    RewardVisualDataService(Boosters::BoostersManager& boostersManager,
                            const Infrastructure::ConfigProvider& configProvider,
                            const Infrastructure::Pool::PoolService& poolService,
                            const Infrastructure::MainUIProvider& uiProvider);

    RewardContainerVisualData GetContainerData(const ComplexReward& reward) const;
    // As offers show it: with the pictures of the shop and all amounts.
    std::vector<RewardItemVisualData> GetOfferItems(const ComplexReward& reward) const;
    // Everything in several rewards, the same kinds added up.
    std::vector<RewardItemVisualData> GetAllItems(const std::vector<ComplexReward>& rewards) const;
    // A text that can't be read shows nothing.
    RewardContainerVisualData GetContainerData(std::string_view rewardJson) const;
    // For a screen with room for one: a currency if there is any, else a booster. Its box doesn't count.
    std::optional<RewardItemVisualData> GetFirstRewardVisualData(const ComplexReward& reward) const;
    std::optional<RewardItemVisualData> GetFirstRewardVisualData(std::string_view rewardJson) const;

    // From a point of the screen. Ends with the last picture's flight; a cancellation ends them all at once.
    Engine::Task<> PlayFloatingIconsAsync(RewardContainerVisualData containerData, Engine::Vec2 startPosition,
                                          Engine::CancellationToken token);
    Engine::Task<> PlayFloatingIconAsync(RewardItemVisualData item, Engine::Vec2 position,
                                         Engine::CancellationToken token);

    void Initialize() override;

private:
    std::vector<RewardItemVisualData> ItemsOf(const ComplexReward& reward) const;
    // Not played yet. Nothing when too many are on their way.
    Infrastructure::BroTweenSafe Prepare(const RewardItemVisualData& item, Engine::Vec2 position) const;

    Boosters::BoostersManager& boostersManager_;
    const CurrencyConfig& currencies_;
    const RewardContainersConfig& containers_;
    const RewardAnimationsConfig& animations_;
    const Infrastructure::Pool::PoolService& poolService_;
    const Infrastructure::MainUIProvider& uiProvider_;
    FloatingPurchaseRewardItemViewPool* floatingIcons_ = nullptr;
};

}  // namespace Features::Economy
