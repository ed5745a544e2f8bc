// Offers the game without advertisements, and what comes with it. During a sale it shows the discount, the
// usual price and the time left.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/widgets/Widget.h"

namespace Infrastructure {
class Counter;
class GameButton;
class Sign;
}  // namespace Infrastructure
namespace Features::ShopUi {
class PurchaseRewardGridView;
}

namespace Features::NoAdsUi {

class NoAdsPurchasePopup final : public Infrastructure::TimerPopup {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt;
        Engine::Ref<Infrastructure::Sign> saleAmountTxt, salePriceTxt;
        Engine::Ref<Infrastructure::Counter> timer;
        Engine::Ref<ShopUi::PurchaseRewardGridView> rewardGridView;
        Engine::Ref<Infrastructure::GameButton> buyButton;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit NoAdsPurchasePopup(Pieces pieces);

    Engine::Event<> OnBuy;

    struct Sale {
        int percent;
        float timeRest;
        std::string oldPrice;
    };
    void RefreshPopup(std::string price, std::vector<Economy::RewardItemVisualData> rewards,
                      const std::optional<Sale>& sale);

    void Update() override { UpdateTimer(); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }

    Pieces pieces_;
    Engine::Subscription click_;
};

NoAdsPurchasePopup& BuildNoAdsPurchasePopup(Engine::SceneObject& popup);
MainMenu::Widget& BuildNoAdsWidget(Engine::SceneObject& widget);

}  // namespace Features::NoAdsUi
