// The banner at the foot of the screen: which scene has one, from which level on, and room for it. The
// publisher may have none to show, so each scene asks a few times. Premium players never see it.
#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"

namespace Features::Economy {
class IPlayerLevel;
}

namespace Infrastructure {

class AdsConfig;
class Advertisement;
class ConfigProvider;
class IPublisherSdk;
class MainUIProvider;

class BannerService {
public:
    BannerService(IPublisherSdk& sdk, Advertisement& advertisement, const ConfigProvider& configProvider,
                  const Features::Economy::IPlayerLevel& playerLevel, const MainUIProvider& mainUIProvider);

    // The player sees the scene; the player leaves it.
    void BeginScene(std::string_view sceneName);
    void EndScene();
    // Some scenes have none while the shop is open.
    void SetShopOpen(bool isOpen);

    bool IsBannerOn() const { return isBannerOn_; }

private:
    bool IsAllowed() const;
    void Refresh();
    Engine::Task<> RequestAsync();
    void SetBannerOn(bool isOn);

    IPublisherSdk& sdk_;
    Advertisement& advertisement_;
    const AdsConfig& config_;
    const Features::Economy::IPlayerLevel& playerLevel_;
    const MainUIProvider& mainUIProvider_;

    std::string sceneName_;  // empty between two scenes
    bool isShopOpen_ = false;
    bool isBannerOn_ = false;
    Engine::TaskScope request_;
    Engine::Subscriptions subscriptions_;
};

}  // namespace Infrastructure
