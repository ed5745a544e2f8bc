// Makes the game's own levels from designers' descriptions (content/levels), and refuses those that can't be
// won: whose things overlap, lie on no floor or never come to rest, or whose tasks the hole can't eat or
// reach.
#pragma once

#include "levels/Composition.h"
#include "levels/Tables.h"
#include "quarrow/gameplay/level_data/LevelData.h"

namespace Levels {

using Features::LevelConfiguration::Level;
using Features::LevelConfiguration::LevelData;

struct HoleSize {
    int experience;  // that it takes more than the size before
    float radius;
};

class LevelMaker {
public:
    LevelMaker(const Kinds& kinds, std::map<std::string, LevelTableDto> tables, std::vector<HoleSize> sizes);

    // Throws std::runtime_error with all that a designer has to change. The time stays open. With `faults` a
    // draft is made although its things overlap or can't be eaten, and only told there.
    LevelData Make(const std::string& id, const Bake::Json& description,
                   Bake::Mistakes* faults = nullptr) const;

private:
    void CheckCanBeWon(const std::vector<Placed>& things, const std::vector<CollectableType>& tasks,
                       const Floor& floor, Engine::Vec2 start) const;

    const Kinds& kinds_;
    std::map<std::string, LevelTableDto> tables_;
    std::vector<HoleSize> sizes_;
};

}  // namespace Levels
