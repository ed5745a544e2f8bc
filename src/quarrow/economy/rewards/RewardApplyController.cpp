/*
 * Turns a reward record into real gains. ApplyComplexReward gives the reward's own content, then
 * that of the box it names, and asks for a save; Apply spreads one record over lives, subscribers,
 * premium, wallet and boosters. GetRewardDataIncludeContainer gives nothing and only builds a
 * joined copy of reward and box.
 */
#include "quarrow/economy/rewards/RewardApplyController.h"

#include <cmath>

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/RewardContainersConfig.h"
#include "quarrow/economy/wallet/Wallet.h"

namespace Features::Economy {

using Engine::Log;

namespace {

// Halves go to the even neighbour.
int32_t Multiply(int32_t amount, float multiplier) {
    if (multiplier == 1) return amount;  // a float does not hold every amount
    using Limits = std::numeric_limits<int32_t>;
    // 5 times 0.5 is 2.5 and gives 2, while 7 times 0.5 is 3.5 and gives 4.
    double product = std::nearbyint(static_cast<float>(amount) * multiplier);
    // Converting a double outside the range of int32_t is undefined, so it is clamped first:
    // 2,000,000,000 doubled gives 2,147,483,647.
    return static_cast<int32_t>(std::clamp<double>(product, Limits::min(), Limits::max()));
}

}  // namespace

RewardApplyController::RewardApplyController(Wallet& wallet, Boosters::BoostersManager& boostersManager,
                                             LifeController& lifeController,
                                             Infrastructure::Advertisement& advertisement,
                                             const Infrastructure::ConfigProvider& configProvider,
                                             Infrastructure::ProgressSaver& saver)
    : wallet_(wallet),
      boostersManager_(boostersManager),
      lifeController_(lifeController),
      advertisement_(advertisement),
      containers_(configProvider.Get<RewardContainersConfig>()),
      saver_(saver) {}

// The box is given with the same reason and multiplier. One save request after both parts covers
// them together.
void RewardApplyController::ApplyComplexReward(const ComplexReward& complexReward, const std::string& reason,
                                               bool updateUi, float rewardMultiplier) {
    Apply(complexReward, reason, updateUi, rewardMultiplier);
    // A box in the box stays closed.
    if (auto container = containers_.TryGetRewardContainerReward(complexReward.containerId))
        Apply(container->reward, reason, updateUi, rewardMultiplier);
    saver_.SaveSoon();
}

// The multiplier reaches the currencies alone; lives, boosters and minutes are given as they stand
// in the record.
void RewardApplyController::Apply(const ComplexReward& reward, const std::string& reason, bool updateUi,
                                  float multiplier) {
    AddLives(reward);
    // Raised after the lives are added but before the currencies and boosters, so a subscriber
    // can't count on those yet. A reward with a box raises it twice, once for each part. The
    // season pass, gold profile and resurrect fields aren't handled in this class; they go out
    // only through this event.
    OnComplexRewardApply.Raise(reward);
    if (reward.noAdsIncluded) {
        // Premium that is already there is logged, and the rest of the reward is still given.
        if (advertisement_.IsPremium()) {
            Log::Error("NoAds offer already purchased!");
        } else {
            advertisement_.EnablePremium();
        }
    }
    for (const CurrencyOfferReward& part : reward.currencyOfferRewards)
        wallet_.Increase(part.currencyType, Multiply(part.amount, multiplier), reason, updateUi);
    AddBoosters(reward.preBoosterRewards);
    AddBoosters(reward.boosterRewards);
    for (const InfiniteBoosterReward& part : reward.infinitePreBoosterRewards)
        boostersManager_.AddInfiniteBooster(part.boosterType, part.timeLengthMinutes);
}

// HasValue() keeps zero and negative numbers away from the life controller.
void RewardApplyController::AddLives(const ComplexReward& reward) {
    if (reward.additionalMaxLifeReward.HasValue())
        lifeController_.GiveAdditionalMaxLives(reward.additionalMaxLifeReward.amount);
    if (reward.infiniteLifeReward.HasValue())
        lifeController_.AddInfiniteLifeTime(reward.infiniteLifeReward.timeLengthMinutes);
}

void RewardApplyController::AddBoosters(const std::vector<BoosterReward>& boosters) {
    for (const BoosterReward& part : boosters) {
        if (boostersManager_.AddBooster(part.boosterType, part.amount)) continue;
        // The rest of the reward is still the player's.
        Log::Error("[GAME DESIGN] A reward holds the booster {}, which has no row in BoosterConfig",
                   Engine::EnumName(part.boosterType));
    }
}

// The copy keeps its containerId, so it mustn't be passed to ApplyComplexReward, which would give
// the box's content a second time.
ComplexReward RewardApplyController::GetRewardDataIncludeContainer(const ComplexReward& complexReward) const {
    ComplexReward whole = complexReward;
    auto container = containers_.TryGetRewardContainerReward(complexReward.containerId);
    if (!container) return whole;
    // Joins the four lists only. Infinite life is added below; the box's other fields don't appear
    // in the copy.
    whole.FillCollectionsFrom(container->reward);
    const InfiniteLifeReward& more = container->reward.infiniteLifeReward;
    if (whole.infiniteLifeReward.HasValue() && more.HasValue()) {
        // 30 and 60 minutes become 90, shown with the outer reward's display flags.
        whole.infiniteLifeReward.timeLengthMinutes += more.timeLengthMinutes;
    } else if (more.HasValue()) {
        // Here the box's record is taken whole, with its own display flags.
        whole.infiniteLifeReward = more;
    }
    return whole;
}

}  // namespace Features::Economy
