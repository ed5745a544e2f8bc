#include "quarrow/social/profile/PlayerProfileController.h"
#include "quarrow/social/profile/PlayerProfileEditPopup.h"
#include "quarrow/social/profile/PlayerProfilePopup.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::PlayerProfile;

void AddProfile(FeatureList& game) {
    game.Template(BuildPlayerProfilePopup);
    game.Template(BuildPlayerProfileEditPopup);
    game.Service<PlayerProfileController>();
}

}  // namespace Infrastructure
