#include "levels/LevelMaker.h"

#include <set>

#include "levels/Composition.h"
#include "levels/TableTest.h"
#include "quarrow/gameplay/table/TableShape.h"

namespace Levels {

using Bake::Json;
using namespace Engine;
using Features::Level::LevelDifficulty;
using Features::Level::LevelTableSkin;
namespace LevelUtil = Features::LevelConfiguration::LevelUtil;

namespace {

template <NamedEnum E>
E Named(const Json& description, const char* field) {
    if (!description.contains(field)) return {};
    auto name = description[field].get<std::string>();
    if (auto value = EnumFromName<E>(name)) return *value;
    throw std::runtime_error(fmt::format("{}: there is no '{}'", field, name));
}

void CheckFields(const Json& description) {
    static const std::set<std::string_view> known = {"table", "skin",   "difficulty", "tasks",
                                                     "start", "things", "about"};
    for (const auto& [field, value] : description.items()) {
        if (!known.contains(field)) Bake::UnknownField(field);
    }
}

// Eats whatever fits until nothing more does, and names a task that is left.
void CheckCanBeEaten(const std::vector<Placed>& things, const std::vector<CollectableType>& tasks,
                     const std::vector<int>& experienceForSizes) {
    size_t size = 0;
    int experience = 0;
    std::vector<const Kind*> left;
    for (const Placed& thing : things) left.push_back(thing.kind);
    auto eat = [&](const Kind* kind) {
        if (kind->size > static_cast<int>(size)) return false;
        experience += kind->experience;
        return true;
    };
    while (size < experienceForSizes.size() && experience >= experienceForSizes[size]) {
        experience -= experienceForSizes[size++];
        std::erase_if(left, eat);
    }
    for (CollectableType task : tasks) {
        if (std::ranges::none_of(things, [&](const Placed& thing) { return thing.kind->type == task; }))
            throw std::runtime_error(fmt::format("{} is a task, but there is none", EnumName(task)));
        if (std::ranges::any_of(left, [&](const Kind* kind) { return kind->type == task; })) {
            throw std::runtime_error(
                fmt::format("{} is a task, but the hole never grows large enough for it: the rest of the "
                            "table brings it to size {}",
                            EnumName(task), size));
        }
    }
}

}  // namespace

LevelMaker::LevelMaker(const Kinds& kinds, std::map<std::string, LevelTableDto> tables,
                       std::vector<int> experienceForSizes)
    : kinds_(kinds), tables_(std::move(tables)), experienceForSizes_(std::move(experienceForSizes)) {}

LevelData LevelMaker::Make(const std::string& id, const Json& description) const {
    CheckFields(description);
    auto table = tables_.find(description.at("table").get<std::string>());
    if (table == tables_.end()) throw std::runtime_error("there is no table " + description["table"].dump());

    std::vector<CollectableType> tasks;
    for (const Json& name : description.at("tasks"))
        tasks.push_back(kinds_.Get(name.get<std::string>()).type);
    if (tasks.empty()) throw std::runtime_error("it has no tasks");

    Level level;
    level.table = {table->first, {}, {}, Vec3(1)};
    Vec2 start = Bake::PairFrom(description.at("start"));
    level.spawnPointPosition = Vec3(start.x, 0, start.y);

    TableTest test(table->second);
    std::vector<Placed> things = Compose(description.at("things"), kinds_, test.Floor(), start, id);
    test.LayDown(things);
    CheckCanBeEaten(things, tasks, experienceForSizes_);
    for (const Placed& thing : things)
        level.collectables.push_back({thing.kind->type, thing.position, thing.rotation, Vec3(1)});

    return {.id = id,
            .levelJson = LevelUtil::PackLevel(level),
            .taskJson = LevelUtil::PackTasks(tasks),
            .difficulty = Named<LevelDifficulty>(description, "difficulty"),
            .defaultSkin = Named<LevelTableSkin>(description, "skin")};
}

std::map<std::string, LevelTableDto> ReadTables(const std::filesystem::path& folder) {
    std::map<std::string, LevelTableDto> tables;
    Bake::ForEachEntry(folder, [&](const std::string& name, const Json& json) {
        auto rows = json.at("floor").get<std::vector<std::string>>();
        tables[name] =
            Features::LevelConfiguration::MakeTable(name, {rows.begin(), rows.end()}, json.at("square"));
    });
    return tables;
}

}  // namespace Levels
