// The lake of a run: where its stones lie, where the players stand on each, and how all of it is painted.
// Places count from the middle of the lake's lower edge; what is far away is smaller.
#pragma once

#include <vector>

#include "engine/ui/paint/Painter.h"

namespace Features::LavaQuest {

struct LavaLake {
    static constexpr float Horizon = 420;        // below the upper edge
    static constexpr float LastPlatform = 1030;  // with the treasure on it

    struct Stone {
        Engine::Vec2 place;  // of its middle
        float size;          // of all that stands on it, in shares
        Engine::Vec2 plate;  // its own size
    };

    int lastStep = 0;

    Stone StoneAt(int step) const;
    // For so many faces, the player's in front; the same at each look.
    std::vector<Engine::Vec2> StayPositions(int step, size_t count) const;

    static void Paint(Engine::Painter& paint, const Engine::Rect& rect);
    static void PaintStone(Engine::Painter& paint, const Engine::Rect& rect, bool hasTreasure);
};

}  // namespace Features::LavaQuest
