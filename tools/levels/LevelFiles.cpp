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
using Features::Level::LevelDifficulty;
using Features::LevelSequence::LevelRulesDataConfig;
using Features::LevelSequence::SemiUniqueLevelSequenceConfig;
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

// The place of a level, from 1 on or 0 for none, and the sign that the order gives it.
std::pair<int, std::optional<LevelDifficulty>> FindIn(const LevelRulesDataConfig& order,
                                                      const std::string& id) {
    for (const auto* rows : {&order.rules, &order.optionalLevelsRules}) {
        const auto row = std::ranges::find(*rows, id, &Features::LevelSequence::LevelSequenceData::levelId);
        if (row != rows->end())
            return {rows == &order.rules ? static_cast<int>(row - rows->begin()) + 1 : 0,
                    row->levelDifficulty};
    }
    return {};
}

// A level whose description is gone.
void DropOthers(const fs::path& folder, const std::vector<Bake::Entry>& levels) {
    for (const std::string& file : ContentFolder(folder).List(".")) {
        if (file.ends_with(".json") &&
            std::ranges::find(levels, file.substr(0, file.size() - 5), &Bake::Entry::name) == levels.end())
            fs::remove(folder / file);
    }
}

// The designers' order and what the games say of it.
void WriteOrder(const LevelFilesRequest& request, const std::map<std::string, PlayedLevel>& played,
                const Aims& aims) {
    const ContentFolder content(request.content);
    const std::string name = "tables/LevelSequenceConfig.json", text = content.ReadText(name);
    auto order = Engine::FromJson<LevelRulesDataConfig>(text);
    FinishOrder(order,
                ReadTable<SemiUniqueLevelSequenceConfig>(content, "SemiUniqueLevelSequenceConfig").Rules(),
                played, aims);
    Bake::Json table = Bake::Json::parse(text);
    table.update(Bake::Json::parse(Engine::ToJson(order)));
    fs::create_directories(request.baked / "tables");
    WriteJson(request.baked / name, table.dump(1));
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
    const auto order =
        Engine::FromJson<LevelRulesDataConfig>(content.ReadText("tables/LevelSequenceConfig.json"));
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
        const auto& [id, description, where, file] = levels[i];
        mistakes.Catch(where, [&] {
            Bake::Mistakes faults;
            LevelData level = maker.Make(id, description, request.isDraft ? &faults : nullptr);
            const auto [position, sign] = FindIn(order, id);
            level.difficulty = sign.value_or(level.difficulty);
            auto games = played.find(id);
            level.time = ClockFor(games == played.end() ? PlayedLevel{} : games->second, aims, position,
                                  level.difficulty);
            WriteJson(out / (id + ".json"), Engine::ToJson(level));
            isMade[i] = true;
            faults.Throw();
        });
    });
    std::set<std::string> made;
    for (size_t i = 0; i < levels.size(); ++i) {
        if (isMade[i]) made.insert(levels[i].name);
    }
    if (request.only.empty()) DropOthers(out, levels);
    WriteOrder(request, played, aims);
    return made;
}

}  // namespace Levels
