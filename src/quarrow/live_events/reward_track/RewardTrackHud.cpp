#include "quarrow/live_events/reward_track/RewardTrackHud.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::RewardTrack {

using namespace Engine;
using namespace Infrastructure;

void RewardTrackHudProgress::SetTarget(const std::string& targetIcon,
                                       const Economy::RewardItemVisualData& reward) {
    pieces_.targetIcon.SetPicture(targetIcon);
    pieces_.gainIcon.SetPicture(targetIcon);
    pieces_.rewardItemView.Show(reward);
    pieces_.rewardItemView.Object().SetActive(true);
    pieces_.lockIcon.Object().SetActive(false);
    pieces_.timeLeft.Object().SetActive(true);
}

void RewardTrackHudProgress::SetLocked(std::string words) {
    pieces_.rewardItemView.Object().SetActive(false);
    pieces_.lockIcon.Object().SetActive(true);
    pieces_.timeLeft.Object().SetActive(false);
    pieces_.progressBar.SetShare(0);
    pieces_.progressBar.SetText(std::move(words));
}

void RewardTrackHudProgress::RefreshProgress(int current, int max) {
    pieces_.progressBar.SetShare(ShareOfStep(current, max));
    pieces_.progressBar.SetText(fmt::format("{}/{}", current, max));
}

void RewardTrackHudProgress::SetTimeLeft(std::string time) {
    pieces_.timeLeft.SetText(std::move(time));
}

Vec2 RewardTrackHudProgress::RewardPosition() const {
    return pieces_.rewardItemView.GetTransform().Position();
}

void RewardTrackHudProgress::SetShowingGain(bool isShowing) {
    Button().SetTappable(!isShowing);
    SetDark(isShowing);
    if (isShowing) return;
    pieces_.gain.SetActive(false);
    pieces_.rewardItemView.GetTransform().SetLocalScale(Vec3(1));
}

// Only to be looked at: what can be tapped stays so.
void RewardTrackHudProgress::SetDark(bool isDark) {
    const float alpha = pieces_.veil.Alpha(), wanted = isDark ? 1 : 0;
    darkening_.Kill();
    if (alpha == wanted) return;
    darkening_ =
        BroTween::FadeCanvasGroup(pieces_.veil, alpha, wanted, Style::Motion::DimTime).SetUpdate(true).Play();
}

Task<> RewardTrackHudProgress::FlyGainAsync(int count, int wholeCount, CancellationToken token) {
    Transform& gain = pieces_.gain.GetTransform();
    constexpr Vec3 BelowTheCoins{0, -260, 0};  // which may come up in the middle at the same time
    const Vec3 start = Object().Parent()->GetTransform().PointToWorld(BelowTheCoins);
    gain.SetPosition(start);
    gain.SetLocalScale(0);
    pieces_.gainTxt.SetText(fmt::format("+{}", count));
    pieces_.gain.SetActive(true);
    Feel(SfxType::MissionClaim);
    co_await PlayOut(
        BroTween::Scale(gain, Vec3(0), Vec3(1), Style::Motion::PopupInTime).SetEase(Ease::OutBack), token);
    if (wholeCount > count) {
        co_await UnscaledSeconds(0.3f, token);
        pieces_.gainTxt.SetText(fmt::format("<sprite name=streak> +{}", wholeCount));
        Feel(SfxType::Ding);
        co_await PlayOut(
            BroTween::Scale(gain, Vec3(1.4f), Vec3(1), Style::Motion::PopupInTime).SetEase(Ease::OutBack),
            token);
    }
    co_await UnscaledSeconds(0.3f, token);
    SetDark(false);
    const float time = Style::Motion::FlyTime;
    co_await PlayOut(
        BroTween::Sequence()
            .Append(BroTween::Position(gain, start, pieces_.targetIcon.GetTransform().Position(), time)
                        .SetEase(Ease::InSine))
            .Insert(0, BroTween::Scale(gain, Vec3(1), Vec3(0.5f), time).SetEase(Ease::InSine)),
        token);
    pieces_.gain.SetActive(false);
    Feel(SfxType::Ding);
    Sparkle(pieces_.targetIcon);
}

Task<> RewardTrackHudProgress::SliderAnimatedMoveAsync(int from, int to, int max, CancellationToken token) {
    Feel(SfxType::MissionSlotFly);
    RefreshProgress(from, max);
    auto count = [this, max](int value) { pieces_.progressBar.SetText(fmt::format("{}/{}", value, max)); };
    const float share = ShareOfStep(to, max), time = Style::Motion::BarTime;
    co_await PlayOut(BroTween::Sequence()
                         .Append(BroTween::SliderMove(pieces_.progressBar.Value(), share, time))
                         .Insert(0, BroTween::Int(*this, count, from, to, time)),
                     token);
    RefreshProgress(to, max);
}

Task<> RewardTrackHudProgress::PlayFxOnRewardIconAsync(std::function<void()> change,
                                                       CancellationToken token) {
    constexpr float Time = 0.25f;
    Transform& reward = pieces_.rewardItemView.GetTransform();
    Feel(SfxType::MissionClaim);
    Sparkle(pieces_.rewardItemView);
    co_await PlayOut(BroTween::Scale(reward, Vec3(1.4f), Vec3(0), Time).SetEase(Ease::InBack), token);
    if (change) change();
    co_await PlayOut(BroTween::Scale(reward, Vec3(0), Vec3(1), Time).SetEase(Ease::OutBack), token);
}

void RewardTrackHudProgress::Sparkle(const Component& at) const {
    pools_->Get<Pool::ParticlesPool>().Play(Pool::PoolableParticleType::RewardTrackHudProgress,
                                            at.GetTransform().Position());
}

RewardTrackHudProgress& BuildRewardTrackHud(SceneObject& hud) {
    constexpr float Width = 600, Height = 116, Beyond = -400;  // the safe area too
    SceneObject& dark = Place(hud.AddChild("RewardTrackVeil")).Fill(Beyond);
    dark.Add<Shape>([](Painter& paint, const Rect& rect) { paint.Area(rect, Style::Dim); })
        .SetRaycastTarget(false);
    auto& veil = dark.Add<CanvasGroup>();
    veil.SetAlpha(0);
    SceneObject& root =
        Place(hud.AddInactiveChild("RewardTrack")).Size(Width, Height).On(Spot::Top, {0, -224});
    root.Add<Card>(Style::CardKind::Plain);
    auto& button = root.Add<CustomButton>();
    Bar& bar = AddBar(root, {.width = 380, .tone = Tone::Orange});
    Place(bar).On(Spot::Middle);
    Icon& target = AddIcon(root, {}, 120);
    Place(target).On(Spot::Left, {64, 0});
    auto& reward = Economy::AddRewardItem(root, 112);
    Place(reward).On(Spot::Right, {-60, 0});
    Icon& lock = AddIcon(root, "lock", 84);
    Place(lock).On(Spot::Right, {-60, 0});
    Sign& timeLeft = AddTag(root, {});
    Place(timeLeft).On(Spot::Bottom);

    SceneObject& gain = Place(root.AddInactiveChild("Gain")).Size(260);
    Icon& gainIcon = AddIcon(gain, {}, 220);
    Text& gainTxt = AddText(gain, {}, {.size = Style::TitleText, .letters = Letters::White});
    Place(gainTxt).FillBottom(90, {-100, -100, 0, 0});
    return root.Add<RewardTrackHudProgress>(RewardTrackHudProgress::Pieces{
        button, target, lock, bar, reward, timeLeft, veil, gain, gainIcon, gainTxt});
}

}  // namespace Features::RewardTrack
