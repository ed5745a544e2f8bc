// Carries the points of won levels into the menu's widgets. A feature counts its points at once and schedules
// them here; when the menu opens, they come up beside the feature's widget and fly into it one after another.
// Until OnComplete tells that the last one has landed, the widget shows what it showed before the level.
//
//     scoring.Schedule(ScoringFeature::SeasonPass, 38, 2);  // 19 points, doubled by the win streak
#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/live_events/scoring/ScoringFeature.h"

namespace Engine {
class Random;
}
namespace Infrastructure {
class ConfigProvider;
}
namespace Infrastructure::Pool {
class PoolService;
}
namespace Features::MainMenu {
class Widget;
class WidgetManager;
}  // namespace Features::MainMenu

namespace Features::Scoring {

class ScoringVisualizeConfig;

class ScoringVisualizeService final : public Infrastructure::ISystemDeinitializable {
public:
    ScoringVisualizeService(const Infrastructure::Pool::PoolService& poolService,
                            const MainMenu::WidgetManager& widgetManager,
                            const Infrastructure::ConfigProvider& configProvider, Engine::Random& random);

    Engine::Event<ScoringFeature> OnComplete;

    // The points of one won level, with the streak's factor that they hold.
    void Schedule(ScoringFeature feature, int32_t count, int32_t factor) {
        scheduledTasks_.push_back({feature, count, factor});
    }
    bool IsScheduled(ScoringFeature feature) const;
    // Ends when everything has landed. Cancelled before anything has begun, it keeps the points for the next
    // time.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Deinitialize() override { scheduledTasks_.clear(); }

private:
    struct ScoringScheduleTask {
        ScoringFeature feature{};
        int32_t addScore = 0;
        int32_t factor = 1;
    };
    // The sum stands beside it, unless it is empty.
    Engine::Task<> PlayAsync(ScoringScheduleTask task, ScoringScheduleTask sum,
                             Engine::CancellationToken token);
    Engine::Task<> FlyAsync(ScoringFeature feature, MainMenu::Widget& widget, Engine::Vec2 from,
                            Engine::CancellationToken token);

    const Infrastructure::Pool::PoolService& poolService_;
    const MainMenu::WidgetManager& widgetManager_;
    const ScoringVisualizeConfig& config_;
    Engine::Random& random_;
    std::vector<ScoringScheduleTask> scheduledTasks_;
};

}  // namespace Features::Scoring
