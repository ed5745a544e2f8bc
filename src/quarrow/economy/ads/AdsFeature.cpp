#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/BannerService.h"
#include "quarrow/economy/ads/CheatBannerOffsetPopup.h"
#include "quarrow/economy/ads/CrossPromo.h"
#include "quarrow/economy/ads/CrossPromoService.h"
#include "quarrow/economy/ads/RewardedAds.h"
#include "quarrow/economy/ads/TarnixInterstitialCirclePopup.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

void AddAds(FeatureList& game) {
    game.Template(BuildCheatBannerOffsetPopup);
    game.Template(BuildTarnixInterstitialCirclePopup);
    game.Service<Advertisement>();
    game.Template(BuildCrossPromo);
    game.Service<BannerService>();
    game.Service<CrossPromoService>();
    game.Service<RewardedAds>();
}

}  // namespace Infrastructure
