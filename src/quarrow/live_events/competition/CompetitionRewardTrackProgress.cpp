#include "quarrow/live_events/competition/CompetitionRewardTrackProgress.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/economy/rewards/PurchaseRewardItemView.h"
#include "quarrow/live_events/competition/CompetitionConfig.h"
#include "quarrow/live_events/competition/CompetitionRewardController.h"
#include "quarrow/live_events/competition/TextKeys.h"
#include "quarrow/toolkit/lists/ScrollElementList.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Competition {

using namespace Engine;
using namespace Infrastructure;
using RewardTrack::RewardTrackStepData;

namespace {

constexpr float Width = 888, BarWidth = 700;
constexpr Vec2 RowSize{640, 132}, BubbleSize{740, 760};  // as far as there are steps
constexpr float BubbleRim = 24;

// A step of the whole track.
class StepRow final : public ScrollElement<int> {
public:
    StepRow(int idx, Card& card, CustomButton& button) : ScrollElement(idx), card_(card) {
        click_ = button.OnClick.Subscribe([this] { HandleClick(); });
    }
    void RefreshState(int currentIdx) {
        using enum Style::CardKind;
        const int idx = ElementDatasource();
        card_.SetKind(idx < currentIdx ? Done : idx == currentIdx ? Ready : Plain);
    }

private:
    Card& card_;
    Subscription click_;
};

StepRow& AddStepRow(SceneObject& list, int idx, const CompetitionRewardTrackData& step,
                    const Economy::RewardItemVisualData& reward) {
    Card& card = AddCard(list, RowSize);
    SceneObject& row = card.Object();
    Place(AddText(row, std::to_string(step.stepNumber), {.size = Style::HeadingText})).FillLeft(130);
    Place(AddText(row, fmt::format("<sprite name=competition-point> {}", step.collectCount),
                  {.align = AlignX::Left}))
        .Fill({140, 150, 0, 0});
    auto& item = Economy::AddRewardItem(row, 108);
    Place(item).On(Spot::Right, {-84, 0});
    item.Show(reward);
    return row.Add<StepRow>(idx, card, row.Add<CustomButton>());
}

BroTweenAwaiter Play(BroTweenBase& tween, CancellationToken token) {
    return tween.SetUpdate(true).Play().ToAwaitable(BroTweenCancelBehaviour::Kill, std::move(token));
}

}  // namespace

void CompetitionRewardTrackProgress::Construct(const ConfigProvider& configProvider,
                                               const CompetitionRewardController& rewardController,
                                               TooltipService& tooltipService,
                                               const Pool::PoolService& pools) {
    config_ = &configProvider.Get<CompetitionConfig>();
    rewardController_ = &rewardController;
    tooltipService_ = &tooltipService;
    pools_ = &pools;
    clicks_ += pieces_.rewardTrackSliderButton.OnClick.Subscribe([this] { ShowRewardTrackTooltip(); });
    clicks_ += pieces_.rewardTrackTooltip.OnClick.Subscribe(
        [this] { pieces_.rewardTrackTooltip.Object().SetActive(false); });
    clicks_ += pieces_.scroller.OnElementClicked.Subscribe([this](int, const RectTransform& row) {
        if (Tooltip* tip = tooltipService_->TryGetTooltip(TooltipType::WhiteBlue))
            tip->Show(TextOf(LocKeys::Competition::RewardTrackTooltip), row, {0, 0}, {.withSfx = false});
    });
}

void CompetitionRewardTrackProgress::OnDisabled() {
    if (!Object().IsDestroyed()) pieces_.rewardTrackTooltip.Object().SetActive(false);
}

// ---- The next reward

void CompetitionRewardTrackProgress::Refresh(const std::vector<RewardTrackStepData>& steps) {
    const auto step =
        steps.empty() ? rewardController_->TryGetCurrentRewardTrackState() : std::optional(steps.front());
    step ? ShowStep(*step) : ShowComplete();
}

void CompetitionRewardTrackProgress::ShowStep(const RewardTrackStepData& step) {
    pieces_.rewardItemView.Object().SetActive(true);
    pieces_.checkMark.Object().SetActive(false);
    pieces_.rewardItemView.GetTransform().SetLocalScale(Vec3(1));  // also after a show that was broken off
    pieces_.rewardItemView.Show(rewardController_->StepReward(step.configIdx));
    ShowCount(step.collectedCountOnStart, step.targetCountByConfig);
}

void CompetitionRewardTrackProgress::ShowCount(int count, int max) {
    pieces_.progressSlider.SetShare(RewardTrack::ShareOfStep(count, max));
    pieces_.progressSlider.SetText(fmt::format("{}/{}", count, max));
}

void CompetitionRewardTrackProgress::ShowComplete() {
    pieces_.rewardItemView.Object().SetActive(false);
    pieces_.checkMark.Object().SetActive(true);
    pieces_.progressSlider.SetShare(1);
    pieces_.progressSlider.SetText(TextOf(LocKeys::Competition::Complete));
}

Task<> CompetitionRewardTrackProgress::FillBarAsync(RewardTrackStepData step, CancellationToken token) {
    const SoundLoop filling(SfxType::MissionSlotFly);
    Vibrate(HapticType::CExtraLight);
    const int max = step.targetCountByConfig;
    co_await Play(BroTween::Int(
                      *this, [this, max](int count) { ShowCount(count, max); }, step.collectedCountOnStart,
                      step.collectedCountOnEnd, Style::Motion::BarTime)
                      .SetEase(Ease::InOutSine),
                  std::move(token));
}

Task<> CompetitionRewardTrackProgress::PlayAsync(std::vector<RewardTrackStepData> steps,
                                                 CancellationToken token) {
    constexpr float ShrinkTime = 0.2f, GrowTime = 0.3f;
    Transform& reward = pieces_.rewardItemView.GetTransform();
    for (const RewardTrackStepData& step : steps) {
        ShowStep(step);
        co_await FillBarAsync(step, token);
        if (!step.CanGiveReward()) continue;
        PlaySound(SfxType::MissionClaim);
        Vibrate(HapticType::Selection);
        pools_->Get<Pool::ParticlesPool>().Play(Pool::PoolableParticleType::WinStreakSplash,
                                                reward.Position());
        co_await Play(BroTween::Scale(reward, Vec3(1.3f), Vec3(0), ShrinkTime).SetEase(Ease::InBack), token);
        if (!step.isLast) pieces_.rewardItemView.Show(rewardController_->StepReward(step.configIdx + 1));
        co_await Play(BroTween::Scale(reward, Vec3(0), Vec3(1), GrowTime).SetEase(Ease::OutBack), token);
    }
    Refresh();
}

// ---- All rewards

void CompetitionRewardTrackProgress::ShowRewardTrackTooltip() {
    auto& list = pieces_.scroller;
    const auto& rows = config_->RewardTracks();
    if (list.Count() != static_cast<int>(rows.size())) {
        list.Clear();
        for (int i = 0; i < static_cast<int>(rows.size()); ++i) {
            list.AddElement(AddStepRow(list.ElementsRoot(), i, rows[static_cast<size_t>(i)],
                                       rewardController_->StepReward(i)));
        }
        list.RefreshVerticalLayoutReversed();
    }
    const auto step = rewardController_->TryGetCurrentRewardTrackState();
    const int current = step ? step->configIdx : list.Count();
    for (int i = 0; i < list.Count(); ++i) static_cast<StepRow&>(list.Element(i)).RefreshState(current);
    pieces_.rewardTrackTooltip.Object().SetActive(true);
    const float height = list.ScrollRect().Content().Size().y + 2 * BubbleRim;
    Place(pieces_.bubble.Object()).Size(BubbleSize.x, std::min(height, BubbleSize.y));
    LayoutNow(pieces_.bubble.Object());
    list.Scroll(false, {0, list.GetPosition(current, list.ViewportHeight() * 0.3f)});
}

CompetitionRewardTrackProgress& AddCompetitionRewardTrackProgress(SceneObject& parent, SceneObject& screen) {
    SceneObject& root = Place(parent.AddChild("RewardTrack")).Size(Width, 110);
    auto& button = root.Add<CustomButton>();
    button.SetScaleMod(ScaleMod::None);
    root.Add<TapArea>();
    Bar& bar = AddBar(root, {.width = BarWidth, .height = 68});
    Place(bar).On(Spot::Middle);
    Place(AddIcon(root, "competition-point", 116)).On(Spot::Left, {62, 0});
    Hole& hole = AddHole(root, 116, {});
    Place(hole).On(Spot::Right, {-64, 0});
    auto& reward = Economy::AddRewardItem(hole.Object(), 92);
    Sign& checkMark = AddBadge(hole.Object(), BadgeKind::Done);
    Place(checkMark).On(Spot::Middle);

    SceneObject& tooltip = Place(screen.AddInactiveChild("RewardTrackTooltip")).Fill();
    tooltip.Add<TapArea>();
    auto& closer = tooltip.Add<CustomButton>();
    closer.SetScaleMod(ScaleMod::None);
    SceneObject& bubble = Place(tooltip.AddChild("Bubble")).Size(BubbleSize).On(Spot::Middle, {40, 0});
    bubble.Add<Bubble>(Style::TooltipKind::White);
    SceneObject& window = Place(bubble.AddChild("List")).Fill({34, 34, BubbleRim, BubbleRim});
    auto& list = AddScrollElementList<int>(AddScrollWindow(window),
                                           {.padding = Edges(16, 16), .spacing = Style::RowGap});
    return root.Add<CompetitionRewardTrackProgress>(CompetitionRewardTrackProgress::Pieces{
        button, bar, reward, checkMark, closer, bubble.Rectangle(), list});
}

}  // namespace Features::Competition
