// Keeps the missions' button in the menu up to date.
#pragma once

#include <functional>

#include "engine/base/Event.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/live_events/missions/MissionWidget.h"

namespace Features::MainMenu {
class WidgetManager;
}

namespace Features::Missions {

class MissionManager;

class MissionWidgetController {
public:
    MissionWidgetController(MissionManager& manager, MainMenu::WidgetManager& widgetManager)
        : manager_(manager), widgetManager_(widgetManager) {}

    // `open` is what a tap does once the missions are unlocked.
    Engine::Task<> InitializeAsync(std::function<void()> open, Engine::CancellationToken token);
    void Deinitialize();
    // Missions are done that the player has not looked at.
    void SetUnclaimedMission(bool haveUnclaimedMission);

private:
    void Show(const Engine::Ref<MainMenu::Widget>& widget);
    Engine::Task<> RecreateAsync();
    void Refresh();
    void HandleTap() const;

    MissionManager& manager_;
    MainMenu::WidgetManager& widgetManager_;
    std::function<void()> open_;
    Engine::Ref<MissionWidget> widget_;
    bool haveUnclaimedMission_ = false;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Missions
