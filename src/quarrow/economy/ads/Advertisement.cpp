#include "quarrow/economy/ads/Advertisement.h"

#include "engine/base/FrameClock.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/systems/ProgressSaver.h"
#include "quarrow/economy/PlayerLevel.h"
#include "quarrow/economy/ads/AdsConfig.h"
#include "quarrow/economy/ads/AdvertisementState.h"
#include "quarrow/economy/ads/TarnixInterstitialCirclePopup.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Infrastructure {

Advertisement::Advertisement(IPublisherSdk& sdk, const ConfigProvider& configProvider,
                             const Features::Economy::IPlayerLevel& playerLevel, PopupService& popupService,
                             AnalyticSender& analytics, ProgressSaver& saver, const Engine::FrameClock& clock)
    : sdk_(sdk),
      config_(configProvider.Get<AdsConfig>()),
      playerLevel_(playerLevel),
      popupService_(popupService),
      analytics_(analytics),
      saver_(saver),
      clock_(clock) {}

void Advertisement::Load(Progress& progress) {
    state_ = &progress.advertisementState.Open<Infrastructure::AdvertisementState>();
}

void Advertisement::Initialize() {
    sdk_.SetPremium(IsPremium());
}

bool Advertisement::IsPremium() const {
    return state_->isPremium;
}

void Advertisement::EnablePremium() {
    state_->isPremium = true;
    sdk_.SetPremium(true);
    OnPremiumChange.Raise();
}

void Advertisement::ShowRateAppPopup() {
    sdk_.ShowRateAppPopup();
    OnRatePopupShow.Raise();
}
bool Advertisement::IsRateAppPopupShown() const {
    return sdk_.IsRateAppPopupShown();
}

int Advertisement::InterstitialCount() const {
    return state_->interstitialsCount;
}

bool Advertisement::IsAvailable(const AdPlacement& placement) {
    constexpr double AskAgainAfter = 0.5;
    double now = clock_.UnscaledTime();
    auto known = answers_.find(placement.key);
    if (known != answers_.end() && now - known->second.time < AskAgainAfter) return known->second.isAvailable;
    return answers_.insert_or_assign(placement.key, Answer{now, sdk_.IsAdAvailable(placement)})
        .first->second.isAvailable;
}

Engine::Task<bool> Advertisement::ShowAsync(AdPlacement placement) {
    bool isInterstitial = placement.kind == AdKind::Interstitial;
    if ((isInterstitial && IsPremium()) || !IsAvailable(placement)) co_return false;
    if (isInterstitial && sdk_.GetAdsSettings().isInterstitialAnnounced) co_await AnnounceAsync(placement);
    answers_.clear();
    // It counts from its beginning: the game may be closed before its end.
    if (isInterstitial) ++state_->interstitialsCount;
    AdResult result = co_await sdk_.ShowAd(placement);
    popupService_.HoldTaps();
    if (isInterstitial && result == AdResult::Refused) --state_->interstitialsCount;
    // With what the player is given for it in this frame.
    if (!isInterstitial && result == AdResult::Finished) saver_.SaveSoon();
    co_return result == AdResult::Finished;
}

Engine::Task<> Advertisement::AnnounceAsync(AdPlacement placement) {
    analytics_.SendEvent("tn_interstitial_popup_show", {.extra1 = placement.key});
    auto popup = co_await popupService_.OpenAsync<TarnixInterstitialCirclePopup>();
    co_await popup->CountDownAsync(static_cast<float>(sdk_.GetAdsSettings().announcementSeconds));
    popup->Close();
    analytics_.SendEvent("tn_interstitial_popup_hide", {.extra1 = placement.key});
}

Engine::Task<> Advertisement::ShowOnWinLevelAsync() {
    if (playerLevel_.CurrentLevelNumber() < config_.Data().interMinLvlNumber) co_return;
    co_await ShowAsync(AdsKeys::Inter::LvlComplete);
    OnInterstitialShown.Raise();
}

}  // namespace Infrastructure
