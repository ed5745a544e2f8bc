// The owner of the menu's side widgets. A feature brings its own at the first start of the menu and gets the
// same one back at each later start:
//
//     Ref<Widget> widget = co_await widgets.GetOrAddWidgetAsync(
//         {.id = WidgetId::Missions, .asset = "MissionWidget", .handler = [this] { Open(); }}, token);
//     widgets.ShowWidgets();
//
// They last for the whole run; only the menu shows them.
#pragma once

#include "engine/tasks/Task.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/widgets/Widget.h"
#include "quarrow/toolkit/widgets/WidgetsConfig.h"

namespace Infrastructure {
class ConfigProvider;
class FeatureUnlockConfiguration;
class Instantiator;
class MainUIProvider;
class SceneLoadController;
}  // namespace Infrastructure

namespace Features::MainMenu {

class WidgetUIRoots;

struct WidgetRequest {
    WidgetId id;
    std::string asset;  // key of its template
    std::string text = {};
    std::function<void()> handler = {};
    bool isUnlocked = true;
};

class WidgetManager final : public Infrastructure::ISystemDeinitializable {
public:
    WidgetManager(Infrastructure::Instantiator& instantiator,
                  const Infrastructure::MainUIProvider& mainUIProvider,
                  const Infrastructure::ConfigProvider& configProvider,
                  const Infrastructure::SceneLoadController& sceneLoadController);

    // Hidden until the next ShowWidgets. The rest of the request counts only for a new one. Null for a
    // widget that has no place in WidgetsConfig, or whose template this build lacks.
    Engine::Task<Engine::Ref<Widget>> GetOrAddWidgetAsync(WidgetRequest request,
                                                          Engine::CancellationToken token);
    // Puts another in its place, and shows it when the menu is there.
    Engine::Task<Engine::Ref<Widget>> RecreateWidgetAsync(WidgetRequest request,
                                                          Engine::CancellationToken token);
    // False when there was none.
    bool RemoveWidget(WidgetId id);
    // Null when there is none.
    Widget* TryGetWidget(WidgetId id) const;
    // Where it stands now; the table may have changed since.
    bool IsOnTheRight(const Widget& widget) const;

    // Does nothing outside the menu.
    void ShowWidgets();
    void HideWidgets();

    void Deinitialize() override;

private:
    struct Registered {
        Engine::Ref<Widget> widget;
        std::string asset;
        int priority;
    };
    // Some widgets have a switch in FeatureUnlockConfiguration.
    bool IsSwitchedOn(WidgetId id) const;
    void SortColumn(Engine::SceneObject& column);

    Infrastructure::Instantiator& instantiator_;
    const WidgetUIRoots& uiRoots_;
    const WidgetsConfig& widgetsConfig_;
    const Infrastructure::FeatureUnlockConfiguration& switches_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    std::map<WidgetId, Registered> widgetViews_;
};

}  // namespace Features::MainMenu
