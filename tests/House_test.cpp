// The order of the game's rooms, as CMakeLists.txt lists them, holds for every #include.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <sstream>

namespace {

// Where a file of src lies, from the bottom: the engine, the remote world, the rooms in their order, the
// program.
int FloorOf(const std::string& path) {
    static const std::vector<std::string> floors = [] {
        std::vector<std::string> list{"engine/", "stand_ins/", "quarrow/backend_client/"};
        std::istringstream rooms(QUARROW_ROOMS);
        for (std::string room; rooms >> room;) list.push_back("quarrow/" + room + "/");
        list.push_back("app/");
        return list;
    }();
    auto floor =
        std::ranges::find_if(floors, [&](const std::string& name) { return path.starts_with(name); });
    return static_cast<int>(floor - floors.begin());
}

TEST(House, NoIncludeRunsUp) {
    const std::filesystem::path sources = QUARROW_SOURCES;
    const std::regex include("^#include \"([^\"]+)\""), ofTests("_(test|bench)\\.cpp$|Fixture");
    int count = 0;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        std::string path = entry.path().lexically_relative(sources).generic_string();
        // What only tests use may look around.
        if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
        if (std::regex_search(path, ofTests)) continue;
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            std::smatch found;
            if (!std::regex_search(line, found, include)) continue;
            ++count;
            // The stand-ins play the remote side of two doors of the game, and so know those.
            if (path.starts_with("stand_ins/") && found.str(1).starts_with("quarrow/")) continue;
            EXPECT_LE(FloorOf(found[1]), FloorOf(path)) << path << " uses " << found[1]
                                                        << ", which lies above it: raise an event, call an "
                                                           "interface of its own room, or move what both "
                                                           "name further down";
        }
    }
    EXPECT_GT(count, 1000) << "the sources were not found in " << sources;
}

}  // namespace
