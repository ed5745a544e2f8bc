#include "quarrow/economy/ads/RewardAdsButton.h"

#include "engine/base/FrameClock.h"
#include "engine/scene/World.h"
#include "quarrow/economy/ads/RewardedAds.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

void RewardAdsButton::Offer(const AdPlacement& placement, std::string text, std::function<void()> finish) {
    placement_ = placement;
    finish_ = std::move(finish);
    button_->SetText(std::move(text));
    if (!click_) click_ = button_->OnClick.Subscribe([this] { ShowRewardedAds(); });
    ShowWhileAvailable();
}

void RewardAdsButton::Withdraw() {
    placement_.reset();
    ShowWhileAvailable();
}

void RewardAdsButton::SetInteractable(bool isInteractable) {
    button_->SetInteractable(isInteractable);
}

void RewardAdsButton::SetFactor(std::string factor) {
    if (!factor_) {
        factor_ = AddBadge(button_->Object(), BadgeKind::Count);
        Engine::Place(*factor_).On(Engine::Spot::TopRight, {-20, -8});
    }
    SetBadge(*factor_, BadgeKind::Count, std::move(factor));
}

void RewardAdsButton::OnEnabled() {
    isOfferTold_ = false;
    untilNextLook_ = 0;
    SetInteractable(true);
}

void RewardAdsButton::Update() {
    constexpr float LookAgainAfter = 0.3f;
    untilNextLook_ -= GetWorld().Clock().UnscaledDelta();
    if (untilNextLook_ > 0) return;
    untilNextLook_ = LookAgainAfter;
    ShowWhileAvailable();
    if (button_->Object().ActiveSelf() && !std::exchange(isOfferTold_, true))
        rewardedAds_->TellOffer(*placement_);
}

void RewardAdsButton::ShowWhileAvailable() {
    button_->Object().SetActive(placement_ && rewardedAds_->IsAvailable(*placement_));
}

void RewardAdsButton::ShowRewardedAds() {
    SetInteractable(false);
    OnPlaying.Raise(true);
    Run(ShowRewardedAdsAsync());
}

Engine::Task<> RewardAdsButton::ShowRewardedAdsAsync() {
    const PopupBase* popup = Object().FindAbove<PopupBase>();
    if (co_await rewardedAds_->WatchAsync({.placement = *placement_,
                                           .screen = popup ? popup->Object().Name() : "",
                                           .element = Object().Name(),
                                           .warningPlace = Engine::Vec2(GetTransform().Position())})) {
        finish_();
        co_return;
    }
    SetInteractable(true);
    OnPlaying.Raise(false);
}

RewardAdsButton& AddRewardAdsButton(const Tray& tray) {
    using namespace Engine;
    constexpr float BelowTheTray = 50;
    SceneObject& place = Place(tray.Object().AddChild("RewardAdsButton"))
                             .Size(650, Style::M.height)
                             .Stand(Spot::Bottom, Spot::Top, {0, -BelowTheTray});
    place.Add<LayoutElement>().SetIgnoresLayout(true);
    GameButton& button = AddButton(place, {.tone = Tone::Yellow, .width = 650, .picture = "ad"});
    button.Object().SetActive(false);
    return place.Add<RewardAdsButton>(button);
}

}  // namespace Infrastructure
