// The order of the game's rooms, as CMakeLists.txt lists them, holds for every #include, and no folders hang
// together in a circle.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <functional>
#include <map>
#include <regex>
#include <set>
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

// A file below src, and what it names.
struct Mention {
    std::string from, to;
};

// What the expression's brackets find in the program itself: what only tests use may look around.
std::vector<Mention> FindInSources(const char* line) {
    const std::filesystem::path sources = QUARROW_SOURCES;
    const std::regex wanted(line), ofTests("_(test|bench)\\.cpp$|Fixture|TestStage");
    std::vector<Mention> all;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(sources)) {
        std::string path = entry.path().lexically_relative(sources).generic_string();
        if (!path.ends_with(".h") && !path.ends_with(".cpp")) continue;
        if (std::regex_search(path, ofTests)) continue;
        std::ifstream file(entry.path());
        std::smatch found;
        for (std::string text; std::getline(file, text);) {
            if (std::regex_search(text, found, wanted)) all.push_back({path, found[1]});
        }
    }
    EXPECT_GT(all.size(), 30u) << "the sources were not found in " << sources;
    return all;
}

std::vector<Mention> AllIncludes() {
    return FindInSources("^#include \"([^\"]+)\"");
}

TEST(House, NoIncludeRunsUp) {
    for (const Mention& include : AllIncludes()) {
        // The stand-ins play the remote side of two doors of the game, and so know those.
        if (include.from.starts_with("stand_ins/") && include.to.starts_with("quarrow/")) continue;
        EXPECT_LE(FloorOf(include.to), FloorOf(include.from))
            << include.from << " uses " << include.to
            << ", which lies above it: raise an event, call an interface of its own room, or move what both "
               "name further down";
    }
}

// A feature without its line would just not be there.
TEST(House, EveryFeatureIsOnTheList) {
    std::stringstream list;
    list << std::ifstream(QUARROW_SOURCES "/quarrow/game/Features.cpp").rdbuf();
    for (const auto& [file, feature] : FindInSources("^void Add(\\w+)\\(FeatureList& \\w+\\) \\{")) {
        EXPECT_NE(list.str().find("ADD(" + feature + ")"), std::string::npos)
            << "game/Features.cpp lacks ADD(" << feature << ") for " << file;
    }
}

TEST(House, NoFoldersOfTheGameUseEachOtherInACircle) {
    std::map<std::string, std::map<std::string, Mention>> uses;  // a folder, what it uses, and where
    for (const Mention& include : AllIncludes()) {
        auto folder = [](const std::string& file) { return file.substr(0, file.rfind('/')); };
        if (include.from.starts_with("quarrow/") && include.to.starts_with("quarrow/") &&
            folder(include.from) != folder(include.to))
            uses[folder(include.from)].emplace(folder(include.to), include);
    }
    std::set<std::string> done;
    std::vector<std::string> way;
    std::function<void(const std::string&)> visit = [&](const std::string& folder) {
        if (std::ranges::find(way, folder) != way.end()) {
            const Mention& back = uses[way.back()].at(folder);
            ADD_FAILURE() << back.from << " uses " << back.to
                          << ", which uses it in turn: move what both need into a folder below";
            return;
        }
        if (!done.insert(folder).second) return;
        way.push_back(folder);
        for (const auto& [used, include] : uses[folder]) visit(used);
        way.pop_back();
    };
    for (const auto& [folder, used] : std::map(uses)) visit(folder);
}

}  // namespace
