// Shows the advertisements, but not to players who have paid for a game without them. A button that offers a
// reward for watching is a RewardAdsButton, which does all of this by itself.
//
//     if (co_await advertisement.ShowAsync(AdsKeys::Rewarded::BuyLife)) AddLife();
#pragma once

#include <map>

#include "engine/base/Event.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/publisher_sdk/AdPlacement.h"

namespace Engine {
class FrameClock;
}
namespace Features::Economy {
class IPlayerLevel;
}

namespace Infrastructure {

class AdsConfig;
class AnalyticSender;
class ConfigProvider;
class IPublisherSdk;
class PopupService;
class ProgressSaver;
struct AdvertisementState;

class Advertisement final : public ISystemInitializable, public ISavable {
public:
    Advertisement(IPublisherSdk& sdk, const ConfigProvider& configProvider,
                  const Features::Economy::IPlayerLevel& playerLevel, PopupService& popupService,
                  AnalyticSender& analytics, ProgressSaver& saver, const Engine::FrameClock& clock);

    // May be asked in every frame: the SDK hears of it twice a second at most.
    bool IsAvailable(const AdPlacement& placement);
    // Ends when the player is back in the game, at once when there is nothing to show. True when it was
    // watched to the end. Interstitials spare premium players.
    Engine::Task<bool> ShowAsync(AdPlacement placement);
    // What may follow a won level; early levels have none.
    Engine::Task<> ShowOnWinLevelAsync();
    // After every won level that may have had one, with the new count.
    Engine::Event<> OnInterstitialShown;
    int InterstitialCount() const;

    bool IsPremium() const;
    void EnablePremium();
    Engine::Event<> OnPremiumChange;

    void ShowRateAppPopup();
    bool IsRateAppPopupShown() const;
    Engine::Event<> OnRatePopupShow;

    void Initialize() override;
    void Load(Progress& progress) override;
    // What changes is written into the record at once.
    void Save(Progress&) override {}

private:
    Engine::Task<> AnnounceAsync(AdPlacement placement);

    struct Answer {
        double time;
        bool isAvailable;
    };

    IPublisherSdk& sdk_;
    const AdsConfig& config_;
    const Features::Economy::IPlayerLevel& playerLevel_;
    PopupService& popupService_;
    AnalyticSender& analytics_;
    ProgressSaver& saver_;
    const Engine::FrameClock& clock_;
    std::map<std::string_view, Answer> answers_;  // by the placement's key
    AdvertisementState* state_ = nullptr;
};

}  // namespace Infrastructure
