// The refill of lives for coins, or one life for an advertisement.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class GameButton;
class RewardAdsButton;
}  // namespace Infrastructure

namespace Features::Economy {

class PriceTag;

class BuyLifePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt, countTxt, timeTxt;
        Engine::Ref<Infrastructure::GameButton> buyBtn;
        Engine::Ref<PriceTag> price;
        Engine::Ref<Infrastructure::RewardAdsButton> rewardBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit BuyLifePopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    void SetUp(int price, std::function<void()> onCallback);
    void UpdateData(int lifeCount, std::string timeString);
    // Without a callback there is no life for an advertisement.
    void SetReward(std::function<void()> rewardCallback);

private:
    void OnInitialize() override;
    void OnDeinitialize() override;

    Pieces pieces_;
    std::function<void()> onCallback_;
    Engine::Subscription click_;
};
BuyLifePopup& BuildBuyLifePopup(Engine::SceneObject& popup);

}  // namespace Features::Economy
