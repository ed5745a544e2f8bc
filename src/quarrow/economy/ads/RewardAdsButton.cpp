#include "quarrow/economy/ads/RewardAdsButton.h"

#include "engine/base/FrameClock.h"
#include "engine/scene/World.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/TextKeys.h"
#include "quarrow/economy/warnings/WarningService.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

void RewardAdsButton::Construct(Advertisement& advertisement, AnalyticSender& analytics,
                                const Features::Level::WarningService& warningService) {
    advertisement_ = &advertisement;
    analytics_ = &analytics;
    warningService_ = &warningService;
}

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
        analytics_->SendRewardedOfferEvent(*placement_);
}

void RewardAdsButton::ShowWhileAvailable() {
    button_->Object().SetActive(placement_ && advertisement_->IsAvailable(*placement_));
}

void RewardAdsButton::ShowRewardedAds() {
    const PopupBase* popup = Object().FindAbove<PopupBase>();
    analytics_->TrackClick(popup ? popup->Object().Name() : "", Object().Name());
    SetInteractable(false);
    OnPlaying.Raise(true);
    Run(ShowRewardedAdsAsync());
}

Engine::Task<> RewardAdsButton::ShowRewardedAdsAsync() {
    bool wasAvailable = advertisement_->IsAvailable(*placement_);
    if (co_await advertisement_->ShowAsync(*placement_)) {
        finish_();
        co_return;
    }
    SetInteractable(true);
    OnPlaying.Raise(false);
    warningService_->ShowAlert(TextOf(wasAvailable ? LocKeys::Ads::NotFinish : LocKeys::Ads::Loading),
                               Pool::FloatingTextType::RewAdsText, Engine::Vec2(GetTransform().Position()),
                               false);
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
