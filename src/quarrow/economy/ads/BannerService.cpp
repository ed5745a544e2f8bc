#include "quarrow/economy/ads/BannerService.h"

#include "engine/base/Log.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/PlayerLevel.h"
#include "quarrow/economy/ads/AdsConfig.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/toolkit/main_ui/MainUICanvasHandler.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"

namespace Infrastructure {

BannerService::BannerService(IPublisherSdk& sdk, Advertisement& advertisement,
                             const ConfigProvider& configProvider,
                             const Features::Economy::IPlayerLevel& playerLevel,
                             const MainUIProvider& mainUIProvider)
    : sdk_(sdk),
      advertisement_(advertisement),
      config_(configProvider.Get<AdsConfig>()),
      playerLevel_(playerLevel),
      mainUIProvider_(mainUIProvider) {
    subscriptions_ += sdk_.OnBannerShown.Subscribe([this] { IsAllowed() ? SetBannerOn(true) : Refresh(); });
    subscriptions_ += advertisement_.OnPremiumChange.Subscribe([this] { Refresh(); });
    subscriptions_ += advertisement_.OnRatePopupShow.Subscribe([this] { Refresh(); });
}

void BannerService::BeginScene(std::string_view sceneName) {
    sceneName_ = sceneName;
    Refresh();
}
void BannerService::EndScene() {
    sceneName_.clear();
    Refresh();
}

void BannerService::SetShopOpen(bool isOpen) {
    const bool wasAllowed = IsAllowed();
    isShopOpen_ = isOpen;
    if (IsAllowed() != wasAllowed) Refresh();
}

// No banner before the player was asked to rate the game: new players are spared.
bool BannerService::IsAllowed() const {
    return config_.IsBannerEnabledOn(sceneName_, isShopOpen_) &&
           playerLevel_.CurrentLevelNumber() >= config_.Data().rateUsMinLvlNumber &&
           advertisement_.IsRateAppPopupShown() && !advertisement_.IsPremium();
}

void BannerService::Refresh() {
    request_.Clear();
    if (IsAllowed()) {
        request_.Run(RequestAsync());
    } else {
        sdk_.HideBanner();
        SetBannerOn(false);
    }
}

Engine::Task<> BannerService::RequestAsync() {
    for (int left = config_.Data().showBannerRequestAttempts; left > 0 && !isBannerOn_; --left) {
        if (config_.Data().isDebugBanner)
            Engine::Log::Info("[BannerService] RequestShowBanner, {} left", left - 1);
        sdk_.ShowBanner();
        co_await Engine::UnscaledSeconds(static_cast<float>(config_.Data().showBannerRetryDelayMs) / 1000);
    }
}

void BannerService::SetBannerOn(bool isOn) {
    isBannerOn_ = isOn;
    mainUIProvider_.SafeAreaTransform().Object().Get<MainUICanvasHandler>().SetBanner(
        isOn, sdk_.GetBackgroundBannerSize());
}

}  // namespace Infrastructure
