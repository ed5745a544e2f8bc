// Offers the premium pass: how the player would look with it, what else it brings, and its price.
#pragma once

#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class ConfigProvider;
class Counter;
class GameButton;
class Row;
class Sign;
}  // namespace Infrastructure
namespace Features::PlayerProfile {
class PlayerProfileController;
class ProfilePicture;
}  // namespace Features::PlayerProfile

namespace Features::SeasonPass {

class SeasonPassManager;

class SeasonPassPurchasePopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, offerTxt, rewardTxt, nameTxt;
        Engine::Ref<Infrastructure::Counter> timerTxt;
        Engine::Ref<PlayerProfile::ProfilePicture> avatarImage;
        Engine::Ref<Infrastructure::Row> premiumReward, maxLifeReward, goldProfileReward, noAdsReward;
        Engine::Ref<Infrastructure::Sign> badge;
        Engine::Ref<Infrastructure::GameButton> buyButton;
    };
    static Pieces LayOut(Engine::SceneObject& popup);
    explicit SeasonPassPurchasePopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void Construct(SeasonPassManager& manager, const Infrastructure::ConfigProvider& configProvider,
                   const PlayerProfile::PlayerProfileController& playerProfileController);

    // Before it opens. The badge is for what the pass brings at once; it may be empty.
    void SetUp(std::string badge, std::function<void()> onBuyCallback);
    void SetPrice(std::string price);

    bool IsDisposeOnClosed() const override { return true; }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { subscriptions_.Clear(); }

    Pieces pieces_;
    SeasonPassManager* manager_ = nullptr;
    const Infrastructure::ConfigProvider* configProvider_ = nullptr;
    const PlayerProfile::PlayerProfileController* playerProfileController_ = nullptr;
    std::function<void()> onBuyCallback_;
    Engine::Subscriptions subscriptions_;
};

SeasonPassPurchasePopup& BuildSeasonPassPurchasePopup(Engine::SceneObject& popup);

}  // namespace Features::SeasonPass
