#include "quarrow/shop/OfferRule.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferPopup.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferRule.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferService.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferUiController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::FreePaidOffer;
using namespace PurchaseSystem;

void AddFreePaidOffer(FeatureList& game) {
    game.Template(BuildFreePaidOfferPopup);
    game.Template(BuildFreePaidOfferWidget);
    game.Service<FreePaidOfferRule, IOfferRule>();
    game.Service<FreePaidOfferService>();
    game.Service<FreePaidOfferUiController>();
}

}  // namespace Infrastructure
