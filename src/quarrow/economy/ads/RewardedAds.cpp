#include "quarrow/economy/ads/RewardedAds.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/InternetConnectChecker.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/TextKeys.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"

namespace Infrastructure {

using Engine::Task;

bool RewardedAds::IsAvailable(const AdPlacement& placement) const {
    return advertisement_.IsAvailable(placement);
}

void RewardedAds::TellOffer(const AdPlacement& placement) const {
    if (IsAvailable(placement)) analytics_.SendRewardedOfferEvent(placement);
}

Task<bool> RewardedAds::WatchAsync(Request request) {
    if (isWatching_) co_return false;
    struct Watching {
        explicit Watching(bool& flag) : flag(flag) { flag = true; }
        ~Watching() { flag = false; }
        bool& flag;
    } watching(isWatching_);
    analytics_.TrackClick(request.screen, request.element);
    const bool wasAvailable = IsAvailable(request.placement);
    const bool isEarned = wasAvailable ? co_await advertisement_.ShowAsync(request.placement)
                                       : request.isGivenWithoutAd && co_await IsOnlineAsync();
    if (!isEarned)
        warningService_.ShowAlert(TextOf(wasAvailable ? LocKeys::Ads::NotFinish : LocKeys::Ads::Loading),
                                  Pool::FloatingTextType::RewAdsText, request.warningPlace,
                                  request.isPlaceAnchored);
    co_return isEarned;
}

// A network alone is not enough: a server has to answer.
Task<bool> RewardedAds::IsOnlineAsync() const {
    try {
        co_return co_await internet_.Have({});
    } catch (const Engine::OperationCancelled&) {
        co_return false;
    }
}

}  // namespace Infrastructure
