#include "quarrow/journey/lost/LostItemList.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/lost/TextKeys.h"
#include "quarrow/journey/outcome/LevelReward.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackCollectController.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"

namespace Features::Level {

LostItemList::LostItemList(const Infrastructure::ConfigProvider& configProvider, const LevelReward& reward,
                           const Economy::LifeController& lifeController,
                           const SuperSpeed::SuperSpeedController& superSpeedController,
                           const WinStreak::WinStreakStateController* winStreak,
                           const RewardTrack::RewardTrackCollectController* rewardTrack,
                           const LavaQuest::LavaQuestStateController* lavaQuest,
                           const Competition::CompetitionManager* competition)
    : configProvider_(configProvider),
      reward_(reward),
      lifeController_(lifeController),
      superSpeedController_(superSpeedController),
      winStreak_(winStreak),
      rewardTrack_(rewardTrack),
      lavaQuest_(lavaQuest),
      competition_(competition) {}

std::vector<LostItemData> LostItemList::Get() const {
    const auto& settings = configProvider_.Get<LostItemSettings>();
    std::vector<LostItemData> items;
    auto add = [&](LostItemType type, std::string icon, std::string_view title, std::string slotText) {
        const LostItemSettingData* row = settings.GetLostItemSettingData(type);
        if (!row) return;
        auto place = std::ranges::upper_bound(items, row->priority, {}, &LostItemData::priority);
        items.insert(place, {type, std::move(icon), Infrastructure::TextOf(title), std::move(slotText),
                             row->needCross, row->priority});
    };
    using namespace Infrastructure::LocKeys::ResurrectPopup;
    const int streak = winStreak_ ? winStreak_->CurrentLevel() : 0,
              treats = rewardTrack_ ? rewardTrack_->CollectedCount() : 0;
    const bool isOnQuest = lavaQuest_ && lavaQuest_->IsFeatureEnabled() && lavaQuest_->IsStartedState();
    if (streak > 0)
        add(LostItemType::Winstreaks, winStreak_->GetWinStreakData(streak).iconName, LostWinstreak, "");
    if (treats > 0) {
        add(LostItemType::RewardTrackItem,
            configProvider_.Get<CollectablesConfig>().ResurrectIconName(rewardTrack_->TargetItemType()),
            LostRewardTrack, std::to_string(treats * reward_.TreatMultiplier()));
    }
    if (isOnQuest) {
        add(LostItemType::LavaQuest, "lava-quest", LostLavaQuest,
            fmt::format("{}/{}", lavaQuest_->CurrentStepIdx() + 1, lavaQuest_->MaxStepIdx()));
    }
    add(LostItemType::Coins, "coin", LostCoins, std::to_string(reward_.ShownCoins()));
    // Next to streak, treats and quest a life is no loss to speak of.
    if (streak == 0 && treats == 0 && !isOnQuest && lifeController_.CanLoseLife())
        add(LostItemType::Lives, "life-broken", LostLives, "1");
    if (superSpeedController_.IsSuperSpeedActive())
        add(LostItemType::SuperSpeed, "super-speed", LostSuperSpeed, "");
    const int factor = competition_ ? competition_->GetMultiplierState().multiplierCurNum : 1;
    if (factor > 1) {
        add(LostItemType::CompetitionWinstreak, "competition", LostCompetitionWinstreak,
            fmt::format("X{}", factor));
    }
    return items;
}

}  // namespace Features::Level
