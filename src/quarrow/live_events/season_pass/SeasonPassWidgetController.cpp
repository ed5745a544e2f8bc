#include "quarrow/live_events/season_pass/SeasonPassWidgetController.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/utilities/TimeUtils.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/TextKeys.h"

namespace Features::SeasonPass {

using namespace Infrastructure;
using Points = SeasonPassRewardController::Points;
using Scoring::ScoringFeature;

Engine::Task<> SeasonPassWidgetController::InitializeAsync(std::function<void()> open,
                                                           Engine::CancellationToken token) {
    if (!manager_.CanShowWidget()) co_return;
    Engine::Ref<MainMenu::Widget> widget = co_await widgetManager_.GetOrAddWidgetAsync(
        {.id = MainMenu::WidgetId::SeasonPass, .asset = "SeasonPassWidget"}, token);
    widget_ = dynamic_cast<SeasonPassWidget*>(widget.Get());
    if (!widget_) co_return;
    widget_->SetUnlocked(true);
    widget_->Object().SetActive(true);
    widget_->SetAction([this, open = std::move(open)] { HandleTap(open); });
    LoadTrackData();
    subscriptions_ += manager_.OnStateChanged.Subscribe([this](SeasonPassStateType) { LoadTrackData(); });
    subscriptions_ += manager_.OnPremiumChanged.Subscribe([this] { LoadTrackData(); });
    if (!scoringVisualizeService_) co_return;
    subscriptions_ += scoringVisualizeService_->OnComplete.Subscribe([this](ScoringFeature feature) {
        if (feature == ScoringFeature::SeasonPass) HandlePointsLanded();
    });
}

void SeasonPassWidgetController::Deinitialize() {
    subscriptions_.Clear();
    if (widget_) widget_->Detach();
    widget_ = nullptr;
}

void SeasonPassWidgetController::HandleTap(const std::function<void()>& open) {
    if (manager_.IsUnlocked()) {
        open();
    } else {
        widget_->ShowTooltip(
            TextOf(LocKeys::SeasonPass::WidgetTooltip, std::to_string(manager_.GetUnlockLevel())));
    }
}

// ---- What it shows

float SeasonPassWidgetController::GetProgress(int points) const {
    const RewardTrackStepData step = manager_.GetRewardController().GetTargetStep(points);
    return static_cast<float>(step.collectedCountOnStart) /
           static_cast<float>(std::max(step.targetCountByConfig, 1));
}

void SeasonPassWidgetController::LoadTrackData() {
    if (!widget_) return;
    widget_->SetLocked(!manager_.IsUnlocked());
    if (!manager_.IsUnlocked()) {
        widget_->SetText(TextOf(LocKeys::SeasonPass::WidgetLevel, std::to_string(manager_.GetUnlockLevel())));
    } else if (scoringVisualizeService_ &&
               scoringVisualizeService_->IsScheduled(ScoringFeature::SeasonPass)) {
        // The last level's points are still to come.
        const SeasonPassState& state = manager_.State();
        widget_->SetNotifierCount(
            manager_.GetRewardController().GetReadyToClaimCount(state.notifierRewardIdx));
        widget_->SetProgress(GetProgress(state.collectedCount + state.scheduledCount -
                                         manager_.GetLastScheduledProgressCount()));
        SetNews(false);
    } else {
        Refresh();
    }
}

void SeasonPassWidgetController::Refresh() {
    if (!widget_ || !manager_.IsUnlocked()) return;
    const SeasonPassRewardController& track = manager_.GetRewardController();
    const int reached = track.GetCurrentStepIdx(Points::All);
    widget_->SetNotifierCount(track.GetReadyToClaimCount(reached));
    widget_->SetProgress(GetProgress(manager_.State().collectedCount + manager_.State().scheduledCount));
    manager_.SetNotifierRewardIdx(reached);
    SetNews(false);
}

void SeasonPassWidgetController::HandlePointsLanded() {
    const SeasonPassRewardController& track = manager_.GetRewardController();
    const int reached = track.GetCurrentStepIdx(Points::All);
    // The points of several levels land one after another.
    const bool hadNewRewards = haveNewRewards_;
    const bool haveNewRewards = hadNewRewards || manager_.State().notifierRewardIdx != reached;
    widget_->SetNotifierCount(track.GetReadyToClaimCount(reached));
    widget_->PlayAnimatedProgress(
        haveNewRewards ? 1 : GetProgress(manager_.State().collectedCount + manager_.State().scheduledCount));
    manager_.SetNotifierRewardIdx(reached);
    SetNews(haveNewRewards);
    if (!haveNewRewards || hadNewRewards) return;
    Vibrate(HapticType::Selection);
    PlaySound(SfxType::MissionClaim);
}

// Words in place of the time left.
void SeasonPassWidgetController::SetNews(bool haveNewRewards) {
    haveNewRewards_ = haveNewRewards;
    if (haveNewRewards) {
        widget_->SetText(TextOf(LocKeys::SeasonPass::WidgetOpen));
    } else {
        widget_->SetText([this] { return TimeUtils::GetTimeStringForWidget(manager_.GetTimeRest()); });
    }
}

Engine::Vec2 SeasonPassWidgetController::GetWidgetPosition() const {
    return widget_ ? Engine::Vec2(widget_->GetTransform().Position()) : Engine::Vec2(0);
}

}  // namespace Features::SeasonPass
