// The yellow button with which a player watches an advertisement for a reward. It is there only while there
// is one to watch:
//
//     free_ = &AddRewardAdsButton(tray);                                                  // in the layout
//     free_->Offer(AdsKeys::Rewarded::BuyLife, "Free life", [this] { AddLife(); });       // before it opens
//
// The reward is given only for one that was watched to the end.
#pragma once

#include <functional>
#include <optional>

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "quarrow/publisher_sdk/AdPlacement.h"

namespace Infrastructure {

class GameButton;
class RewardedAds;
class Sign;
class Tray;

class RewardAdsButton final : public Engine::Component {
public:
    explicit RewardAdsButton(GameButton& button) : button_(button) {}
    void Construct(RewardedAds& rewardedAds) { rewardedAds_ = &rewardedAds; }

    // True from the tap on, false when the player comes back without a reward. Other ways out of the popup
    // are closed meanwhile.
    Engine::Event<bool> OnPlaying;

    void Offer(const AdPlacement& placement, std::string text, std::function<void()> finish);
    void Withdraw();
    void SetInteractable(bool isInteractable);
    // What it multiplies by, on its corner: "x3".
    void SetFactor(std::string factor);

    void OnEnabled() override;
    void Update() override;

private:
    void ShowWhileAvailable();
    void ShowRewardedAds();
    Engine::Task<> ShowRewardedAdsAsync();

    Engine::Ref<GameButton> button_;
    Engine::Ref<Sign> factor_;
    RewardedAds* rewardedAds_ = nullptr;

    std::optional<AdPlacement> placement_;
    std::function<void()> finish_;
    float untilNextLook_ = 0;
    bool isOfferTold_ = false;  // since the popup came
    Engine::Subscription click_;
};

// Below the tray, where advertisements belong.
RewardAdsButton& AddRewardAdsButton(const Tray& tray);

}  // namespace Infrastructure
