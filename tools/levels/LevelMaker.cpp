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

// Where a hole of this size gets to without a bomb. It is pushed off the edges little by little, as in the game, and
// never leaps over a corner of the floor.
std::vector<Vec2> WalkFrom(Vec2 start, float radius, const TableFloor& ground,
                           const std::vector<Vec2>& bombs) {
    constexpr float Cell = 0.3f, Step = 0.15f, LongestPush = 0.06f;
    constexpr int LongestSlide = 12;  // steps along an edge
    auto cellOf = [](Vec2 place) {
        return std::pair(std::lround(place.x / Cell), std::lround(place.y / Cell));
    };
    auto isSafe = [&](Vec2 place) {
        return std::ranges::none_of(
            bombs, [&](Vec2 bomb) { return glm::distance(bomb, place) < radius + BombRoom; });
    };
    std::set seen = {cellOf(start)};
    std::vector<Vec2> places = {start};
    for (size_t i = 0; i < places.size(); ++i) {
        for (int turn = 0; turn < 360; turn += 45) {
            const float angle = glm::radians(static_cast<float>(turn));
            Vec2 place = places[i];
            for (int step = 0; step < LongestSlide && cellOf(place) == cellOf(places[i]); ++step) {
                const Vec2 wish = place + Step * Vec2(std::cos(angle), std::sin(angle));
                const Vec2 way = ground.KeepInside(wish, radius) - place;
                place += way * std::min(1.0f, (Step + LongestPush) / std::max(glm::length(way), 0.01f));
            }
            if (isSafe(place) && seen.insert(cellOf(place)).second) places.push_back(place);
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
    auto radiusOf = [&](int size) { return sizes_[std::max(size, 1) - 1].radius; };
    auto findOutOfReach = [&](CollectableType type, int size, const std::vector<Vec2>& ways) {
        std::vector<Vec2> places = placesOf(type);
        std::erase_if(places, [&](Vec2 place) {
            return std::ranges::any_of(ways,
                                       [&](Vec2 way) { return glm::distance(way, place) < radiusOf(size); });
        });
        return places;
    };

    const std::vector<Vec2> bombs = placesOf(CollectableType::Bomb);
    const auto [uneaten, lastSize] = EatAll(things, sizes_);
    const std::vector<Vec2> lastWays = WalkFrom(start, radiusOf(lastSize), ground, {});
    for (CollectableType task : tasks) {
        const Kind& kind = kinds_.Get(task);
        if (placesOf(task).empty()) {
            mistakes.Add(fmt::format("{} is a task, but there is none", kind.Name()));
        } else if (uneaten.contains(task)) {
            mistakes.Add(
                fmt::format("{} is a task, but the hole never grows large enough for it: the rest of the "
                            "table brings it to size {}",
                            kind.Name(), lastSize));
        } else {
            for (Vec2 place :
                 findOutOfReach(task, kind.size, WalkFrom(start, radiusOf(kind.size), ground, bombs)))
                mistakes.Add(
                    fmt::format("{} is a task, but the hole can't get to the one at [{:.1f}, {:.1f}]: the "
                                "floor is too narrow or a bomb too near",
                                kind.Name(), place.x, place.y));
            for (Vec2 place : findOutOfReach(task, lastSize, lastWays))
                mistakes.Add(
                    fmt::format("{} is a task, but the one at [{:.1f}, {:.1f}] can't be left for the "
                                "end: the hole is too large to get there then",
                                kind.Name(), place.x, place.y));
        }
    }
    mistakes.Throw();
}

}  // namespace Levels
