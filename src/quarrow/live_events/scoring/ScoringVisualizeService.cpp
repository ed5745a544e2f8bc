#include "quarrow/live_events/scoring/ScoringVisualizeService.h"

#include "engine/base/Random.h"
#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/scoring/ScoringViews.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::Scoring {

using namespace Engine;
using namespace Infrastructure;
using MainMenu::Widget;
using MainMenu::WidgetId;

namespace {

constexpr float BeginDelay = 0.5f;
constexpr int32_t MaxIconCount = 11;
// Where the points come up, from the widget towards the middle of the screen, in units of the canvas.
constexpr Vec2 Beside{220, 0}, Around{95, 75}, TextBeside{230, 150};
constexpr float FactorBeside = 190;
constexpr float PunchTime = 0.2f;

WidgetId WidgetOf(ScoringFeature feature) {
    return feature == ScoringFeature::Competition ? WidgetId::Competition : WidgetId::SeasonPass;
}

}  // namespace

ScoringVisualizeService::ScoringVisualizeService(
    const Pool::PoolService& poolService, const WinStreak::WinStreakStateController& winStreakStateController,
    const MainMenu::WidgetManager& widgetManager, Random& random)
    : poolService_(poolService),
      winStreakStateController_(winStreakStateController),
      widgetManager_(widgetManager),
      random_(random) {}

bool ScoringVisualizeService::IsScheduled(ScoringFeature feature) const {
    return std::ranges::find(scheduledTasks_, feature, &ScoringScheduleTask::feature) !=
           scheduledTasks_.end();
}

Task<> ScoringVisualizeService::ExecuteScheduledAsync(CancellationToken token) {
    if (scheduledTasks_.empty()) co_return;
    co_await UnscaledSeconds(BeginDelay, token);
    std::vector<Task<>> playing;
    for (const ScoringScheduleTask& task : std::exchange(scheduledTasks_, {}))
        playing.push_back(PlayAsync(task, token));
    co_await WhenAll(std::move(playing));
}

Task<> ScoringVisualizeService::PlayAsync(ScoringScheduleTask task, CancellationToken token) {
    Ref<Widget> widget = widgetManager_.TryGetWidget(WidgetOf(task.feature));
    if (!widget) {
        Log::Warning("Couldn't find widget for feature: {}", EnumName(task.feature));
        co_return;
    }
    const Vec2 inwards(widgetManager_.IsOnTheRight(*widget) ? -1 : 1, 1);
    auto beside = [&](Vec2 way) {
        return Vec2(widget->GetTransform().Parent()->PointToWorld(widget->GetTransform().LocalPosition() +
                                                                  Vec3(way * inwards, 0)));
    };
    if (ScoringTextView* text = poolService_.Get<ScoringTextPool>().TryGetItem())
        text->Show(beside(TextBeside), task.addScore, winStreakStateController_.RewardMultiplier(),
                   FactorBeside * inwards.x);

    std::vector<Task<>> flights;
    for (int32_t left = std::min(task.addScore, MaxIconCount); left > 0; --left) {
        Vec2 from = beside(Beside + Around * Vec2(random_.Range(-1.0f, 1.0f), random_.Range(-1.0f, 1.0f)));
        flights.push_back(FlyAsync(task.feature, *widget, from, token));
        co_await UnscaledSeconds(Style::Motion::FlyGap, token);
    }
    if (flights.empty()) co_return;
    co_await WhenAll(std::move(flights));
    if (!widget) co_return;
    if (auto* sparks = poolService_.Get<Pool::ParticlesPool>().TryGetItem(
            Pool::PoolableParticleType::CurrencyCountSparks))
        sparks->GetTransform().SetPosition(widget->IconPosition());
    OnComplete.Raise(task.feature);
}

Task<> ScoringVisualizeService::FlyAsync(ScoringFeature feature, Widget& target, Vec2 from,
                                         CancellationToken token) {
    Ref<Widget> widget = target;
    Pool::PoolableFloatingIcon* icon = poolService_.Get<ScoringIconPool>().TryGetItem(feature);
    if (!icon) co_return;
    icon->Show({}, from, Vec2(widget->IconPosition()));
    co_await icon->GetSequence().Play().ToAwaitable(BroTweenCancelBehaviour::Kill, std::move(token));
    Infrastructure::Vibrate(HapticType::CExtraLight);
    Infrastructure::PlaySound(SfxType::Pip);
    if (!widget) co_return;
    static const Curve Punch = Curve::Through({{0, 1}, {0.4f, 1.15f}, {1, 1}});
    BroTween::ScaleByCurve(widget->GetTransform(), Vec3(1), PunchTime, Punch).SetUpdate(true).Play();
}

}  // namespace Features::Scoring
