// Where the things of a group lie: rows, rings, hearts, spirals, pictures, heaps. A pattern is one field of a
// group in a level's description ("heart": 8); README.md in content/levels tells them all.
#pragma once

#include "bake/ContentFile.h"

namespace Levels {

struct Slot {
    Engine::Vec2 place{0};  // x right, y away from the player
    float turn = 0;         // degrees, clockwise seen from above
    float height = 0;
    int row = 0;      // row, ring or layer; which kind lies there may depend on it
    char letter = 0;  // of a picture
};

// The room that each thing of the group gets, the gap to its neighbours included.
struct Room {
    Engine::Vec2 cell{0};  // lying as it was made
    float diameter = 0;    // turned in any way
    float thickness = 0;   // upwards
};

// The slots of the group's pattern round its own middle. Throws for a group without one.
std::vector<Slot> LayOut(const Bake::Json& group, const Room& room);

// The fields that LayOut reads.
bool IsPatternField(std::string_view name);

}  // namespace Levels
