#include "quarrow/shop/free_paid_offer/FreePaidOfferService.h"

#include <cmath>

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"

namespace Features::FreePaidOffer {

using namespace Infrastructure;
using JsonUtils::CreateValue;

FreePaidOfferService::FreePaidOfferService(
    const ConfigProvider& configProvider, DateTimeService& dateTimeService,
    TimeCyclesService& timeCyclesService,
    const PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
    const Level::LevelService& levelService, AnalyticSender& analyticSender,
    const Social::AnalyticsContextCreator& analyticsContextCreator)
    : config_(configProvider.Get<FreePaidOfferConfig>()),
      dateTimeService_(dateTimeService),
      timeCyclesService_(timeCyclesService),
      purchaseOfferContainer_(purchaseOfferContainer),
      levelService_(levelService),
      analyticSender_(analyticSender),
      analyticsContextCreator_(analyticsContextCreator) {}

void FreePaidOfferService::Load(Progress& progress) {
    state_ = &progress.freePaidOfferState.Open<FreePaidOfferState>();
}

void FreePaidOfferService::Initialize() {
    if (state_->presetId == 0) state_->presetId = GetPresetId();
    subscriptions_.Clear();
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](TimeCycleType type) {
        if (type == TimeCycleType::FreePaidOfferWeekly && IsUnlocked() && MayBeginWeek()) BeginWeek();
    });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) {
        LimitPaidUntil();
        // A week that has begun and was held back. One that is about to begin is told of by OnCycleReset.
        const bool isHeldBack = state_->paidUntil && timeCycle_ && timeCycle_->TimeRest() > 0 &&
                                timeCycle_->NextResetDate() > *state_->paidUntil;
        if (isHeldBack && MayBeginWeek()) BeginWeek();
    });
    timeCycle_ = timeCyclesService_.TryGetCycleItemReadable(TimeCycleType::FreePaidOfferWeekly);
    LimitPaidUntil();
    if (timeCycle_)
        subscriptions_ +=
            timeCycle_->OnSecondTick.Subscribe([this](double) { OnCycleSecondTick.Raise(TimeRest()); });
}

void FreePaidOfferService::Deinitialize() {
    subscriptions_.Clear();
    timeCycle_ = nullptr;
}

// The free steps behind a bought one aren't lost because the phone's date is wrong.
bool FreePaidOfferService::MayBeginWeek() const {
    return !state_->paidUntil || !CurrentStep() || dateTimeService_.HasSurelyPassed(*state_->paidUntil);
}

void FreePaidOfferService::LimitPaidUntil() {
    if (state_->paidUntil && timeCycle_)
        dateTimeService_.Limit(*state_->paidUntil, timeCycle_->NextResetDate());
}

void FreePaidOfferService::BeginWeek() {
    ++state_->offerCounter;
    state_->presetId = GetPresetId();
    state_->offerIdx = 0;
    state_->paidUntil.reset();
    state_->freePaidOfferSkinType = CurrentSkin() == FreePaidOfferSkinType::SkinType_1
                                        ? FreePaidOfferSkinType::SkinType_2
                                        : FreePaidOfferSkinType::SkinType_1;
    OnCycleReset.Raise();
}

// The ladder with the highest price that the player has reached; the first one is for all others.
int FreePaidOfferService::GetPresetId() const {
    const float spent = purchaseOfferContainer_.State().cumulativeSpendedUsd;
    const FreePaidOfferPresetData* best = &config_.Presets()[0];
    for (const FreePaidOfferPresetData& preset : config_.Presets()) {
        if (spent >= preset.cumulativeSpentMin && preset.cumulativeSpentMin > best->cumulativeSpentMin)
            best = &preset;
    }
    return best->presetId;
}

// ---- How it stands

bool FreePaidOfferService::IsUnlocked() const {
    const FreePaidOfferFeatureData& feature = config_.Feature();
    return feature.isFeatureEnabled && levelService_.CurrentLevelNumber() >= feature.unlockLevel;
}

bool FreePaidOfferService::IsOfferActive() const {
    return IsUnlocked() && CurrentStep() && TimeRest() > 0;
}

double FreePaidOfferService::TimeRest() const {
    constexpr double Week = 7 * 24 * 60 * 60;
    const double afterwards = std::max(Week - config_.Feature().durationSec, 0.0);
    return timeCycle_ ? std::floor(timeCycle_->TimeRest() - afterwards) : 0;
}

const std::vector<FreePaidOfferRewardData>& FreePaidOfferService::Steps() const {
    return config_.GetRewardsData(state_->presetId);
}

const FreePaidOfferRewardData* FreePaidOfferService::CurrentStep() const {
    const auto idx = static_cast<size_t>(state_->offerIdx);
    return idx < Steps().size() ? &Steps()[idx] : nullptr;
}

bool FreePaidOfferService::IsCurrentFreeReward() const {
    const FreePaidOfferRewardData* step = CurrentStep();
    return step && step->IsFree();
}

// ---- A step is taken

void FreePaidOfferService::OnOfferApplied() {
    const FreePaidOfferRewardData* step = CurrentStep();
    if (!step) return;
    const bool isFree = step->IsFree();
    const bool isLastOfItsKind =
        std::none_of(Steps().begin() + state_->offerIdx + 1, Steps().end(),
                     [isFree](const FreePaidOfferRewardData& later) { return later.IsFree() == isFree; });
    Send("special_offer_reward_received",
         CreateValue("rewardIndex", state_->offerIdx + 1) +
             CreateValue("skin_id", static_cast<int32_t>(CurrentSkin())) +
             CreateValue("reward_type", isFree ? "free" : "iap") +
             CreateValue("is_last_free_reward", isFree && isLastOfItsKind ? 1 : 0) +
             CreateValue("is_last_iap_reward", !isFree && isLastOfItsKind ? 1 : 0));
    if (!isFree && timeCycle_) state_->paidUntil = timeCycle_->NextResetDate();
    ++state_->offerIdx;
}

void FreePaidOfferService::OnOfferRefreshed() {
    Send("special_offer_available", CreateValue("skin_id", static_cast<int32_t>(CurrentSkin())));
}

void FreePaidOfferService::Send(std::string_view event, std::string extra) const {
    extra.insert(0, "{");
    JsonUtils::AppendLast(extra, '}', ',');
    analyticSender_.SendEvent(event, {.number1 = state_->offerCounter,
                                      .number2 = state_->presetId,
                                      .extra1 = extra,
                                      .extra2 = analyticsContextCreator_.GetMainContext()});
}

}  // namespace Features::FreePaidOffer
