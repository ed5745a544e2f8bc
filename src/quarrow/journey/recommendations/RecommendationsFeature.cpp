#include "quarrow/journey/recommendations/NoAdsRecommendationPopup.h"
#include "quarrow/journey/recommendations/RateUsController.h"
#include "quarrow/journey/recommendations/RecommendationUiManager.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::MainMenu;
using namespace Features::Recommendations;

void AddRecommendations(FeatureList& game) {
    game.Template(BuildNoAdsRecommendationPopup);
    game.Service<RateUsController>();
    game.Service<RecommendationUiManager>();
}

}  // namespace Infrastructure
