#include "quarrow/live_events/scoring/ScoringVisualizeService.h"

#include <map>

#include "engine/base/Random.h"
#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/senses/Senses.h"
#include "quarrow/live_events/scoring/ScoringViews.h"
#include "quarrow/live_events/scoring/ScoringVisualizeConfig.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/pools/PoolService.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/tweens/BroTweenAwait.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::Scoring {

using namespace Engine;
using namespace Infrastructure;
using MainMenu::Widget;

namespace {

// Where the sum comes up, from the widget towards the middle of the screen, in units of the canvas.
constexpr Vec2 TextBeside{440, 0};
constexpr float FactorBeside = 190;

}  // namespace

ScoringVisualizeService::ScoringVisualizeService(const Pool::PoolService& poolService,
                                                 const MainMenu::WidgetManager& widgetManager,
                                                 const ConfigProvider& configProvider, Random& random)
    : poolService_(poolService),
      widgetManager_(widgetManager),
      config_(configProvider.Get<ScoringVisualizeConfig>()),
      random_(random) {}

bool ScoringVisualizeService::IsScheduled(ScoringFeature feature) const {
    return std::ranges::find(scheduledTasks_, feature, &ScoringScheduleTask::feature) !=
           scheduledTasks_.end();
}

Task<> ScoringVisualizeService::ExecuteScheduledAsync(CancellationToken token) {
    if (scheduledTasks_.empty()) co_return;
    co_await UnscaledSeconds(config_.Data().animationsBeginDelay, token);
    std::vector<Task<>> playing;
    // All wins of a feature fly, and what they are worth together stands there once. The streak's factor is
    // shown when all of them had it.
    std::map<ScoringFeature, ScoringScheduleTask> sums;
    for (const ScoringScheduleTask& task : scheduledTasks_) {
        auto [known, isFirst] = sums.try_emplace(task.feature, task);
        if (isFirst) continue;
        ScoringScheduleTask& sum = known->second;
        sum.addScore += task.addScore;
        if (sum.factor != task.factor) sum.factor = 1;
    }
    for (const ScoringScheduleTask& task : std::exchange(scheduledTasks_, {}))
        playing.push_back(PlayAsync(task, std::exchange(sums[task.feature], {}), token));
    co_await WhenAll(std::move(playing));
}

Task<> ScoringVisualizeService::PlayAsync(ScoringScheduleTask task, ScoringScheduleTask sum,
                                          CancellationToken token) {
    const ScoringVisualizeData& settings = config_.Data();
    const ScoringConfigData* row = config_.Find(task.feature);
    if (!row) {
        Log::Warning("Couldn't find config data for feature: {}", EnumName(task.feature));
        co_return;
    }
    const Ref<Widget> widget = widgetManager_.TryGetWidget(row->widgetId);
    if (!widget) {
        Log::Warning("Couldn't find widget for feature: {}", EnumName(task.feature));
        co_return;
    }
    const Vec2 inwards(widgetManager_.IsOnTheRight(*widget) ? -1 : 1, 1);
    auto beside = [&](Vec2 way) {
        return Vec2(widget->GetTransform().Parent()->PointToWorld(widget->GetTransform().LocalPosition() +
                                                                  Vec3(way * inwards, 0)));
    };
    if (row->startDelay > 0) co_await UnscaledSeconds(row->startDelay, token);
    if (!widget) co_return;
    if (ScoringTextView* text = sum.addScore > 0 ? poolService_.Get<ScoringTextPool>().TryGetItem() : nullptr)
        text->Show(beside(TextBeside), sum.addScore, sum.factor, FactorBeside * inwards.x, settings,
                   poolService_.Get<Pool::ParticlesPool>());

    std::vector<Task<>> flights;
    const Vec2 &min = settings.minSpawnPosition, &max = settings.maxSpawnPosition;
    for (int32_t left = std::min(task.addScore, settings.maxIconCount); left > 0 && widget; --left) {
        const Vec2 from = beside({random_.Range(min.x, max.x), random_.Range(min.y, max.y)});
        flights.push_back(FlyAsync(task.feature, *widget, from, token));
        co_await UnscaledSeconds(random_.Range(settings.betweenDelayMin, settings.betweenDelayMax), token);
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
    ScoringIconView* icon = poolService_.Get<ScoringIconPool>().TryGetItem(feature);
    if (!icon) co_return;
    co_await icon->Fly(from, Vec2(widget->IconPosition()), config_.Data().iconAnimParams)
        .Play()
        .ToAwaitable(BroTweenCancelBehaviour::Kill, std::move(token));
    Vibrate(HapticType::CExtraLight);
    PlaySoundSparsely(SfxType::Pip);
    if (!widget) co_return;
    static const Curve Punch = Curve::Through({{0, 1}, {0.4f, 1.15f}, {1, 1}});
    BroTween::ScaleByCurve(widget->GetTransform(), Vec3(1), config_.Data().widgetScaleDuration, Punch)
        .SetUpdate(true)
        .Play();
}

}  // namespace Features::Scoring
