// The players of a race in their order, with the points of each and the reward of the best places. The
// player's own row stays in sight at the foot of the list, and climbs before the player's eyes:
//
//     leaderboard.Show(asLastSeen, 6);
//     leaderboard.PlayScrollAnimation(asItIsNow, 2);      // once the screen is open
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/social/leaderboards/LeaderboardRecords.h"
#include "quarrow/toolkit/lists/ScrollElementList.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"

namespace Engine {
class Text;
}
namespace Infrastructure {
class Card;
class ConfigProvider;
class CustomButton;
class Icon;
class StickySlotController;
class TooltipService;
class Tray;
namespace Pool {
class PoolService;
}
}  // namespace Infrastructure
namespace Features::Economy {
class PurchaseRewardItemView;
class RewardVisualDataService;
}  // namespace Features::Economy
namespace Features::PlayerProfile {
class PlayerProfileConfiguration;
class PlayerProfileController;
class ProfilePicture;
}  // namespace Features::PlayerProfile
namespace Features::Social {
class UserDataUpdateEvent;
}

namespace Features::Competition {

class CompetitionConfig;

class CompetitionSlotView final : public Infrastructure::ScrollElement<int> {
public:
    struct Pieces {
        Infrastructure::Card& rootImage;
        Infrastructure::CustomButton& btn;
        Infrastructure::Icon& positionIcon;
        Engine::Text& positionTxt;
        PlayerProfile::ProfilePicture& avatar;
        Engine::Text& nicknameTxt;
        Engine::Text& collectedCountTxt;
        Economy::PurchaseRewardItemView& rewardItem;
    };
    CompetitionSlotView(int idx, const Pieces& pieces);

    void SetCharacterData(const Social::LeaderboardRecord& record,
                          const PlayerProfile::PlayerProfileConfiguration& profiles);
    // From 0; -1 while it isn't known. Without a reward its cell is hidden.
    void SetPosition(int idx, const Economy::RewardContainerVisualData* reward,
                     const std::function<void(Economy::PurchaseRewardItemView&)>& onRewardTap);

private:
    Pieces pieces_;
    Engine::Subscription click_;
};

class CompetitionLeaderboard final : public Engine::Component {
public:
    using List = Infrastructure::ScrollElementList<int>;
    CompetitionLeaderboard(List& scroller, Infrastructure::StickySlotController& stickySlotController,
                           Engine::SceneObject& pinnedRoot)
        : scroller_(scroller), stickySlotController_(stickySlotController), pinnedRoot_(pinnedRoot) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider,
                   const Economy::RewardVisualDataService& rewardVisualDataService,
                   Infrastructure::TooltipService& tooltipService,
                   const Infrastructure::Pool::PoolService& pools,
                   PlayerProfile::PlayerProfileController& playerProfileController,
                   Social::UserDataUpdateEvent& userDataUpdateEvent);

    // `scrollIdx` comes to the middle of the list. A place that isn't known yet is left out.
    void Show(std::vector<Social::LeaderboardRecord> records, int playerIdx, int scrollIdx,
              bool isPlaceKnown = true);
    // Nothing when the player has not climbed.
    void PlayScrollAnimation(std::vector<Social::LeaderboardRecord> records, int toIdx);

    void OnDisabled() override;

private:
    CompetitionSlotView& Slot(int idx) const;
    void SetRecords(std::vector<Social::LeaderboardRecord> records, int playerIdx);
    void RefreshSlotsViews();
    void SetPosition(CompetitionSlotView& slot, int idx);
    float CenterOf(int idx) const;
    void SetInteractiveElementsEnabled(bool isEnabled);
    void StickPlayersSlot();
    // The row above the player's gives way.
    void SwapSlots(float duration);
    void EndMoves();
    void OpenProfile(int idx);

    List& scroller_;
    Infrastructure::StickySlotController& stickySlotController_;
    Engine::SceneObject& pinnedRoot_;
    const CompetitionConfig* config_ = nullptr;
    const PlayerProfile::PlayerProfileConfiguration* profiles_ = nullptr;
    const Economy::RewardVisualDataService* rewardVisualDataService_ = nullptr;
    const Infrastructure::Pool::PoolService* pools_ = nullptr;
    PlayerProfile::PlayerProfileController* playerProfileController_ = nullptr;
    std::vector<Economy::RewardContainerVisualData> rewardContainers_;
    std::function<void(Economy::PurchaseRewardItemView&)> showReward_;

    std::vector<Social::LeaderboardRecord> records_;
    int playerPosIdx_ = 0;
    bool isPlaceKnown_ = true;
    Infrastructure::BroTweenSafe scrollSeq_;
    std::vector<Infrastructure::BroTweenSafe> swaps_;  // may last longer than the climb
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

CompetitionLeaderboard& AddCompetitionLeaderboard(const Infrastructure::Tray& tray,
                                                  const Engine::Edges& margins);

}  // namespace Features::Competition
