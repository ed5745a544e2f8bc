#include "quarrow/live_events/scoring/ScoringViews.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/scoring/ScoringVisualizeConfig.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Features::Scoring {

using namespace Engine;
using namespace Infrastructure;

namespace {

constexpr float IconSize = 84;
constexpr Vec2 TextBox{400, 110};
const Curve Pop = Curve::Through({{0, 0}, {0.6f, 1.15f}, {1, 1}});
const Curve Bounce = Curve::Through({{0, 1}, {0.4f, Style::Motion::CountBounce}, {1, 1}});

Pool::AssetSourceData Point(const char* picture) {
    return ObjectTemplate("ScoringIcon", [picture](SceneObject& object) -> ScoringIconView& {
        Place(object).Size(IconSize);
        AddIcon(object, picture);
        return object.Add<ScoringIconView>(object.Add<CanvasGroup>());
    });
}

const TextSpec Sum{.size = 84, .letters = Letters::White}, WholeSum{.size = 84, .letters = Letters::Coins},
    Factor{.size = 58, .letters = Letters::White};

ScoringTextView& BuildText(SceneObject& object) {
    CanvasGroup& group = object.Add<CanvasGroup>();
    SceneObject& moving = Place(object.AddChild("Moving")).Size(TextBox);
    Text& label = AddText(moving, {}, Sum);
    Text& streak = AddText(moving, {}, Factor);
    Place(streak).Size(TextBox);
    return object.Add<ScoringTextView>(ScoringTextView::Pieces{group, moving, label, streak});
}

}  // namespace

BroSequence& ScoringIconView::Fly(Vec2 from, Vec2 to, const ScoringIconAnimationParams& settings) {
    Transform& self = GetTransform();
    self.SetPosition({from, 0});
    auto scale = [&self, &settings](float progress) {
        self.SetLocalScale(
            {settings.scaleCurveX.Evaluate(progress), settings.scaleCurveY.Evaluate(progress), 1});
    };
    scale(0);
    const float hop = settings.offsetVerticalMulti * Object().Parent()->GetTransform().Scale().x;
    auto move = [&self, &settings, from, to, hop](float progress) {
        const float height = hop * settings.verticalOffsetCurve.Evaluate(progress);
        self.SetPosition({glm::mix(from, to, progress) + Vec2(0, height), 0});
    };
    return BroTween::Sequence()
        .SetUpdate(true)
        .Append(BroTween::FadeCanvasGroup(canvasGroup_, 0, 1, settings.fadeInDuration)
                    .SetEase(settings.fadeInEase))
        .Append(BroTween::Float(*this, scale, 0, 1, settings.bounceDuration))
        .AppendInterval(settings.stayDuration)
        .Append(BroTween::Float(*this, move, 0, 1, settings.moveDuration).SetEase(settings.movementEase))
        .OnComplete(*this, [this] { ReleaseToPool(); });
}

ScoringIconPool::ScoringIconPool()
    : ComponentPool({{ScoringFeature::Competition, Point("competition-point")},
                     {ScoringFeature::SeasonPass, Point("star")}}) {}

void ScoringIconPool::OnBeforeInitialize() {
    SetItemsRoot(MainUI().CountersRoot());
}

ScoringTextPool::ScoringTextPool() : ComponentPoolSingle(BuildText) {}

void ScoringTextPool::OnBeforeInitialize() {
    SetItemsRoot(MainUI().CountersRoot());
}

void ScoringTextView::Show(Vec2 position, int32_t count, int32_t factor, float side,
                           const ScoringVisualizeData& settings, Pool::ParticlesPool& particles) {
    const ScoringTextAnimationParams& text = settings.textAnimParams;
    const WinStreakLabelAnimation& streakTimes = settings.winStreakAnimParams;
    GetTransform().SetPosition({position, 0});
    pieces_.moving.Rectangle().SetAnchoredPosition({0, 0});
    pieces_.labelText.SetLook(LookOf(Sum));
    pieces_.labelText.SetText(fmt::format("+{}", count / factor));
    pieces_.winStreakLabel.Object().SetActive(factor > 1);

    Transform& label = pieces_.labelText.GetTransform();
    BroSequence& play = BroTween::Sequence().SetUpdate(true);
    play.Append(BroTween::FadeCanvasGroup(pieces_.canvasGroup, 0, 1, text.fadeInDuration))
        .Insert(0, BroTween::ScaleByCurve(label, Vec3(1), text.fadeInDuration, Pop));
    if (factor > 1) {
        pieces_.winStreakLabel.SetText(fmt::format("<sprite name=streak>x{}", factor));
        RectTransform& streak = pieces_.winStreakLabel.GetRectTransform();
        play.Insert(0, BroTween::ScaleByCurve(streak, Vec3(1), text.fadeInDuration, Pop))
            .AppendInterval(streakTimes.winStreakShowDelay)
            .Append(BroTween::AnchoredPosition(streak, {side, 0}, {0, 0}, streakTimes.winStreakMoveDuration)
                        .SetEase(Ease::InBack))
            .AppendCallback(*this, [this, count, &particles] { ShowWhole(count, particles); })
            .Append(BroTween::ScaleByCurve(label, Vec3(1), streakTimes.targetScaleDuration, Bounce));
        streak.SetAnchoredPosition({side, 0});
    }
    play.AppendInterval(text.stayDuration);
    const float leave = play.Duration();
    play.Insert(leave, BroTween::AnchoredPosition(pieces_.moving.Rectangle(), {0, 0}, text.hidePosOffset,
                                                  text.hideMoveDuration))
        .Insert(leave, BroTween::FadeCanvasGroup(pieces_.canvasGroup, 1, 0, text.fadeOutDuration))
        .OnComplete(*this, [this] { ReleaseToPool(); });
    play_ = play.Play();
}

void ScoringTextView::ShowWhole(int32_t count, Pool::ParticlesPool& particles) {
    pieces_.winStreakLabel.Object().SetActive(false);
    pieces_.labelText.SetLook(LookOf(WholeSum));
    pieces_.labelText.SetText(fmt::format("+{}", count));
    Vibrate(HapticType::CExtraLight);
    PlaySoundSparsely(SfxType::Ding);
    particles.Play(Pool::PoolableParticleType::CurrencyCountSparks, pieces_.moving.GetTransform().Position());
}

void ScoringTextView::OnPoolRelease() {
    play_.Kill();
    PoolableObject::OnPoolRelease();
}

}  // namespace Features::Scoring
