#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/ShopController.h"
#include "quarrow/shop/ShopPopup.h"
#include "quarrow/shop/StorePrices.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::ShopUi;
using namespace PurchaseSystem;

void AddShop(FeatureList& game) {
    game.Template(BuildShopPopup);
    game.Template("ShopWidget", BuildShopWidget);
    game.Service<PurchaseOfferContainer, IMovesOver>();
    game.Service<PurchaseManager>();
    game.Service<StorePrices>();
    game.Service<ShopController>();
}

}  // namespace Infrastructure
