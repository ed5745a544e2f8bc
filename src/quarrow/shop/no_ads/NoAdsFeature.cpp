#include "quarrow/shop/OfferRule.h"
#include "quarrow/shop/no_ads/NoAdsPurchasePopup.h"
#include "quarrow/shop/no_ads/NoAdsSaleController.h"
#include "quarrow/shop/no_ads/NoAdsUiController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::NoAdsUi;
using namespace PurchaseSystem;

void AddNoAds(FeatureList& game) {
    game.Template(BuildNoAdsPurchasePopup);
    game.Template("NoAdsWidget", BuildNoAdsWidget);
    game.Service<NoAdsSaleController, IOfferRule>();
    game.Service<NoAdsUiController>();
}

}  // namespace Infrastructure
