#include "quarrow/toolkit/widgets/WidgetManager.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/FeatureUnlockConfiguration.h"
#include "quarrow/toolkit/assets/AssetResolveException.h"
#include "quarrow/toolkit/assets/Instantiator.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/toolkit/widgets/WidgetUIRoots.h"

namespace Features::MainMenu {

using namespace Infrastructure;
using Engine::CancellationToken;
using Engine::Ref;
using Engine::Task;

WidgetManager::WidgetManager(Instantiator& instantiator, const MainUIProvider& mainUIProvider,
                             const ConfigProvider& configProvider,
                             const SceneLoadController& sceneLoadController)
    : instantiator_(instantiator),
      uiRoots_(mainUIProvider.Hud().Part<WidgetUIRoots>()),
      widgetsConfig_(configProvider.Get<WidgetsConfig>()),
      switches_(configProvider.Get<FeatureUnlockConfiguration>()),
      sceneLoadController_(sceneLoadController) {}

Task<Ref<Widget>> WidgetManager::GetOrAddWidgetAsync(WidgetRequest request, CancellationToken token) {
    if (Widget* widget = TryGetWidget(request.id)) co_return widget;
    const WidgetData* data = widgetsConfig_.Find(request.id);
    if (!data) {
        Engine::Log::Error("Widget config data for \"{}\" not found. Check {}", Engine::EnumName(request.id),
                           "WidgetsConfig");
        co_return nullptr;
    }
    const int priority = data->priority;
    Engine::SceneObject& column = uiRoots_.Root(data->root);
    Ref<Widget> widget;
    try {
        widget = co_await instantiator_.InstantiateAsync<Widget>(request.asset, column, {.isActive = false},
                                                                 token);
    } catch (const AssetResolveException&) {
        token.ThrowIfCancelled();
        Engine::Log::Exception(
            fmt::format("The menu goes without the widget {}", Engine::EnumName(request.id)),
            std::current_exception());
        co_return nullptr;
    }
    widgetViews_[request.id] = {widget, std::move(request.asset), priority};
    widget->SetText(std::move(request.text));
    widget->SetAction(std::move(request.handler));
    widget->SetUnlocked(request.isUnlocked);
    SortColumn(column);
    co_return widget;
}

Task<Ref<Widget>> WidgetManager::RecreateWidgetAsync(WidgetRequest request, CancellationToken token) {
    RemoveWidget(request.id);
    Ref<Widget> widget = co_await GetOrAddWidgetAsync(std::move(request), token);
    if (widget && sceneLoadController_.IsMetaSceneActive()) widget->Object().SetActive(true);
    co_return widget;
}

bool WidgetManager::RemoveWidget(WidgetId id) {
    auto removed = widgetViews_.extract(id);
    if (removed.empty()) return false;
    const Registered& registered = removed.mapped();
    if (registered.widget) registered.widget->Object().Destroy();
    instantiator_.ReleaseAddressableAsset(registered.asset);
    return true;
}

Widget* WidgetManager::TryGetWidget(WidgetId id) const {
    auto found = widgetViews_.find(id);
    return found == widgetViews_.end() ? nullptr : found->second.widget.Get();
}

bool WidgetManager::IsOnTheRight(const Widget& widget) const {
    return widget.Object().Parent() == &uiRoots_.Root(RootSide::Right);
}

void WidgetManager::SortColumn(Engine::SceneObject& column) {
    std::vector<const Registered*> inColumn;
    for (const auto& [id, registered] : widgetViews_) {
        if (registered.widget->Object().Parent() == &column) inColumn.push_back(&registered);
    }
    std::ranges::sort(inColumn, {}, &Registered::priority);
    for (const Registered* registered : inColumn) registered->widget->Object().SetAsLastSibling();
}

bool WidgetManager::IsSwitchedOn(WidgetId id) const {
    switch (id) {
        case WidgetId::NoAds:
            return switches_.NoAdsWidgetUnlocked();
        case WidgetId::Shop:
            return switches_.ShopWidgetUnlocked();
        case WidgetId::SuperDiscount:
            return switches_.SuperDiscountWidgetUnlocked();
        default:
            return true;
    }
}

void WidgetManager::ShowWidgets() {
    if (!sceneLoadController_.IsMetaSceneActive()) return;
    for (const auto& [id, registered] : widgetViews_)
        registered.widget->Object().SetActive(registered.widget->IsUnlocked() && IsSwitchedOn(id));
}

void WidgetManager::HideWidgets() {
    for (const auto& [id, registered] : widgetViews_) registered.widget->Object().SetActive(false);
}

void WidgetManager::Deinitialize() {
    while (!widgetViews_.empty()) RemoveWidget(widgetViews_.begin()->first);
}

}  // namespace Features::MainMenu
