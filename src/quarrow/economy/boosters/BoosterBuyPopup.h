// More of one booster, for coins.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
class Hole;
class Sign;
}  // namespace Infrastructure
namespace Features::Economy {
class CurrencyUIController;
class PriceTag;
}  // namespace Features::Economy

namespace Features::Boosters {

class BoosterModel;

class BoosterBuyPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> boosterNameTxt, boosterDescrTxt;
        Engine::Ref<Infrastructure::Hole> booster;
        Engine::Ref<Infrastructure::Sign> boosterCountTxt;
        Engine::Ref<Infrastructure::GameButton> buyBtn;
        Engine::Ref<Economy::PriceTag> price;
        Engine::Ref<Economy::CurrencyUIController> coins;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit BoosterBuyPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(const BoosterModel& booster, std::function<void()> onBuyClick);

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnBeginOpen() override;
    void OnBeginClose() override;

    Pieces pieces_;
    std::function<void()> onBuyClick_;
    Engine::Subscription click_;
};

BoosterBuyPopup& BuildBoosterBuyPopup(Engine::SceneObject& popup);

}  // namespace Features::Boosters
