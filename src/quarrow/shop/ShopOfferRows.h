// The rows of the shop: headings, packs of coins, bundles, and coins for an advertisement.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/toolkit/lists/ScrollElement.h"

namespace Infrastructure {
class GameButton;
}

namespace Features::ShopUi {

using Infrastructure::PurchaseSystem::PurchaseOfferUiDatasource;

class ShopOfferScrollElement final : public Infrastructure::ScrollElement<PurchaseOfferUiDatasource> {
public:
    using ScrollElement::ScrollElement;
    // A tap on it buys.
    void SetBuyButton(Infrastructure::GameButton& button);

private:
    Engine::Subscription click_;
};

ShopOfferScrollElement& AddShopOffer(Engine::SceneObject& parent, const PurchaseOfferUiDatasource& offer,
                                     const std::vector<Economy::RewardItemVisualData>& rewards);

}  // namespace Features::ShopUi
