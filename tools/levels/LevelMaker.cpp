#include "levels/LevelMaker.h"

#include <set>

#include "levels/TableTest.h"
#include "quarrow/gameplay/table/TableFloor.h"

namespace Levels {

using Bake::Json;
using namespace Engine;
using Features::Level::LevelDifficulty;
using Features::Level::LevelTableSkin;
using Features::LevelConfiguration::TableFloor;
namespace LevelUtil = Features::LevelConfiguration::LevelUtil;

namespace {

// Nearer to the hole's rim a bomb may fall in.
constexpr float BombRoom = 0.5f;
constexpr float HoleRadius = 0.8f;  // at its start

template <NamedEnum E>
E Named(const Json& description, const char* field) {
    if (!description.contains(field)) return {};
    auto name = description[field].get<std::string>();
    if (auto value = EnumFromName<E>(name)) return *value;
    throw std::runtime_error(fmt::format("there is no '{}'", name));
}

void CheckFields(const Json& description) {
    static const std::set<std::string_view> known = {"table", "skin",   "difficulty", "tasks",
                                                     "start", "things", "about"};
    for (const auto& [field, value] : description.items()) {
        if (!known.contains(field)) Bake::UnknownField(field);
    }
}

// Eats all that fits until nothing more does. The kinds that are left, and the hole's size then.
std::pair<std::set<CollectableType>, int> EatAll(const std::vector<Placed>& things,
                                                 const std::vector<HoleSize>& sizes) {
    size_t size = 0;
    int experience = 0;
    std::vector<const Kind*> left;
    for (const Placed& thing : things) left.push_back(thing.kind);
    auto eat = [&](const Kind* kind) {
        if (kind->size > static_cast<int>(size)) return false;
        experience += kind->experience;
        return true;
    };
    while (size < sizes.size() && experience >= sizes[size].experience) {
        experience -= sizes[size++].experience;
        std::erase_if(left, eat);
    }
    std::set<CollectableType> kinds;
    for (const Kind* kind : left) kinds.insert(kind->type);
    return {kinds, static_cast<int>(size)};
}

void CheckStart(const std::vector<Placed>& things, Vec2 start, Bake::Mistakes& mistakes) {
    for (const Placed& thing : things) {
        if (glm::distance(start, Vec2(thing.position.x, thing.position.z)) <
            HoleRadius + thing.kind->diameter / 2)
            mistakes.Add(fmt::format("{} lies where the hole begins", thing.kind->Name()));
    }
}

// Where a hole of this size gets to without a bomb.
std::vector<Vec2> WalkFrom(Vec2 start, float radius, const TableFloor& ground,
                           const std::vector<Vec2>& bombs) {
    constexpr float Cell = 0.4f, Step = 0.2f;
    constexpr int LongestSlide = 12;  // steps along an edge
    auto cellOf = [](Vec2 place) {
        return std::pair(std::lround(place.x / Cell), std::lround(place.y / Cell));
    };
    auto isSafe = [&](Vec2 place) {
        return std::ranges::none_of(
            bombs, [&](Vec2 bomb) { return glm::distance(bomb, place) < radius + BombRoom; });
    };
    std::vector<Vec2> places = {ground.KeepInside(start, radius)};
    std::set seen = {cellOf(places[0])};
    for (size_t i = 0; i < places.size(); ++i) {
        for (int turn = 0; turn < 360; turn += 45) {
            const float angle = glm::radians(static_cast<float>(turn));
            const Vec2 way = Step * Vec2(std::cos(angle), std::sin(angle));
            Vec2 place = places[i];
            for (int step = 0; step < LongestSlide && cellOf(place) == cellOf(places[i]); ++step)
                place = ground.KeepInside(place + way, radius);
            if (!seen.contains(cellOf(place)) && isSafe(place)) {
                seen.insert(cellOf(place));
                places.push_back(place);
            }
        }
    }
    return places;
}

}  // namespace

LevelMaker::LevelMaker(const Kinds& kinds, std::map<std::string, LevelTableDto> tables,
                       std::vector<HoleSize> sizes)
    : kinds_(kinds), tables_(std::move(tables)), sizes_(std::move(sizes)) {}

LevelData LevelMaker::Make(const std::string& id, const Json& description, Bake::Mistakes* faults) const {
    auto table = tables_.find(description.at("table").get<std::string>());
    if (table == tables_.end())
        throw std::runtime_error(
            fmt::format("its table {} is missing or wrong", description["table"].dump()));
    const Vec2 start = Bake::PairFrom(description.at("start"));
    TableTest test(table->second);

    std::vector<CollectableType> tasks;
    std::vector<Placed> things;
    LevelData data{.id = id};
    Bake::Mistakes mistakes;
    mistakes.Catch("fields", [&] { CheckFields(description); });
    mistakes.Catch("difficulty",
                   [&] { data.difficulty = Named<LevelDifficulty>(description, "difficulty"); });
    mistakes.Catch("skin", [&] { data.defaultSkin = Named<LevelTableSkin>(description, "skin"); });
    for (const Json& name : description.at("tasks"))
        mistakes.Catch("tasks", [&] { tasks.push_back(kinds_.Get(name.get<std::string>()).type); });
    if (description["tasks"].empty()) mistakes.Add("it has no tasks");
    mistakes.Catch("things",
                   [&] { things = Compose(description.at("things"), kinds_, test.Floor(), start, id); });
    mistakes.Throw();

    try {
        std::vector<Placed> laid = things;
        CheckStart(laid, start, mistakes);
        test.LayDown(laid, mistakes);
        things = std::move(laid);
        CheckCanBeWon(things, tasks, test.Floor(), start);
    } catch (const std::runtime_error& fault) {
        if (!faults) throw;
        faults->Add(fault.what());
    }

    Level level;
    level.table = {table->first, {}, {}, Vec3(1)};
    level.spawnPointPosition = Vec3(start.x, 0, start.y);
    for (const Placed& thing : things)
        level.collectables.push_back({thing.kind->type, thing.position, thing.rotation, Vec3(1)});
    data.levelJson = LevelUtil::PackLevel(level);
    data.taskJson = LevelUtil::PackTasks(tasks);
    return data;
}

void LevelMaker::CheckCanBeWon(const std::vector<Placed>& things, const std::vector<CollectableType>& tasks,
                               const Floor& floor, Vec2 start) const {
    Bake::Mistakes mistakes;
    const TableFloor ground(floor.Parts());
    auto placesOf = [&](CollectableType type) {
        std::vector<Vec2> places;
        for (const Placed& thing : things) {
            if (thing.kind->type == type) places.emplace_back(thing.position.x, thing.position.z);
        }
        return places;
    };
    const std::vector<Vec2> bombs = placesOf(CollectableType::Bomb);
    std::map<int, std::vector<Vec2>> ways;  // by the hole's size
    auto isInReach = [&](Vec2 place, int size) {
        const float radius = sizes_[size - 1].radius;
        if (!ways.contains(size)) ways[size] = WalkFrom(start, radius, ground, bombs);
        return std::ranges::any_of(ways[size], [&](Vec2 way) { return glm::distance(way, place) < radius; });
    };

    const auto [uneaten, lastSize] = EatAll(things, sizes_);
    for (CollectableType task : tasks) {
        const Kind& kind = kinds_.Get(task);
        const std::vector<Vec2> places = placesOf(task);
        if (places.empty()) {
            mistakes.Add(fmt::format("{} is a task, but there is none", kind.Name()));
        } else if (uneaten.contains(task)) {
            mistakes.Add(
                fmt::format("{} is a task, but the hole never grows large enough for it: the rest of the "
                            "table brings it to size {}",
                            kind.Name(), lastSize));
        } else {
            const int firstSize = std::max(kind.size, 1);
            for (Vec2 place : places) {
                int size = firstSize;
                while (size <= lastSize && isInReach(place, size)) ++size;
                if (size > lastSize) continue;
                mistakes.Add(fmt::format(
                    "{} is a task, but the hole can't get to the one at [{:.1f}, {:.1f}]{}: the floor is too "
                    "narrow or a bomb too near",
                    kind.Name(), place.x, place.y,
                    size == firstSize ? "" : fmt::format(" any more when it has grown to size {}", size)));
            }
        }
    }
    mistakes.Throw();
}

}  // namespace Levels
