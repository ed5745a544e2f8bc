// The one place where a reward reaches the player, from any source:
//
//     rewardApplyController.ApplyComplexReward(reward, Reason::In::MissionReward);
//
// It credits currencies, boosters and lives, switches advertisements off, and has the game saved at the end
// of the frame: note in the same step that the reward was given. Rewards of features above (a golden profile,
// a season pass) are given by those features, which listen to OnComplexRewardApply.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/economy/rewards/ComplexReward.h"

namespace Infrastructure {
class Advertisement;
class ConfigProvider;
class ProgressSaver;
}  // namespace Infrastructure
namespace Features::Boosters {
class BoostersManager;
}

namespace Features::Economy {

class LifeController;
class RewardContainersConfig;
class Wallet;

class RewardApplyController final {
public:
    RewardApplyController(Wallet& wallet, Boosters::BoostersManager& boostersManager,
                          LifeController& lifeController, Infrastructure::Advertisement& advertisement,
                          const Infrastructure::ConfigProvider& configProvider,
                          Infrastructure::ProgressSaver& saver);

    // Before currencies and boosters are credited, and once more for what was in the reward's box.
    Engine::Event<const ComplexReward&> OnComplexRewardApply;

    // The reason is for analytics. Without `updateUi` the counters stay as they are, for a feature that lets
    // the currencies fly there. The multiplier is for currencies alone.
    void ApplyComplexReward(const ComplexReward& complexReward, const std::string& reason,
                            bool updateUi = true, float rewardMultiplier = 1);
    // The reward with the currencies, boosters and endless lives of its box among its own.
    ComplexReward GetRewardDataIncludeContainer(const ComplexReward& complexReward) const;

private:
    void Apply(const ComplexReward& reward, const std::string& reason, bool updateUi, float multiplier);
    void AddLives(const ComplexReward& reward);
    void AddBoosters(const std::vector<BoosterReward>& boosters);

    Wallet& wallet_;
    Boosters::BoostersManager& boostersManager_;
    LifeController& lifeController_;
    Infrastructure::Advertisement& advertisement_;
    const RewardContainersConfig& containers_;
    Infrastructure::ProgressSaver& saver_;
};

}  // namespace Features::Economy
