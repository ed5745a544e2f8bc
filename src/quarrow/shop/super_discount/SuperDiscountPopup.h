// Offers the week's super discount: its coins, what else is in it, the time left and the price.
#pragma once

#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/widgets/Widget.h"

namespace Infrastructure {
class Counter;
class GameButton;
class Icon;
class Tray;
}  // namespace Infrastructure
namespace Features::ShopUi {
class PurchaseRewardGridView;
}

namespace Features::SuperDiscountUi {

class SuperDiscountPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Infrastructure::Tray> tray;
        Engine::Ref<Infrastructure::Icon> coins;
        Engine::Ref<Engine::Text> coinsText;
        Engine::Ref<Infrastructure::Counter> timer;
        Engine::Ref<ShopUi::PurchaseRewardGridView> rewardGridView;
        Engine::Ref<Infrastructure::GameButton> buyButton;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SuperDiscountPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    Engine::Event<> OnBuy;

    void RefreshPopup(std::string title, std::string price,
                      std::vector<Economy::RewardItemVisualData> rewards, Style::Tone tone);
    void SetRestTime(std::string text);

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }

    Pieces pieces_;
    Engine::Subscription click_;
};

class SuperDiscountWidget final : public MainMenu::Widget {
public:
    using Widget::Widget;
    void SetPicture(std::string picture);
};

SuperDiscountPopup& BuildSuperDiscountPopup(Engine::SceneObject& popup);
SuperDiscountWidget& BuildSuperDiscountWidget(Engine::SceneObject& widget);

}  // namespace Features::SuperDiscountUi
