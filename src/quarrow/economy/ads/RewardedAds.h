// The way to a reward for watching an advertisement, the same for every feature that offers one: it reports
// the offer and the tap to analytics, shows the advertisement, and tells the player why there is no reward.
//
//     if (co_await rewardedAds.WatchAsync({.placement = AdsKeys::Rewarded::BuyLife, .screen = "BuyLifePopup",
//                                          .element = "Free", .warningPlace = place})) AddLife();
//
// One is watched at a time: two taps bring one advertisement and one reward.
#pragma once

#include <string>

#include "engine/base/Math.h"
#include "engine/tasks/Task.h"
#include "quarrow/publisher_sdk/AdPlacement.h"

namespace Features::Level {
class WarningService;
}

namespace Infrastructure {

class Advertisement;
class AnalyticSender;
class InternetConnectChecker;

class RewardedAds {
public:
    RewardedAds(Advertisement& advertisement, AnalyticSender& analytics,
                const Features::Level::WarningService& warningService, InternetConnectChecker& internet)
        : advertisement_(advertisement),
          analytics_(analytics),
          warningService_(warningService),
          internet_(internet) {}

    struct Request {
        AdPlacement placement;
        std::string screen, element;  // what was tapped
        Engine::Vec2 warningPlace{0};
        bool isPlaceAnchored = false;
        // Where there is no advertisement to show, a player who is online gets the reward all the same.
        bool isGivenWithoutAd = false;
    };

    bool IsAvailable(const AdPlacement& placement) const;
    // The player sees that there is one; once for each time that the offer appears.
    void TellOffer(const AdPlacement& placement) const;
    // Whether the reward is earned.
    Engine::Task<bool> WatchAsync(Request request);

private:
    Engine::Task<bool> IsOnlineAsync() const;

    Advertisement& advertisement_;
    AnalyticSender& analytics_;
    const Features::Level::WarningService& warningService_;
    InternetConnectChecker& internet_;
    bool isWatching_ = false;
};

}  // namespace Infrastructure
