// The screen of teams, which says that they are still to come.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/toolkit/popups/PopupBase.h"

namespace Infrastructure {
class PopupService;
}

namespace Features::MainMenu {

class TeamScreen final : public Infrastructure::PopupBase {
public:
    // Both texts belong to the page that BuildTeamScreen makes, and are only referred to here.
    TeamScreen(Engine::Text& headerText, Engine::Text& comingSoonText)
        : headerText_(headerText), comingSoonText_(comingSoonText) {}

private:
    void OnInitialize() override;

    Engine::Text &headerText_, &comingSoonText_;
};
// Registered as a template in AddMenu, so that the popup service can open the screen by its type.
TeamScreen& BuildTeamScreen(Engine::SceneObject& screen);

class TeamUiController final : public Infrastructure::ISystemDeinitializable {
public:
    explicit TeamUiController(Infrastructure::PopupService& popupService) : popupService_(popupService) {}

    // Returns at once; the opening goes on in tasks_.
    void ShowTeamPopup() { tasks_.Run(ShowTeamPopupAsync()); }
    void CloseTeamPopup();

    // Drops an opening that is still under way, as its coroutine uses this object's members.
    void Deinitialize() override { tasks_.Clear(); }

private:
    Engine::Task<> ShowTeamPopupAsync();

    Infrastructure::PopupService& popupService_;
    Engine::Ref<TeamScreen> teamScreen_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::MainMenu
