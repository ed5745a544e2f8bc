// A rectangle of a table's floor with what belongs to it: walls along its sides, and corners where the
// table's edge turns. Seen from above; Top lies farthest from the player.
#pragma once

#include "quarrow/gameplay/level_data/TableData.h"

namespace Levels {

enum class Wall { Top, Bottom, Left, Right };
enum class Corner { TopLeft, TopRight, BottomLeft, BottomRight };

// Which of the two walls that meet in a corner are the block's own: both, none, or the one that goes on
// clockwise or anticlockwise from there. With any but both the table's edge turns inwards.
enum class CornerOrientation { Outer, Inner, Clockwise, AntiClockwise };

struct TableBlock {
    Engine::Rect area;  // x right, y away from the player
    // By Wall and by Corner.
    bool walls[4]{};
    bool corners[4]{};

    CornerOrientation GetOrientation(Corner corner) const;
    // Colliders and visible pieces. Of the three blocks round an inner corner the one without walls shows it.
    void AddTo(Features::LevelConfiguration::LevelTableJSON& table) const;
};

}  // namespace Levels
