// The shop: the player's coins and a list of all that is for sale. In the menu it is one of the tabs'
// screens; over a popup it closes by a button of its own.
#pragma once

#include "quarrow/shop/ShopOfferRows.h"
#include "quarrow/toolkit/lists/ScrollElementList.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/widgets/Widget.h"

namespace Features::Economy {
class CurrencyUIController;
class RewardVisualDataService;
}  // namespace Features::Economy

namespace Infrastructure {
class Page;
}

namespace Features::ShopUi {

class ShopPopup final : public Infrastructure::PopupBase {
public:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;
    struct Pieces {
        Infrastructure::Page& page;
        Economy::CurrencyUIController& coinsUI;
        Infrastructure::ScrollElementList<PurchaseOfferUiDatasource>& offerList;
    };
    explicit ShopPopup(const Pieces& pieces) : pieces_(pieces) {}
    void Construct(const Economy::RewardVisualDataService& rewardVisuals,
                   const PlayerProfile::PlayerProfileController& player) {
        rewardVisuals_ = &rewardVisuals;
        player_ = &player;
    }

    Engine::Event<OfferId> OnOfferBuyAttempt;
    // It came into sight.
    Engine::Event<OfferId> OnOfferShow;

    // May be called at any time: what looks the same stays as it is.
    void UpdateOfferList(const std::vector<PurchaseOfferUiDatasource>& offers);
    // Whether the open list has it.
    bool Shows(OfferId id) const;
    // To the first of its kind, or to the top.
    void ScrollToOfferType(Infrastructure::PurchaseSystem::PurchaseOfferUiType type);
    // One of the tabs' screens, or over everything.
    void SetScreen(bool isScreen);
    bool IsScreen() const { return isScreen_; }

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnBeginOpen() override;
    void OnBeginClose() override;

    Pieces pieces_;
    const Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    const PlayerProfile::PlayerProfileController* player_ = nullptr;
    bool isScreen_ = true;
    Engine::Subscriptions subscriptions_;
};

ShopPopup& BuildShopPopup(Engine::SceneObject& popup);
MainMenu::Widget& BuildShopWidget(Engine::SceneObject& widget);

}  // namespace Features::ShopUi
