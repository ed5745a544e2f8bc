/*
 * Computes where each flying reward picture lands, and reads the animation settings from JSON.
 */
#include "quarrow/economy/rewards/RewardAnimationsConfig.h"

#include "engine/json/Json.h"

namespace Features::Economy {

// With the defaults, index 4 of 5 gets row 1, column 1 in a row of two, and so (50, -75). Index 9
// starts again at slot 0. The lower bounds of 1 prevent division by zero.
Engine::Vec2 RewardAnimationsConfig::PlaceOf(int index, int count) const {
    const int perRow = std::max(animations_.elementsInRowMaxCount, 1);
    const int slot = index % (perRow * std::max(animations_.rowMaxCount, 1));
    const int row = slot / perRow, column = slot % perRow;
    // `index - column` is the first index of this row, so this counts what is left from there; a
    // short last row is centred too.
    const int inThisRow = std::min(perRow, count - index + column);
    return {animations_.rewardFlyoutSpreadX * (column - (inThisRow - 1) / 2.0f),
            -animations_.rewardFlyoutSpreadY * row};
}

void RewardAnimationsConfig::ReplaceData(std::string_view json) {
    animations_ = Engine::FromJson<RewardAnimations>(json);
}

}  // namespace Features::Economy
