// Keeps the pass's button in the menu up to date. Points of a won level count in it when they have flown
// there, and rewards are news until the player has seen them.
#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/tasks/Task.h"
#include "quarrow/live_events/season_pass/SeasonPassWidget.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::Scoring {
class ScoringVisualizeService;
}

namespace Features::SeasonPass {

class SeasonPassManager;

class SeasonPassWidgetController {
public:
    SeasonPassWidgetController(SeasonPassManager& manager, MainMenu::WidgetManager& widgetManager,
                               Scoring::ScoringVisualizeService* scoringVisualizeService)
        : manager_(manager),
          widgetManager_(widgetManager),
          scoringVisualizeService_(scoringVisualizeService) {}

    // `open` is what a tap does once the pass is unlocked.
    Engine::Task<> InitializeAsync(std::function<void()> open, Engine::CancellationToken token);
    void Deinitialize();
    // Shows what there is now; the player has seen it.
    void Refresh();

    Engine::Vec2 GetWidgetPosition() const;

private:
    void HandleTap(const std::function<void()>& open);
    void LoadTrackData();
    void HandlePointsLanded();
    void SetNews(bool haveNewRewards);
    float GetProgress(int points) const;

    SeasonPassManager& manager_;
    MainMenu::WidgetManager& widgetManager_;
    Scoring::ScoringVisualizeService* scoringVisualizeService_;
    Engine::Ref<SeasonPassWidget> widget_;
    bool haveNewRewards_ = false;  // since the player last looked
    Engine::Subscriptions subscriptions_;
};

}  // namespace Features::SeasonPass
