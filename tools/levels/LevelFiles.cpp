#include "levels/LevelFiles.h"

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

namespace Levels {

using Engine::ContentFolder;
namespace fs = std::filesystem;

namespace {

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

}  // namespace

std::set<std::string> MakeLevelFiles(const LevelFilesRequest& request, Bake::Mistakes& mistakes) {
    const ContentFolder content(request.content);
    const fs::path designs = request.content / "levels", out = request.baked / "levels";
    fs::create_directories(out / "tables");

    Features::Level::LayerConstants::Initialize(Features::Level::LayerConstants::MakeLayers());
    const auto models = Engine::ModelLibrary::In(ContentFolder(request.baked));
    const Kinds kinds(models, content.ReadText("tables/CollectablesConfig.json"));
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
    if (!request.only.empty()) {
        std::erase_if(levels, [&](const Bake::Entry& entry) { return !request.only.contains(entry.name); });
        for (const std::string& id : request.only) {
            if (std::ranges::find(levels, id, &Bake::Entry::name) == levels.end())
                mistakes.Add(fmt::format("there is no level '{}' in {}", id, designs.string()));
        }
    }
    std::vector<char> isMade(levels.size());  // threads write to it side by side
    Engine::ForEach(levels.size(), [&](size_t i) {
        const auto& [id, description, where] = levels[i];
        mistakes.Catch(where, [&] {
            Bake::Mistakes faults;
            LevelData level = maker.Make(id, description, request.isDraft ? &faults : nullptr);
            auto games = played.find(id);
            level.time = ClockFor(games == played.end() ? PlayedLevel{} : games->second, aims,
                                  order.GetLevelNumber(id), level.difficulty);
            WriteJson(out / (id + ".json"), Engine::ToJson(level));
            isMade[i] = true;
            faults.Throw();
        });
    });
    std::set<std::string> made;
    for (size_t i = 0; i < levels.size(); ++i) {
        if (isMade[i]) made.insert(levels[i].name);
    }
    return made;
}

}  // namespace Levels
