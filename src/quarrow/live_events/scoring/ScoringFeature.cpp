#include "quarrow/live_events/scoring/ScoringViews.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/toolkit/features/FeatureList.h"

namespace Infrastructure {

using namespace Features::Scoring;

void AddScoring(FeatureList& game) {
    game.Pool<ScoringIconPool>();
    game.Pool<ScoringTextPool>();
    game.Service<ScoringVisualizeService>();
}

}  // namespace Infrastructure
