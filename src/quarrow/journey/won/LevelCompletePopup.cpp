#include "quarrow/journey/won/LevelCompletePopup.h"

#include "engine/base/Curve.h"
#include "engine/base/Random.h"
#include "engine/ui/TypewriterText.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/ads/RewardAdsButton.h"
#include "quarrow/journey/won/TextKeys.h"
#include "quarrow/live_events/win_streak/WinStreakUIPanel.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Panels.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Infrastructure;

namespace {

const Engine::Curve Bounce = Engine::Curve::Through({{0, 1}, {0.4f, 1.15f}, {1, 1}});

}  // namespace

void LevelCompletePopup::SetUp(Reward reward) {
    coins_ = reward.coins;
    pieces_.timeTxt->SetText(std::move(reward.time));
    ShowHeap(*pieces_.heap, reward.pictures);
    nextCallback_ = std::move(reward.nextCallback);
    pieces_.rewardAdsBtn->Offer(AdsKeys::Rewarded::LvlCompleteMulti,
                                fmt::format("<sprite name=coin> {}", reward.coinsWithAd),
                                std::move(reward.rewardCallback));
    pieces_.rewardAdsBtn->SetFactor(fmt::format("x{}", reward.coinsWithAd / std::max(reward.coins, 1)));
}

void LevelCompletePopup::OnInitialize() {
    pieces_.agreeBtn->SetText(TextOf(LocKeys::CompletePopup::Btn));
    subscriptions_ += pieces_.agreeBtn->OnClick.Subscribe([this] {
        analytics_->TrackClick(Object().Name(), "AgreeButton");
        pieces_.agreeBtn->SetInteractable(false);
        pieces_.rewardAdsBtn->SetInteractable(false);
        if (nextCallback_) nextCallback_();
    });
    subscriptions_ += pieces_.rewardAdsBtn->OnPlaying.Subscribe(
        [this](bool isPlaying) { pieces_.agreeBtn->SetInteractable(!isPlaying); });
}

void LevelCompletePopup::OnDeinitialize() {
    entrance_.Kill();
    subscriptions_.Clear();
}

void LevelCompletePopup::PlayEntrance() {
    const auto& headers = LocKeys::CompletePopup::Headers;
    const int header = random_->Range(0, static_cast<int>(std::size(headers)));
    pieces_.header->Object().Get<Engine::Text>().SetText(TextOf(headers[header]));
    pieces_.header->StartShowingText();

    pieces_.tray->SkipEntrance();  // the parts come in below
    constexpr float PopTime = 0.35f, Distance = 0.15f;
    BroSequence& entrance = BroTween::Sequence().SetUpdate(true);
    float at = Distance;
    for (Engine::SceneObject* piece :
         {pieces_.prize.Get(), &pieces_.agreeBtn->Object(), &pieces_.rewardAdsBtn->Object()}) {
        piece->GetTransform().SetLocalScale(0);
        entrance.Insert(at, BroTween::Scale(piece->GetTransform(), Engine::Vec3(0), Engine::Vec3(1), PopTime)
                                .SetEase(Ease::OutBack));
        at += Distance;
    }
    // The things hop out of the hole one by one, the hindmost first.
    constexpr float HopTime = 0.3f, HopDistance = 0.05f;
    at = 1.5f * Distance;
    for (const auto& thing : pieces_.heap->Children()) {
        thing->GetTransform().SetLocalScale(0);
        entrance.Insert(at, BroTween::Scale(thing->GetTransform(), Engine::Vec3(0), Engine::Vec3(1), HopTime)
                                .SetEase(Ease::OutBack));
        at += HopDistance;
    }
    ShowCoins(0);
    entrance.Insert(2 * Distance,
                    BroTween::Int(
                        *this, [this](int coins) { ShowCoins(coins); }, 0, coins_, Style::Motion::CountTime)
                        .SetEase(Ease::OutQuad));
    entrance.Append(BroTween::ScaleByCurve(pieces_.coinsText->Object().Parent()->GetTransform(),
                                           Engine::Vec3(1), 0.25f, Bounce));
    entrance_.Kill();
    entrance_ = entrance.Play();
}

void LevelCompletePopup::ShowCoins(int coins) {
    pieces_.coinsText->SetText(fmt::format("+{}", coins));
}

void LevelCompletePopup::OnPause(bool paused) {
    if (!paused) return;
    pieces_.header->SkipTypewriter();
    entrance_.Complete();
}

void LevelCompletePopup::OnBeginOpen() {
    PlayEntrance();
    pieces_.agreeBtn->SetInteractable(true);
    pieces_.winStreakPanel->RefreshStateAnimated();
    PlaySound(SfxType::LevelCompletePopupOpen);
}

LevelCompletePopup& BuildLevelCompletePopup(Engine::SceneObject& popup) {
    return popup.Add<LevelCompletePopup>(LevelCompletePopup::LayOut(popup));
}

}  // namespace Features::Level
