#include "quarrow/social/account/AnalyticsContextCreator.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Social;

void AddAccount(FeatureList& game) {
    game.Service<UserAuthenticateEvent>();
    game.Service<UserDataUpdateEvent>();
    game.Service<SocialService>();
    game.Service<AnalyticsContextCreator>();
}

}  // namespace Infrastructure
