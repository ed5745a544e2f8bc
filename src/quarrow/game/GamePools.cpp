#include "quarrow/game/GamePools.h"

#include "quarrow/economy/currency_hud/CurrencyModel.h"
#include "quarrow/economy/rewards/FloatingPurchaseRewardItemView.h"
#include "quarrow/gameplay/target_markers/TargetMarkers.h"
#include "quarrow/live_events/missions/MissionToast.h"
#include "quarrow/live_events/scoring/ScoringViews.h"
#include "quarrow/toolkit/pools/FloatingIcon.h"
#include "quarrow/toolkit/pools/FloatingText.h"
#include "quarrow/toolkit/pools/Particles.h"
#include "quarrow/toolkit/tooltips/Tooltip.h"

namespace Infrastructure::Pool {
namespace {

template <class T>
void Add(Engine::SceneObject& poolService) {
    poolService.AddRectChild(std::string(Engine::ShortTypeName<T>())).template Add<T>();
}

}  // namespace

// One line a pool.
void AddPools(Engine::SceneObject& poolService) {
    Add<FloatingTextPool>(poolService);
    Add<FloatingIconPool>(poolService);
    Add<ParticlesPool>(poolService);
    Add<TooltipPool>(poolService);
    Add<Features::Economy::CurrencyModelPool>(poolService);
    Add<Features::Scoring::ScoringIconPool>(poolService);
    Add<Features::Scoring::ScoringTextPool>(poolService);
    Add<Features::Missions::MissionToastPool>(poolService);
    Add<Features::Economy::FloatingPurchaseRewardItemViewPool>(poolService);
    Add<Features::Level::TargetMarkerPool>(poolService);
    Add<Features::Level::TargetIconPointerPool>(poolService);
}

}  // namespace Infrastructure::Pool
