#include "quarrow/journey/lost/LevelLoseManager.h"

#include "engine/base/Random.h"
#include "engine/tasks/OrElse.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/FeatureUnlockConfiguration.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/ComplexReward.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/journey/lost/LostItemList.h"
#include "quarrow/journey/lost/ResurrectConfig.h"
#include "quarrow/journey/lost/ResurrectOffers.h"
#include "quarrow/journey/lost/ResurrectPopup.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Level {

using namespace Infrastructure;
using Economy::CurrencyType;

LevelLoseManager::LevelLoseManager(const ConfigProvider& configProvider, const LevelService& levelService,
                                   const LostItemList* lostItems, LevelOutcome& outcome,
                                   ResurrectOffers* resurrectOffers, Economy::Wallet& wallet,
                                   Economy::LifeController& lifeController,
                                   const CharacterManager& characterManager, const ShopUi::ShopDoor& shopDoor,
                                   PurchaseSystem::PurchaseOfferContainer* offers,
                                   const DateTimeService& dateTime, PopupService& popupService,
                                   Engine::Random& random, Events::DeathEvent& deathEvent,
                                   Events::CollectItemEvent& collectItemEvent)
    : configProvider_(configProvider),
      levelService_(levelService),
      lostItems_(lostItems),
      outcome_(outcome),
      resurrectOffers_(resurrectOffers),
      wallet_(wallet),
      lifeController_(lifeController),
      characterManager_(characterManager),
      shopDoor_(shopDoor),
      offers_(offers),
      dateTime_(dateTime),
      popupService_(popupService),
      random_(random),
      deathEvent_(deathEvent),
      collectItemEvent_(collectItemEvent) {}

void LevelLoseManager::RestoreSessionState(const LevelSessionData& sessionData) {
    attempt_ = {sessionData.loseReason, sessionData.loseCounter, sessionData.currencyResurrectNumber};
}
void LevelLoseManager::SaveSessionState(LevelSessionData& sessionData) {
    sessionData.loseReason = attempt_.reason;
    sessionData.loseCounter = attempt_.loseCounter;
    sessionData.currencyResurrectNumber = attempt_.currencyResurrectNumber;
}

void LevelLoseManager::Initialize() {
    subscriptions_ += collectItemEvent_.Subscribe([this](const CollectableItem* item) {
        if (!characterManager_.IsKilledBy(*item)) return;
        Die(LoseReason::Bomb);
        if (item->Type() == CollectableType::Bomb) PlaySound(SfxType::BombExplode);
    });
    subscriptions_ += deathEvent_.Subscribe([this] {
        // A bomb has killed with its bite; now its fire is out.
        if (deathEvent_.reason == LoseReason::Timer) Die(LoseReason::Timer);
        HandleDeath();
    });
    subscriptions_ += outcome_.OnLost.Subscribe([this] { ClosePopups(); });
    // Endless lives may be bought or end while the question stands open.
    auto refresh = [this] {
        if (resurrectPopup_ && resurrectPopup_->IsOpened())
            resurrectPopup_->SetLostItems(GetLostItems(lostItems_));
    };
    subscriptions_ += lifeController_.OnTimerUpdate.Subscribe([refresh](const auto&) { refresh(); });
    if (offers_)
        subscriptions_ += offers_->OnPurchaseCompleted.Subscribe([refresh](auto, bool) { refresh(); });
}

void LevelLoseManager::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
}

void LevelLoseManager::Die(LoseReason reason) {
    if (outcome_.Die()) attempt_.reason = reason;
}

void LevelLoseManager::HandleDeath() {
    if (!outcome_.OfferSecondChance()) return;
    AudioService::I()->PauseMusic();
    bool isForgiven = attempt_.reason == LoseReason::Bomb && lifeController_.BombResurrectAvailable() &&
                      configProvider_.Get<FeatureUnlockConfiguration>().FirstBombResurrectPopupUnlocked();
    const CurrencyResurrectData* offer = configProvider_.Get<ResurrectConfig>().GetCurrencyResurrectData(
        attempt_.reason, levelService_.GetCurrentLevelData().difficulty, attempt_.currencyResurrectNumber);
    auto lose = [this] { outcome_.Lose(attempt_.reason); };
    if (!isForgiven && !offer) return lose();
    // The level stands still until the player has answered.
    tasks_.Run(
        Engine::OrElse(isForgiven ? OpenFirstBombResurrectPopupAsync() : OpenResurrectPopupAsync(*offer),
                       "[Level] the second chance can't be offered, so the level is lost", lose));
}

Engine::Task<> LevelLoseManager::OpenFirstBombResurrectPopupAsync() {
    firstBombResurrectPopup_ = co_await popupService_.GetAsync<FirstBombResurrectPopup>();
    if (outcome_.Stage() != LevelStage::Offered) co_return;
    firstBombResurrectPopup_->SetUp([this] { OnFirstBombResurrect(); });
    firstBombResurrectPopup_->Initialize();
    firstBombResurrectPopup_->Open();
    PlaySound(SfxType::ResurrectOpen);
}

Engine::Task<> LevelLoseManager::OpenResurrectPopupAsync(const CurrencyResurrectData& row) {
    CurrencyResurrectData offer = row;
    resurrectPopup_ = co_await popupService_.GetAsync<ResurrectPopup>();
    if (outcome_.Stage() != LevelStage::Offered) co_return;
    ResurrectPopup::Offer shown{.loseReason = attempt_.reason,
                                .addedSeconds = offer.resurrectAddedSeconds,
                                .currency = offer.currency,
                                .price = offer.price,
                                .buyCallback = [this, offer] { OnBuyResurrect(offer); },
                                .closeCallback = [this] { OnDeclineResurrect(); }};
    if (const RewardResurrectData* reward = FindRewardOffer()) {
        shown.addedSecondsWithAd = reward->resurrectAddedSeconds;
        shown.rewardCallback = [this, seconds = reward->resurrectAddedSeconds] {
            OnRewardedAdsResurrect(seconds);
        };
    }
    resurrectPopup_->SetUp(std::move(shown), GetLostItems(lostItems_));
    if (resurrectOffers_) {
        resurrectOffers_->ShowIn(
            *resurrectPopup_, attempt_.reason,
            [this](const Economy::ComplexReward& reward) { return OnBuyReward(reward); });
    }
    resurrectPopup_->Initialize();
    resurrectPopup_->Open();
    PlaySound(SfxType::ResurrectOpen);
}

const RewardResurrectData* LevelLoseManager::FindRewardOffer() const {
    if (!lifeController_.RewardedResurrectAvailable()) return nullptr;
    const RewardResurrectData* row = configProvider_.Get<ResurrectConfig>().GetRewardResurrectData(
        attempt_.reason, levelService_.GetCurrentLevelData().difficulty, attempt_.loseCounter);
    if (!row) return nullptr;
    const ResurrectFeatureData feature = configProvider_.Get<ResurrectConfig>().Feature();
    if (!offers_) return row;
    const PurchaseSystem::PurchaseState& purchases = offers_->State();
    const bool isUnlucky = random_.Range(1, 101) > row->rewardChance;
    const bool needsLuck = !feature.rewardChanceOnlyPayer || purchases.cumulativeSpendedUsd > 0;
    if (isUnlucky && needsLuck) return nullptr;
    const Engine::DateTime hiddenSince =
        dateTime_.TryGetServerTime().now.AddSeconds(-60 * feature.rewardHideAfterPaymentTimeMin);
    const bool hasJustPaid = std::ranges::any_of(purchases.purchasedInAppDataList, [&](const auto& purchase) {
        return purchase.dateTime > hiddenSince;
    });
    return feature.rewardHideAfterPayment && hasJustPaid ? nullptr : row;
}

// ---- The player's answer: the first one counts

void LevelLoseManager::OnRewardedAdsResurrect(int addedSeconds) {
    if (outcome_.Stage() != LevelStage::Offered) return;
    lifeController_.UseRewardedResurrect();
    ++attempt_.loseCounter;
    Resurrect(addedSeconds);
}

void LevelLoseManager::OnBuyResurrect(const CurrencyResurrectData& offer) {
    if (outcome_.Stage() != LevelStage::Offered) return;
    if (!wallet_.IsEnough(offer.currency, offer.price)) {
        shopDoor_.HandleNotEnough(offer.currency, PurchaseSystem::ShopOpenSource::ResurrectAttempt);
        return;
    }
    wallet_.Decrease(offer.currency, offer.price, Economy::Reason::Out::Resurrect);
    ++attempt_.loseCounter;
    ++attempt_.currencyResurrectNumber;
    Resurrect(offer.resurrectAddedSeconds);
}

void LevelLoseManager::OnFirstBombResurrect() {
    if (outcome_.Stage() != LevelStage::Offered) return;
    lifeController_.UseBombResurrect();
    Resurrect(0);
}

bool LevelLoseManager::OnBuyReward(const Economy::ComplexReward& reward) {
    const bool isEnough =
        attempt_.reason == LoseReason::Timer ? reward.resurrectTimeRewardSec > 0 : reward.resurrectReward;
    if (!isEnough || outcome_.Stage() != LevelStage::Offered) return false;
    Resurrect(reward.resurrectTimeRewardSec);
    return true;
}

void LevelLoseManager::Resurrect(int addedSeconds) {
    ClosePopups();
    AudioService::I()->UnpauseMusic();
    outcome_.Revive(attempt_.reason == LoseReason::Timer ? addedSeconds : 0);
}

void LevelLoseManager::OnDeclineResurrect() {
    // Nothing is lost that the player wasn't told of.
    if (resurrectPopup_->SetLostItems(GetLostItems(lostItems_))) return;
    ClosePopups();
    outcome_.Lose(attempt_.reason);
}

void LevelLoseManager::ClosePopups() {
    if (resurrectPopup_) resurrectPopup_->Close();
    if (firstBombResurrectPopup_) firstBombResurrectPopup_->Close();
}

}  // namespace Features::Level
