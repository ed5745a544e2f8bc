// The lava quest in the menu: its widget, the invitation once a run can be started, and the way from there
// onto the lake.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/widgets/Widget.h"

namespace Infrastructure {
class FreeScreen;
class PopupService;
}  // namespace Infrastructure
namespace Features::MainMenu {
class WidgetManager;
}

namespace Features::LavaQuest {

class LavaQuestEventPopupController;
class LavaQuestStartPopup;
class LavaQuestStateController;

class LavaQuestWidget final : public MainMenu::Widget {
public:
    using Widget::Widget;
    // How far the run is, from 0 to 1.
    void SetProgress(float progress);
    void SetUnlockedState(bool isUnlocked);
};
LavaQuestWidget& BuildLavaQuestWidget(Engine::SceneObject& widget);

class LavaQuestUIController final : public Infrastructure::ISystemInitializable,
                                    public Infrastructure::ISystemDeinitializable {
public:
    LavaQuestUIController(LavaQuestStateController& stateController,
                          LavaQuestEventPopupController& eventPopupController,
                          MainMenu::WidgetManager& widgetManager, Infrastructure::PopupService& popupService,
                          Infrastructure::FreeScreen& freeScreen);

    // The invitation; ends when the player has closed it, or has set out.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> CreateWidgetAsync();
    void RefreshWidget();
    std::string GetWidgetText() const;
    void DoWidgetActionByState();
    Engine::Task<> OpenStartPopupAsync();
    void RefreshStartPopup();

    LavaQuestStateController& stateController_;
    LavaQuestEventPopupController& eventPopupController_;
    MainMenu::WidgetManager& widgetManager_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::FreeScreen& freeScreen_;

    Engine::Ref<LavaQuestWidget> lavaQuestWidget_;
    Engine::Ref<LavaQuestStartPopup> startPopup_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::LavaQuest
