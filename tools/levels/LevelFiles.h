// Makes the game's level and table files from the descriptions in content/levels, and the order of the
// levels. The build does so for all, and whoever looks at a level for that one.
#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "bake/ContentFile.h"

namespace Levels {

struct LevelFilesRequest {
    std::filesystem::path content;  // the folder of the descriptions and tables
    std::filesystem::path baked;    // things.models lies there, and the files land in its folder `levels`
    std::set<std::string> only;     // these levels; all when empty
    bool isDraft = false;           // levels with faults are made too
};

// The ids of the levels that were made. What is wrong with them and the others is added to `mistakes`.
std::set<std::string> MakeLevelFiles(const LevelFilesRequest& request, Bake::Mistakes& mistakes);

}  // namespace Levels
