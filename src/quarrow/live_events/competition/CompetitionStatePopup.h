// The race as it stands: the time left, the factor, the reward track and all places. When the time is
// up, CompetitionFinishPopup shows the end of it and what the player's place has brought.
// CompetitionStatePopupController fills both.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class Counter;
class GameButton;
class PopupService;
class Tray;
}  // namespace Infrastructure
namespace Features::Economy {
class PurchaseRewardItemView;
struct RewardContainerVisualData;
}  // namespace Features::Economy

namespace Features::Competition {

class CompetitionLeaderboard;
class CompetitionManager;
class CompetitionMultiplierView;
class CompetitionRewardTrackProgress;

class CompetitionStatePopup : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Infrastructure::Counter> timeLeftTxt;
        Engine::Ref<CompetitionMultiplierView> multipliers;  // none at the end of the race
        Engine::Ref<CompetitionRewardTrackProgress> rewardTrackProgress;
        Engine::Ref<CompetitionLeaderboard> leaderboard;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit CompetitionStatePopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(const CompetitionManager& manager, Infrastructure::PopupService& popupService) {
        manager_ = &manager;
        popupService_ = &popupService;
    }

    CompetitionMultiplierView& Multipliers() const;
    CompetitionRewardTrackProgress& RewardTrackProgress() const;
    CompetitionLeaderboard& Leaderboard() const;

protected:
    void OnInitialize() override;
    void OnDeinitialize() override { infoClick_.Dispose(); }

private:
    Pieces pieces_;
    const CompetitionManager* manager_ = nullptr;
    Infrastructure::PopupService* popupService_ = nullptr;
    Engine::Subscription infoClick_;
    Engine::TaskScope tasks_;
};

class CompetitionFinishPopup final : public CompetitionStatePopup {
public:
    struct FinishPieces {
        Engine::Ref<Engine::Text> rankHeaderTxt, rankTxt, rewardHeaderTxt, noRewardTxt;
        Engine::Ref<Economy::PurchaseRewardItemView> rewardItemView;
        Engine::Ref<Infrastructure::GameButton> continueButton;
    };
    CompetitionFinishPopup(Pieces pieces, FinishPieces finish)
        : CompetitionStatePopup(std::move(pieces)), finish_(std::move(finish)) {}

    // From 1.
    void SetRank(int place);
    // Null without a reward.
    void SetResultReward(const Economy::RewardContainerVisualData* reward);

private:
    void OnInitialize() override;

    FinishPieces finish_;
};

CompetitionStatePopup& BuildCompetitionStatePopup(Engine::SceneObject& popup);
CompetitionFinishPopup& BuildCompetitionFinishPopup(Engine::SceneObject& popup);

}  // namespace Features::Competition
