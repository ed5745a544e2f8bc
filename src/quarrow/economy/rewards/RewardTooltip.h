// Shows in a tooltip what a box holds.
#pragma once

namespace Engine {
class RectTransform;
}
namespace Infrastructure {
class Tooltip;
}

namespace Features::Economy {

struct RewardContainerVisualData;

// The tooltip stays closed, with a line in the log, when there is nothing to show.
void ShowRewards(Infrastructure::Tooltip& tip, const RewardContainerVisualData& rewards,
                 const Engine::RectTransform& target);

}  // namespace Features::Economy
