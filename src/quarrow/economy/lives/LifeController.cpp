#include "quarrow/economy/lives/LifeController.h"

#include "engine/base/FrameClock.h"
#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/lifecycle/AppInterruptObserver.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/GivenTime.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/economy/PlayerLevel.h"
#include "quarrow/economy/ads/AdsConfig.h"
#include "quarrow/economy/lives/LifeConfiguration.h"
#include "quarrow/economy/lives/LifeControllerState.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"

namespace Features::Economy {

using Engine::DateTime;

LifeController::LifeController(Wallet& wallet, const Infrastructure::ConfigProvider& configProvider,
                               const IPlayerLevel& playerLevel,
                               Infrastructure::DateTimeService& dateTimeService,
                               Infrastructure::TimeCyclesService& timeCyclesService,
                               Infrastructure::AppInterruptObserver& appInterruptObserver,
                               Infrastructure::AnalyticSender& analytics, const Engine::FrameClock& clock)
    : wallet_(wallet),
      config_(configProvider.Get<LifeConfiguration>()),
      adsConfig_(configProvider.Get<Infrastructure::AdsConfig>()),
      playerLevel_(playerLevel),
      dateTimeService_(dateTimeService),
      timeCyclesService_(timeCyclesService),
      appInterruptObserver_(appInterruptObserver),
      analytics_(analytics),
      clock_(clock) {}

void LifeController::Load(Infrastructure::Progress& progress) {
    state_ = &progress.lifeControllerState.Open<LifeControllerState>();
}

// Everything else is written into the record at once.
void LifeController::Save(Infrastructure::Progress& progress) {
    progress.lifeControllerState.Open<LifeControllerState>().firstLaunch = false;
}

void LifeController::Initialize() {
    if (std::exchange(isInit_, true)) return;
    if (state_->firstLaunch && LifeAmount() == 0)
        wallet_.Set(CurrencyType::Life, GetMaxLifeAmount(), Reason::In::LifeInByFirstLaunch);
    if (state_->lastLifeRestoreDate == DateTime()) state_->lastLifeRestoreDate = Now();
    CorrectDates();
    subscriptions_ += appInterruptObserver_.Resume.Subscribe([this] { TellSecond(); });
    subscriptions_ += timeCyclesService_.OnCycleReset.Subscribe([this](Infrastructure::TimeCycleType cycle) {
        if (cycle != Infrastructure::TimeCycleType::Daily) return;
        state_->rewardedLifeCount = state_->rewardedResurrectCount = 0;
    });
    subscriptions_ += dateTimeService_.OnChange.Subscribe([this](auto) { CorrectDates(); });
}

void LifeController::Deinitialize() {
    isInit_ = false;
    subscriptions_.Clear();
}

// ---- How many there are

int LifeController::LifeAmount() const {
    return wallet_.GetCount(CurrencyType::Life);
}
int LifeController::GetMaxLifeAmount() const {
    return std::min(config_.Rules().defaultMaxCount + state_->additionalMaxLifeCount,
                    wallet_.GetMaxCount(CurrencyType::Life));
}
void LifeController::SetAdditionalMaxLifeCount(int count) {
    state_->additionalMaxLifeCount = count;
}
int LifeController::LifePrice() const {
    return config_.Rules().lifePriceCoin;
}
LifeController::UpdateData LifeController::GetUpdateData() const {
    return {HasMaxLifeAmount(), static_cast<int>(std::max(NextLifeDate() - Now(), 0.0))};
}

// ---- Coming back

DateTime LifeController::Now() const {
    return dateTimeService_.TryGetServerTime().now;
}

DateTime LifeController::NextLifeDate() const {
    return state_->lastLifeRestoreDate.AddSeconds(config_.Rules().lifeCooldownSec);
}

void LifeController::CorrectDates() {
    const auto [now, isTrusted] = dateTimeService_.TryGetServerTime();
    state_->lastLifeRestoreDate = std::min(state_->lastLifeRestoreDate, now);
    if (isTrusted)
        Infrastructure::GivenTime{state_->infiniteLifeBeginDate, state_->infiniteLifeExpireDate}.Correct(now);
}

void LifeController::Tick() {
    if (!isInit_) return;
    untilNextSecond_ -= clock_.UnscaledDelta();
    if (untilNextSecond_ > 0) return;
    untilNextSecond_ = std::max(untilNextSecond_ + 1, 0.0f);  // a frame may carry a whole night
    TellSecond();
}

void LifeController::TellSecond() {
    CorrectDates();
    if (!HasMaxLifeAmount() && Now() >= NextLifeDate()) RestoreLife();
    OnTimerUpdate.Raise(GetUpdateData());
}

void LifeController::AddLives(int amount, const char* reason) {
    wallet_.Increase(CurrencyType::Life, amount, reason);
    analytics_.SendEvent("health_income", {.number1 = amount, .number2 = LifeAmount(), .extra1 = reason});
}

void LifeController::GiveAdditionalMaxLives(int count) {
    SetAdditionalMaxLifeCount(count);
    AddLives(count, Reason::In::SeasonPassOffer);
}

void LifeController::RestoreLife() {
    const double earned = (Now() - state_->lastLifeRestoreDate) / config_.Rules().lifeCooldownSec;
    const int missing = GetMaxLifeAmount() - LifeAmount();
    AddLives(earned < missing ? std::max(static_cast<int>(earned), 1) : missing, Reason::In::LifeInByTime);
    state_->lastLifeRestoreDate = Now();
}

// ---- Losing and buying

bool LifeController::CanLoseLife() const {
    bool isProtected = playerLevel_.CurrentLevelNumber() <= config_.Rules().unspendableLastLifeLevel;
    return LifeAmount() > (isProtected ? 1 : 0) && !IsInfiniteLife();
}

void LifeController::LoseLife() {
    if (!CanLoseLife()) return;
    if (HasMaxLifeAmount()) BeginCountdown();
    wallet_.Decrease(CurrencyType::Life, 1, Reason::Out::LifeOut);
    analytics_.SendEvent("health_outcome",
                         {.number1 = 1, .number2 = LifeAmount(), .extra1 = Reason::Out::LifeOut});
}

// From now on, or from the level's start if that is nearly as long ago as a life takes to come back.
void LifeController::BeginCountdown() {
    constexpr double Nearly = 0.9;
    const DateTime now = Now(), start = std::exchange(lastStartDate_, std::nullopt).value_or(now);
    state_->lastLifeRestoreDate = now - start > Nearly * config_.Rules().lifeCooldownSec ? start : now;
}

bool LifeController::TryBuyLife() {
    int missing = GetMaxLifeAmount() - LifeAmount();
    if (missing <= 0 || !wallet_.IsEnough(CurrencyType::Coins, LifePrice())) return false;
    wallet_.Decrease(CurrencyType::Coins, LifePrice(), Reason::Out::LifeBuy);
    AddLives(missing, Reason::In::LifeInByCoin);
    return true;
}

bool LifeController::RewardedLifeAvailable() const {
    return state_->rewardedLifeCount < adsConfig_.Data().rewardedLifePerDay;
}
void LifeController::AddRewardedLife() {
    AddLives(1, Reason::In::LifeInByRewardAd);
    ++state_->rewardedLifeCount;
}
bool LifeController::RewardedResurrectAvailable() const {
    return state_->rewardedResurrectCount < adsConfig_.Data().rewardedResurrectPerDay;
}
void LifeController::UseRewardedResurrect() {
    ++state_->rewardedResurrectCount;
}

bool LifeController::IsInfiniteLife() const {
    return state_->infiniteLifeExpireDate >= Now();
}
float LifeController::GetInfiniteExpiresSeconds() const {
    return static_cast<float>(std::max(state_->infiniteLifeExpireDate - Now(), 0.0));
}
void LifeController::AddInfiniteLifeTime(int minutes) {
    Infrastructure::GivenTime{state_->infiniteLifeBeginDate, state_->infiniteLifeExpireDate}.Add(
        Now(), minutes * 60.0);
}

bool LifeController::BombResurrectAvailable() const {
    return state_->bombResurrectCount <= 0;
}
void LifeController::UseBombResurrect() {
    ++state_->bombResurrectCount;
}

}  // namespace Features::Economy
