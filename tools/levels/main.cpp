// quarrow_levels: makes the game's levels and tables from the descriptions in content/levels.
#include <cstdio>
#include <set>

#include "bake/Output.h"
#include "engine/assets/ContentFolder.h"
#include "engine/base/ForEach.h"
#include "engine/json/Json.h"
#include "levels/Clocks.h"
#include "levels/LevelMaker.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"
#include "quarrow/gameplay/hole/LevelUpConfig.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/gameplay/table/LayerConstants.h"

namespace {

using namespace Levels;
using Engine::ContentFolder;
namespace fs = std::filesystem;

constexpr const char* Usage = R"(usage: quarrow_levels [--draft] CONTENT BAKED [LEVEL ...]

  CONTENT    the folder of the descriptions and tables
  BAKED      the folder of things.models; levels/*.json and levels/tables/*.json are written there
  LEVEL ...  makes only these
  --draft    tells the faults of a level and makes it all the same, to look at
)";

template <class Config>
Config ReadTable(const ContentFolder& content, const char* name) {
    Config config;
    config.ReplaceData(content.ReadText(fmt::format("tables/{}.json", name)));
    return config;
}

std::vector<HoleSize> ReadSizes(const ContentFolder& content) {
    auto holes = ReadTable<Features::Level::CharacterConfig>(content, "CharacterConfig");
    std::vector<HoleSize> sizes;
    for (int experience : ReadTable<Features::Level::LevelUpConfig>(content, "LevelUpConfig").GetPoints())
        sizes.push_back({experience, holes.GetDataByLevel(static_cast<int>(sizes.size()) + 1).scale});
    return sizes;
}

void WriteJson(const fs::path& file, const std::string& json) {
    Bake::WriteFile(file, std::vector<uint8_t>(json.begin(), json.end()));
}

void Run(std::span<char*> arguments) {
    const bool isDraft = !arguments.empty() && arguments[0] == std::string_view("--draft");
    if (isDraft) arguments = arguments.subspan(1);
    if (arguments.size() < 2) throw std::runtime_error(Usage);
    const ContentFolder content(arguments[0]);
    const fs::path designs = fs::path(arguments[0]) / "levels", out = fs::path(arguments[1]) / "levels";
    const std::set<std::string_view> only(arguments.begin() + 2, arguments.end());
    fs::create_directories(out / "tables");

    Features::Level::LayerConstants::Initialize(Features::Level::LayerConstants::MakeLayers());
    const auto models = Engine::ModelLibrary::In(ContentFolder(arguments[1]));
    const Kinds kinds(models, content.ReadText("tables/CollectablesConfig.json"));
    Bake::Mistakes mistakes;
    std::map<std::string, LevelTableDto> tables;
    for (const Bake::Entry& entry : Bake::ReadEntries(designs / "tables", mistakes)) {
        mistakes.Catch(entry.where, [&] {
            Features::LevelConfiguration::TableDataAsset asset;
            asset.SetData(tables[entry.name] = MakeTable(entry.name, entry.json));
            WriteJson(out / "tables" / (entry.name + ".json"), Engine::ToJson(asset));
        });
    }

    const LevelMaker maker(kinds, std::move(tables), ReadSizes(content));
    auto order = ReadTable<Features::LevelSequence::LevelSequenceConfig>(content, "LevelSequenceConfig");
    auto played =
        Engine::FromJson<std::map<std::string, PlayedLevel>>(content.ReadText("levels/played/games.json"));
    const auto aims = Engine::FromJson<Aims>(content.ReadText("levels/played/aims.json"));
    std::vector<Bake::Entry> levels = Bake::ReadEntries(designs, mistakes);
    if (!only.empty())
        std::erase_if(levels, [&](const Bake::Entry& entry) { return !only.contains(entry.name); });
    Engine::ForEach(levels.size(), [&](size_t i) {
        const auto& [id, description, where] = levels[i];
        mistakes.Catch(where, [&] {
            Bake::Mistakes faults;
            LevelData level = maker.Make(id, description, isDraft ? &faults : nullptr);
            auto games = played.find(id);
            level.time = ClockFor(games == played.end() ? PlayedLevel{} : games->second, aims,
                                  order.GetLevelNumber(id), level.difficulty);
            WriteJson(out / (id + ".json"), Engine::ToJson(level));
            faults.Throw();
        });
    });
    mistakes.Throw();
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Run({arguments + 1, static_cast<size_t>(count - 1)});
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "quarrow_levels: {}\n", error.what());
        return 2;
    }
}
