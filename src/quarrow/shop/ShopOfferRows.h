// The rows of the shop: headings, packs of coins, bundles, and coins for an advertisement.
#pragma once

#include "engine/ui/Text.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/toolkit/lists/ScrollElement.h"
#include "quarrow/toolkit/style/Style.h"

namespace Infrastructure {
class GameButton;
class Sign;
}  // namespace Infrastructure

namespace Features::PlayerProfile {
class PlayerProfileController;
class ProfilePicture;
}  // namespace Features::PlayerProfile

namespace Features::ShopUi {

using Infrastructure::PurchaseSystem::PurchaseOfferUiDatasource;

class ShopOfferScrollElement final : public Infrastructure::ScrollElement<PurchaseOfferUiDatasource> {
public:
    using ScrollElement::ScrollElement;
    // A tap on it buys.
    void SetBuyButton(Infrastructure::GameButton& button);
    // Null for what can't be had now.
    Infrastructure::GameButton* BuyButton() const { return buyButton_.Get(); }
    void SetTimer(Engine::Text& timer) { timer_ = timer; }
    void SetTimeRest(double seconds);
    // What sells the golden profile shows it on the player.
    void SetPortrait(PlayerProfile::ProfilePicture& picture, Engine::Text& name);
    void ShowPlayer(const PlayerProfile::PlayerProfileController& player);

private:
    Engine::Ref<Infrastructure::GameButton> buyButton_;
    Engine::Ref<Engine::Text> timer_, name_;
    Engine::Ref<PlayerProfile::ProfilePicture> picture_;
    Engine::Subscription click_;
};

// The usual price, crossed out.
Infrastructure::Sign& AddOldPrice(Engine::SceneObject& parent, std::string price = {},
                                  Engine::Color color = Style::SoftInk);

ShopOfferScrollElement& AddShopOffer(Engine::SceneObject& parent, const PurchaseOfferUiDatasource& offer,
                                     const std::vector<Economy::RewardItemVisualData>& rewards);
// The same offer where there is less room than in the shop: a card of that size.
constexpr Engine::Vec2 SmallOfferSize{904, 300};
ShopOfferScrollElement& AddSmallShopOffer(Engine::SceneObject& parent, const PurchaseOfferUiDatasource& offer,
                                          const std::vector<Economy::RewardItemVisualData>& rewards);

}  // namespace Features::ShopUi
