// Makes the game's own levels from designers' descriptions (content/levels), and refuses those that can't be
// played: whose things overlap, lie on no floor or never come to rest, or whose tasks can't be eaten.
#pragma once

#include "bake/ContentFile.h"
#include "levels/Kinds.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_data/TableData.h"

namespace Levels {

using Features::LevelConfiguration::Level;
using Features::LevelConfiguration::LevelData;
using Features::LevelConfiguration::LevelTableDto;

class LevelMaker {
public:
    // `experienceForSizes`: how much more the hole needs for each of its sizes.
    LevelMaker(const Kinds& kinds, std::map<std::string, LevelTableDto> tables,
               std::vector<int> experienceForSizes);

    // Throws std::runtime_error with what a designer has to change. The time stays open.
    LevelData Make(const std::string& id, const Bake::Json& description) const;

private:
    const Kinds& kinds_;
    std::map<std::string, LevelTableDto> tables_;
    std::vector<int> experienceForSizes_;
};

// The tables of a description file: rows of letters, each a square of floor.
std::map<std::string, LevelTableDto> ReadTables(const std::filesystem::path& folder);

}  // namespace Levels
