#include "quarrow/journey/tutorials/CollectablePopupTutorial.h"
#include "quarrow/journey/tutorials/ItemTutorialPopup.h"
#include "quarrow/journey/tutorials/PlayerProfileTutorialPopups.h"
#include "quarrow/journey/tutorials/TooltipTutorials.h"
#include "quarrow/journey/tutorials/TutorialBase.h"
#include "quarrow/journey/tutorials/TutorialService.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Tutorials;

void AddTutorials(FeatureList& game) {
    game.Template(BuildCollectableTutorialPopup);
    game.Template(BuildItemTutorialPopup);
    game.Template(BuildPlayerProfileNamePopup);
    game.Template(BuildPlayerProfileAvatarPopup);
    game.Service<TutorialGame>();
    game.Service<TutorialService>();
    game.Assets([](AssetCatalogue& assets, Engine::Scope&) { AddTutorialTooltips(assets); });
}

}  // namespace Infrastructure
