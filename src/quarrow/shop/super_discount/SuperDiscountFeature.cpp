#include "quarrow/shop/super_discount/SuperDiscountPopup.h"
#include "quarrow/shop/super_discount/SuperDiscountUiController.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::SuperDiscountUi;

void AddSuperDiscount(FeatureList& game) {
    game.Template(BuildSuperDiscountPopup);
    game.Template(BuildSuperDiscountWidget);
    game.Service<SuperDiscountUiController>();
}

}  // namespace Infrastructure
