// The season pass: every month a new ladder of rewards, climbed by winning levels. Each step has a reward for
// every player and another for owners of the premium pass. A season that has ended stays as it is until the
// menu or the next won level closes it; then the next one begins.
//
//     pass.GetRewardController().GetSlotState(stepIdx, SlotViewType::Free)
#pragma once

#include <optional>

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/live_events/season_pass/SeasonPassAnalytics.h"
#include "quarrow/live_events/season_pass/SeasonPassRewardController.h"
#include "quarrow/shop/OfferRule.h"

namespace Infrastructure {
class AnalyticSender;
class ConfigProvider;
class DateTimeService;
class ProgressSaver;
class TimeCyclesService;
}  // namespace Infrastructure
namespace Features::Economy {
class LifeController;
class UnseenRewards;
}  // namespace Features::Economy
namespace Features::Events {
class LevelFinishEvent;
}
namespace Features::Level {
class LevelService;
}
namespace Features::PlayerProfile {
class PlayerProfileController;
}
namespace Features::Scoring {
class ScoringVisualizeService;
}

namespace Features::SeasonPass {

class SeasonPassManager final : public Infrastructure::ISystemInitializable,
                                public Infrastructure::ISystemDeinitializable,
                                public Infrastructure::ISavable,
                                public Infrastructure::PurchaseSystem::IOfferRule {
public:
    SeasonPassManager(const Infrastructure::ConfigProvider& configProvider,
                      Infrastructure::DateTimeService& dateTimeService,
                      Infrastructure::TimeCyclesService& timeCyclesService, Level::LevelService& levelService,
                      Events::LevelFinishEvent& levelFinishEvent,
                      Scoring::ScoringVisualizeService* scoringVisualizeService,
                      Economy::RewardApplyController& rewardApplyController,
                      Economy::UnseenRewards& unseenRewards, Economy::LifeController& lifeController,
                      PlayerProfile::PlayerProfileController& playerProfileController,
                      Infrastructure::ProgressSaver& saver, Infrastructure::AnalyticSender& analytics,
                      const Social::AnalyticsContextCreator& analyticsContext);

    Engine::Event<SeasonPassStateType> OnStateChanged;
    Engine::Event<> OnPremiumChanged;
    // A season has begun, with nothing won or bought in it yet.
    Engine::Event<> OnReset;

    // As the table was when the game started.
    bool IsFeatureEnabled() const { return rewardController_.has_value(); }
    bool IsUnlocked() const;
    int GetUnlockLevel() const;
    bool CanShowWidget() const;
    double GetTimeRest() const;  // seconds until the season ends

    // The record as it stands.
    const SeasonPassState& State() const { return *saveState_; }
    bool IsInProgress() const { return saveState_->currentState == SeasonPassStateType::InProgress; }
    bool IsFinishedTime() const { return saveState_->currentState == SeasonPassStateType::FinishedTime; }
    // Only while the feature is enabled.
    SeasonPassRewardController& GetRewardController() { return *rewardController_; }
    // Points of the last won level.
    int GetLastScheduledProgressCount() const { return lastScheduledCount_; }

    // The player is being shown the points won since the last time.
    void ApplyScheduledCount();
    void SetNotifierRewardIdx(int stepIdx) { saveState_->notifierRewardIdx = stepIdx; }
    void ApplyStartPopupShown() { ++saveState_->startPopupShownTimes; }
    void SendStatePopupOpenAnalytics() { analytics_.SendStatePopupOpen(*saveState_); }

    // The premium pass: once a season, and only while it runs. The next one would take away what is given
    // before it begins.
    bool IsForSale(Infrastructure::PurchaseSystem::OfferId offer) const override;
    bool CanReceive(Infrastructure::PurchaseSystem::OfferId offer) const override { return IsForSale(offer); }
    bool GivesSeasonPass() const override { return rewardController_.has_value(); }

    // Ends a season whose time is over: pays what was left behind, and begins the next.
    void ResetToProgressState();

    void Initialize() override;
    void Deinitialize() override { subscriptions_.Clear(); }
    void Load(Infrastructure::Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Infrastructure::Progress&) override {}

private:
    void InitCurrentState();
    void Reset(Engine::DateTime endDate);
    void SetState(SeasonPassStateType state);
    void ScheduleCount(int count);
    void TakePremium();
    void DisableSeasonPassRewards();

    const SeasonPassConfig& config_;
    Infrastructure::DateTimeService& dateTimeService_;
    Infrastructure::TimeCyclesService& timeCyclesService_;
    Level::LevelService& levelService_;
    Events::LevelFinishEvent& levelFinishEvent_;
    Scoring::ScoringVisualizeService* scoringVisualizeService_;
    Economy::RewardApplyController& rewardApplyController_;
    Economy::UnseenRewards& unseenRewards_;
    Economy::LifeController& lifeController_;
    PlayerProfile::PlayerProfileController& playerProfileController_;
    Infrastructure::ProgressSaver& saver_;

    SeasonPassAnalytics analytics_;
    SeasonPassState* saveState_ = nullptr;
    std::optional<SeasonPassRewardController> rewardController_;
    int lastScheduledCount_ = 0;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::SeasonPass
