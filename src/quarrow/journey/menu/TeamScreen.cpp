/*
 * Builds the team screen, a titled page with a picture and a line of text, and opens and closes it
 * through the popup service. The texts are created empty by the builder and filled in
 * OnInitialize.
 */
#include "quarrow/journey/menu/TeamScreen.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/journey/menu/TextKeys.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/Pages.h"
#include "quarrow/toolkit/ui/TextKeys.h"

namespace Features::MainMenu {

using namespace Infrastructure;

void TeamScreen::OnInitialize() {
    headerText_.SetText(TextOf(LocKeys::Team::TeamsText));
    comingSoonText_.SetText(TextOf(LocKeys::Common::ComingSoon));
}

TeamScreen& BuildTeamScreen(Engine::SceneObject& screen) {
    using namespace Engine;
    Page& page = AddPage(Place(screen).Fill(), {});
    Place(AddHole(page.Content(), 420, "team")).On(Spot::Middle, {0, 190});
    Text& comingSoon = AddText(page.Content(), {}, {.size = Style::TitleText, .letters = Letters::White});
    Place(comingSoon).Size(900, 120).On(Spot::Middle, {0, -110});
    return screen.Add<TeamScreen>(page.Title(), comingSoon);
}

Engine::Task<> TeamUiController::ShowTeamPopupAsync() {
    // Set only when the opening has finished. The token is a fresh one, so stopping is left to
    // tasks_.
    teamScreen_ =
        co_await popupService_.OpenAsync<TeamScreen>(Engine::CancellationToken(), PopupMode::Screen);
}

void TeamUiController::CloseTeamPopup() {
    // Without an open screen there is nothing to close.
    if (teamScreen_) teamScreen_->Close();
}

}  // namespace Features::MainMenu
