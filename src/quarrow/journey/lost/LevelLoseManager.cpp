#include "quarrow/journey/lost/LevelLoseManager.h"

#include "engine/base/Random.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/FeatureUnlockConfiguration.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/ComplexReward.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/journey/lost/ResurrectConfig.h"
#include "quarrow/journey/lost/ResurrectOffers.h"
#include "quarrow/journey/lost/ResurrectPopup.h"
#include "quarrow/journey/lost/TextKeys.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/journey/outcome/LevelReward.h"
#include "quarrow/live_events/competition/CompetitionManager.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackCollectController.h"
#include "quarrow/live_events/win_streak/WinStreakConfig.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/words/LevelEvents.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Level {

using namespace Infrastructure;
using Economy::CurrencyData;
using Economy::CurrencyType;

LevelLoseManager::LevelLoseManager(
    const ConfigProvider& configProvider, const LevelService& levelService, const LevelReward& reward,
    LevelOutcome& outcome, ResurrectOffers& resurrectOffers, Economy::Wallet& wallet,
    Economy::LifeController& lifeController, const SuperSpeed::SuperSpeedController& superSpeedController,
    const WinStreak::WinStreakStateController& winStreak,
    const RewardTrack::RewardTrackCollectController& rewardTrack,
    const LavaQuest::LavaQuestStateController& lavaQuest, const Competition::CompetitionManager& competition,
    const ShopUi::ShopDoor& shopDoor, const PurchaseSystem::PurchaseOfferContainer& offers,
    const DateTimeService& dateTime, PopupService& popupService, Engine::Random& random,
    Events::DeathEvent& deathEvent, Events::CollectItemEvent& collectItemEvent)
    : configProvider_(configProvider),
      levelService_(levelService),
      reward_(reward),
      outcome_(outcome),
      resurrectOffers_(resurrectOffers),
      wallet_(wallet),
      lifeController_(lifeController),
      superSpeedController_(superSpeedController),
      winStreak_(winStreak),
      rewardTrack_(rewardTrack),
      lavaQuest_(lavaQuest),
      competition_(competition),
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
        if (item->Group() != ItemGroup::Damage) return;
        Die(LoseReason::Bomb);
        if (item->Type() == CollectableType::Bomb) Infrastructure::PlaySound(SfxType::BombExplode);
    });
    subscriptions_ += deathEvent_.Subscribe([this] {
        // A bomb has killed with its bite; now its fire is out.
        if (deathEvent_.reason == LoseReason::Timer) Die(LoseReason::Timer);
        HandleDeath();
    });
    subscriptions_ += outcome_.OnLost.Subscribe([this] { ClosePopups(); });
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
    if (isForgiven) {
        tasks_.Run(OpenFirstBombResurrectPopupAsync());
    } else if (offer) {
        tasks_.Run(OpenResurrectPopupAsync(*offer));
    } else {
        OnDeclineResurrect();
    }
}

Engine::Task<> LevelLoseManager::OpenFirstBombResurrectPopupAsync() {
    firstBombResurrectPopup_ = co_await popupService_.GetAsync<FirstBombResurrectPopup>();
    if (outcome_.Stage() != LevelStage::Offered) co_return;
    firstBombResurrectPopup_->SetUp([this] { OnFirstBombResurrect(); });
    firstBombResurrectPopup_->Initialize();
    firstBombResurrectPopup_->Open();
    Infrastructure::PlaySound(SfxType::ResurrectOpen);
}

Engine::Task<> LevelLoseManager::OpenResurrectPopupAsync(const CurrencyResurrectData& row) {
    CurrencyResurrectData offer = row;
    const CurrencyData* currency = configProvider_.Get<Economy::CurrencyConfig>().TryGet(offer.currency);
    resurrectPopup_ = co_await popupService_.GetAsync<ResurrectPopup>();
    if (outcome_.Stage() != LevelStage::Offered) co_return;
    ResurrectPopup::Offer shown{.loseReason = attempt_.reason,
                                .addedSeconds = offer.resurrectAddedSeconds,
                                .currencyIcon = currency ? currency->iconName : "",
                                .price = offer.price,
                                .buyCallback = [this, offer] { OnBuyResurrect(offer); },
                                .closeCallback = [this] { OnDeclineResurrect(); }};
    if (const RewardResurrectData* reward = FindRewardOffer()) {
        shown.addedSecondsWithAd = reward->resurrectAddedSeconds;
        shown.rewardCallback = [this, seconds = reward->resurrectAddedSeconds] {
            OnRewardedAdsResurrect(seconds);
        };
    }
    resurrectPopup_->SetUp(std::move(shown), GetLostItems());
    resurrectOffers_.ShowIn(*resurrectPopup_, attempt_.reason,
                            [this](const Economy::ComplexReward& reward) { return OnBuyReward(reward); });
    resurrectPopup_->Initialize();
    resurrectPopup_->Open();
    Infrastructure::PlaySound(SfxType::ResurrectOpen);
}

const RewardResurrectData* LevelLoseManager::FindRewardOffer() const {
    if (!lifeController_.RewardedResurrectAvailable()) return nullptr;
    const RewardResurrectData* row = configProvider_.Get<ResurrectConfig>().GetRewardResurrectData(
        attempt_.reason, levelService_.GetCurrentLevelData().difficulty, attempt_.loseCounter);
    if (!row) return nullptr;
    const ResurrectFeatureData feature = configProvider_.Get<ResurrectConfig>().Feature();
    const PurchaseSystem::PurchaseState& purchases = offers_.State();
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
    outcome_.Lose(attempt_.reason);
}

void LevelLoseManager::ClosePopups() {
    if (resurrectPopup_) resurrectPopup_->Close();
    if (firstBombResurrectPopup_) firstBombResurrectPopup_->Close();
}

std::vector<LostItemData> LevelLoseManager::GetLostItems() const {
    const auto& settings = configProvider_.Get<LostItemSettings>();
    std::vector<LostItemData> items;
    auto add = [&](LostItemType type, std::string icon, std::string_view title, std::string slotText) {
        const LostItemSettingData* row = settings.GetLostItemSettingData(type);
        if (!row) return;
        auto place = std::ranges::upper_bound(items, row->priority, {}, &LostItemData::priority);
        items.insert(place, {type, std::move(icon), Infrastructure::TextOf(title), std::move(slotText),
                             row->needCross, row->priority});
    };
    using namespace LocKeys::ResurrectPopup;
    const int streak = winStreak_.CurrentLevel(), treats = rewardTrack_.CollectedCount();
    const bool isOnQuest = lavaQuest_.IsFeatureEnabled() && lavaQuest_.IsStartedState();
    if (streak > 0)
        add(LostItemType::Winstreaks, winStreak_.GetWinStreakData(streak).iconName, LostWinstreak, "");
    if (treats > 0) {
        add(LostItemType::RewardTrackItem,
            configProvider_.Get<CollectablesConfig>().IconName(rewardTrack_.TargetItemType()),
            LostRewardTrack, std::to_string(treats * reward_.TreatMultiplier()));
    }
    if (isOnQuest) {
        add(LostItemType::LavaQuest, "lava-quest", LostLavaQuest,
            fmt::format("{}/{}", lavaQuest_.CurrentStepIdx() + 1, lavaQuest_.MaxStepIdx()));
    }
    add(LostItemType::Coins, "coin", LostCoins, std::to_string(reward_.ShownCoins()));
    // Next to streak, treats and quest a life is no loss to speak of.
    if (streak == 0 && treats == 0 && !isOnQuest) add(LostItemType::Lives, "life-broken", LostLives, "1");
    if (superSpeedController_.IsSuperSpeedActive())
        add(LostItemType::SuperSpeed, "super-speed", LostSuperSpeed, "");
    if (const int factor = competition_.GetMultiplierState().multiplierCurNum; factor > 1) {
        add(LostItemType::CompetitionWinstreak, "competition", LostCompetitionWinstreak,
            fmt::format("X{}", factor));
    }
    return items;
}

}  // namespace Features::Level
