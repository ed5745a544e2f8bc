#include "quarrow/live_events/missions/MissionToast.h"

#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/missions/MissionAnimationConfig.h"
#include "quarrow/live_events/missions/MissionStages.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Missions {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr Vec2 Size{860, 180}, Shown{0, 0};

MissionToast& BuildMissionToast(SceneObject& toast) {
    Place(toast).Size(Size).On(Spot::Top);
    SceneObject& moving = AddCard(toast, Size, Style::CardKind::Ready).Object();
    Icon& missionIcon = AddIcon(moving, {}, 130);
    Place(missionIcon).On(Spot::Left, {90, 0});
    Text& description = AddText(moving, {}, {.align = AlignX::Left});
    Place(description).Fill({176, 180, 16, 92});
    Bar& bar = AddBar(moving, {.width = 500, .height = 48, .tone = Tone::Green});
    Place(bar).On(Spot::Left, {426, -34});
    Sign& tick = AddBadge(moving, BadgeKind::Done);
    Place(tick).On(Spot::Left, {426, -34});
    Text& count = AddText(moving, {}, {.size = Style::HeadingText, .letters = Letters::White});
    Place(count).Size(170, 100).On(Spot::Right, {-96, 0});
    return toast.Add<MissionToast>(MissionToast::Pieces{moving, missionIcon, description, count, bar, tick});
}

}  // namespace

Task<> MissionToast::ShowAsync(MissionCompletedEvent completed, std::string pointIcon,
                               const MissionToastNotifierAnimations& animations,
                               Pool::ParticlesPool& particles) {
    const MissionAnimation& times = animations.missionAnimation;
    const Vec2 hidden(0, times.beginOffsetY);
    GetRectTransform().SetAnchoredPosition(animations.anchoredPositionFromTop);
    const Mission& mission = completed.mission;
    const int max = mission.max;
    pieces_.missionIcon.SetPicture(mission.data.iconId);
    pieces_.descriptionText.SetText(mission.GetDescription());
    pieces_.countText.SetText(fmt::format("<sprite name={}> x{}", pointIcon, mission.reward));
    auto count = [this, max](int amount) {
        pieces_.progressSlider.SetShare(static_cast<float>(amount) / static_cast<float>(std::max(max, 1)));
        pieces_.progressSlider.SetText(fmt::format("{}/{}", amount, max));
    };
    count(completed.prevAmount);
    Transform &bar = pieces_.progressSlider.GetTransform(), &tick = pieces_.checkMark.GetTransform();
    bar.SetLocalScale(1);
    tick.SetLocalScale(0);
    RectTransform& moving = pieces_.moving.Rectangle();
    moving.SetAnchoredPosition(hidden);

    play_ =
        BroTween::Sequence()
            .SetUpdate(true)
            .Append(BroTween::AnchoredPosition(moving, hidden, Shown, times.toastShowDuration)
                        .SetEase(Ease::OutBack))
            .AppendInterval(times.startDelay)
            .Append(BroTween::Int(*this, count, completed.prevAmount, max, times.changeTextDuration))
            .AppendCallback(*this,
                            [&tick, &particles] {
                                PlaySound(SfxType::MissionClaim);
                                Vibrate(HapticType::Selection);
                                particles.Play(Pool::PoolableParticleType::CurrencyCountSparks,
                                               tick.Position());
                            })
            .Append(BroTween::Scale(bar, Vec3(1), Vec3(0), times.scaleDuration).SetEase(Ease::InBack))
            .Append(BroTween::Scale(tick, Vec3(0), Vec3(1.3f), times.scaleDuration).SetEase(Ease::OutBack))
            .AppendInterval(times.stayDuration)
            .Append(BroTween::AnchoredPosition(moving, Shown, hidden, times.toastHideDuration)
                        .SetEase(Ease::InBack))
            .Play();
    co_await play_.ToAwaitable(BroTweenCancelBehaviour::Kill, {});
    ReleaseToPool();
}

void MissionToast::OnPoolRelease() {
    play_.Kill();
    PoolableObject::OnPoolRelease();
}

MissionToastPool::MissionToastPool() : ComponentPoolSingle(BuildMissionToast) {}

void MissionToastPool::OnBeforeInitialize() {
    SetItemsRoot(MainUI().CountersRoot());
}

}  // namespace Features::Missions
