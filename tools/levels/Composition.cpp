#include "levels/Composition.h"

#include <set>

#include "engine/base/Random.h"
#include "levels/Patterns.h"

namespace Levels {

using Bake::Json;
using namespace Engine;

namespace {

constexpr float Gap = 0.12f;         // between neighbours, unless the group says otherwise
constexpr float StartRadius = 1.3f;  // round the hole that nothing lies in
constexpr float SnugRadius = 0.84f;  // the same for pictures that close round it

// How a group lies in the one around it.
struct Frame {
    Vec2 middle{0};
    float turn = 0;  // degrees, clockwise seen from above

    Vec2 Place(Vec2 local) const {
        float angle = glm::radians(turn), sine = std::sin(angle), cosine = std::cos(angle);
        return middle + Vec2(local.x * cosine + local.y * sine, local.y * cosine - local.x * sine);
    }
};

class Composer {
public:
    Composer(const Kinds& kinds, const Floor& floor, Vec2 start, std::string_view seed)
        : kinds_(kinds), floor_(floor), start_(start), random_(std::hash<std::string_view>()(seed)) {}

    void Add(const Json& groups, const Frame& around) {
        Bake::Mistakes mistakes;
        for (size_t i = 0; i < groups.size(); ++i)
            mistakes.Catch(fmt::format("group {} ({})", i + 1, groups[i].dump().substr(0, 60)),
                           [&] { AddGroup(groups[i], around); });
        mistakes.Throw();
    }
    std::vector<Placed> things;

private:
    void AddGroup(const Json& group, const Frame& around) {
        CheckFields(group);
        if (group.contains("strew")) return Strew(group);
        std::vector<Json> places;
        if (!group.contains("at")) {
            places.push_back({0, 0});
        } else if (group["at"].at(0).is_array()) {
            places = group["at"].get<std::vector<Json>>();
        } else {
            places.push_back(group["at"]);
        }
        for (const Json& at : places) {
            Vec2 place = Bake::PairFrom(at);
            // A third number turns this one further.
            float turn = group.value("turn", 0.0f) + (at.size() > 2 ? at[2].get<float>() : 0);
            AddAt(group, {around.Place(place), around.turn + turn});
            if (group.value("mirror", false))
                AddAt(group, {around.Place({-place.x, place.y}), around.turn - turn});
        }
    }

    void AddAt(const Json& group, const Frame& frame) {
        if (group.contains("clear")) return clear_.push_back({frame.middle, group["clear"].get<float>() / 2});
        if (group.contains("all")) return AddMotifs(group, frame);
        std::vector<const Kind*> kinds = KindsOf(group);
        float gap = group.value("gap", Gap);
        if (group.contains("shelf")) return AddShelf(group, kinds, gap, frame);

        std::vector<Slot> slots = LayOut(group, RoomFor(kinds, gap));
        if (slots.empty()) throw std::runtime_error("the pattern is too small for these things");
        const bool isByRow = group.value("by", slots.back().row > 0 ? "row" : "thing") == std::string("row");
        const bool isDropped = group.contains("heap") || group.contains("pyramid");
        // To everything that lies there already, or only to the hole and to what is kept clear.
        const Json yields = group.value("yields", Json(false));
        const bool isSnug = yields == "start";
        if (!isSnug && !yields.is_boolean()) throw std::runtime_error("'yields' is true or \"start\"");
        const size_t earlier = isSnug ? 0 : things.size();
        for (size_t i = 0; i < slots.size(); ++i) {
            const Slot& slot = slots[i];
            const Kind& kind = slot.letter
                                   ? KindOf(group, slot.letter)
                                   : *kinds[(isByRow ? static_cast<size_t>(slot.row) : i) % kinds.size()];
            Vec2 place = frame.Place(slot.place);
            if (yields != false &&
                !IsFree(place, kind.diameter / 2 + gap / 2, earlier, isSnug ? SnugRadius : StartRadius))
                continue;
            float turn = frame.turn + TurnOfEach(group) + (group.value("facing", false) ? slot.turn : 0);
            for (int storey = 0; storey < group.value("storeys", 1); ++storey)
                Put(kind, place, turn, slot.height + static_cast<float>(storey) * kind.extent.y, isDropped);
        }
    }

    // The motif once, or in every slot of a pattern.
    void AddMotifs(const Json& group, const Frame& frame) {
        const float room = group.value("room", 0.0f);
        for (const Slot& slot : LayOut(group, {Vec2(room), room})) {
            float turn = frame.turn + TurnOfEach(group) + (group.value("facing", false) ? slot.turn : 0);
            Add(group["all"], {frame.Place(slot.place), turn});
        }
    }

    static Room RoomFor(const std::vector<const Kind*>& kinds, float gap) {
        Room room;
        for (const Kind* kind : kinds) {
            room.cell = glm::max(room.cell, Vec2(kind->extent.x, kind->extent.z) + gap);
            room.diameter = std::max(room.diameter, kind->diameter + gap);
            room.thickness = std::max(room.thickness, kind->extent.y);
        }
        return room;
    }

    float TurnOfEach(const Json& group) {
        float loose = group.value("loose", 0.0f);
        return group.value("each", 0.0f) + (loose > 0 ? random_.Range(-loose, loose) : 0);
    }

    // Side by side, each as wide as it is.
    void AddShelf(const Json& group, const std::vector<const Kind*>& kinds, float gap, const Frame& frame) {
        int count = group["shelf"].get<int>();
        float length = -gap;
        for (int i = 0; i < count; ++i)
            length += kinds[static_cast<size_t>(i) % kinds.size()]->extent.x + gap;
        float x = -length / 2;
        for (int i = 0; i < count; ++i) {
            const Kind& kind = *kinds[static_cast<size_t>(i) % kinds.size()];
            Put(kind, frame.Place({x + kind.extent.x / 2, 0}), frame.turn + TurnOfEach(group), 0, false);
            x += kind.extent.x + gap;
        }
    }

    void Put(const Kind& kind, Vec2 place, float turn, float height, bool isDropped) {
        things.push_back({&kind, {place.x, height, place.y}, {0, turn, 0}, isDropped || height > 0});
    }

    const Kind& KindOf(const Json& group, char letter) const {
        const Json& key = group.at("key");
        auto found = key.find(std::string(1, letter));
        if (found == key.end())
            throw std::runtime_error(fmt::format("unknown letter '{}': the key has none", letter));
        return kinds_.Get(found->get<std::string>());
    }

    std::vector<const Kind*> KindsOf(const Json& group) const {
        std::vector<const Kind*> kinds;
        if (group.contains("key")) {
            for (const auto& [letter, name] : group["key"].items())
                kinds.push_back(&kinds_.Get(name.get<std::string>()));
        } else if (const Json& of = group.at("of"); of.is_array()) {
            for (const Json& name : of) kinds.push_back(&kinds_.Get(name.get<std::string>()));
        } else {
            kinds.push_back(&kinds_.Get(of.get<std::string>()));
        }
        return kinds;
    }

    // By chance, where there is room for the whole pattern. Several kinds take turns.
    void Strew(const Json& group) {
        const std::vector<std::vector<Placed>> patterns = StrewnPatterns(group);
        const float gap = group.value("gap", Gap);
        Rect around = floor_.Around();
        Vec2 middle = around.Center();
        float within = 1000;
        if (group.contains("at")) {
            middle = Bake::PairFrom(group["at"]);
            within = group.at("radius").get<float>();
            around = {middle - within, Vec2(2 * within)};
        }
        int count = group["strew"].get<int>();
        for (int i = 0; i < count; ++i) {
            const std::vector<Placed>& pattern = patterns[static_cast<size_t>(i) % patterns.size()];
            const float askew = pattern.size() > 1 ? 15 : 40;
            int tries = 0;
            for (; tries < 3000; ++tries) {
                Frame frame{{random_.Range(around.min.x, around.Max().x),
                             random_.Range(around.min.y, around.Max().y)},
                            random_.Range(-askew, askew)};
                if (glm::distance(frame.middle, middle) <= within && TryPut(pattern, frame, gap)) break;
            }
            if (tries < 3000) continue;
            if (group.value("yields", false)) return;
            throw std::runtime_error(fmt::format("there is room for only {} of {} strewn things", i, count));
        }
    }

    // One for each kind, as it would lie round the table's middle.
    std::vector<std::vector<Placed>> StrewnPatterns(Json group) {
        if (group.contains("at")) group.erase("radius");
        for (const char* field : {"strew", "at", "yields"}) group.erase(field);
        std::vector<Json> kinds{group.value("of", Json())};
        if (kinds[0].is_array()) kinds = kinds[0].get<std::vector<Json>>();
        std::vector<std::vector<Placed>> patterns;
        const size_t earlier = things.size();
        for (const Json& kind : kinds) {
            if (!kind.is_null()) group["of"] = kind;
            AddAt(group, {});
            patterns.emplace_back(things.begin() + static_cast<ptrdiff_t>(earlier), things.end());
            things.resize(earlier);
        }
        return patterns;
    }

    bool TryPut(const std::vector<Placed>& pattern, const Frame& frame, float gap) {
        const size_t earlier = things.size();
        for (Placed thing : pattern) {
            Vec2 place = frame.Place({thing.position.x, thing.position.z});
            if (!IsFree(place, thing.kind->diameter / 2 + gap, earlier)) {
                things.resize(earlier);
                return false;
            }
            thing.position = {place.x, thing.position.y, place.y};
            thing.rotation.y += frame.turn;
            things.push_back(thing);
        }
        return true;
    }

    // As far as the first so many things go.
    bool IsFree(Vec2 place, float radius, size_t count, float startRadius = StartRadius) const {
        if (!floor_.Holds(place, radius) || glm::distance(place, start_) < radius + startRadius) return false;
        for (const auto& [middle, clear] : clear_) {
            if (glm::distance(place, middle) < radius + clear) return false;
        }
        return std::ranges::none_of(std::span(things).first(count), [&](const Placed& other) {
            return glm::distance(place, Vec2(other.position.x, other.position.z)) <
                   radius + other.kind->diameter / 2;
        });
    }

    static void CheckFields(const Json& group) {
        static const std::set<std::string_view> known = {
            "of",      "at",  "turn", "each", "facing", "gap",   "loose",  "by",    "mirror",
            "storeys", "key", "all",  "room", "shelf",  "strew", "yields", "clear", "about"};
        for (const auto& [field, value] : group.items()) {
            if (!known.contains(field) && !IsPatternField(field)) Bake::UnknownField(field);
        }
    }

    const Kinds& kinds_;
    const Floor& floor_;
    Vec2 start_;
    std::vector<std::pair<Vec2, float>> clear_;  // middles and radii of what later groups keep out of
    Random random_;
};

}  // namespace

Rect Floor::Around() const {
    Vec2 min = parts_[0].min, max = parts_[0].Max();
    for (const Rect& part : parts_) {
        min = glm::min(min, part.min);
        max = glm::max(max, part.Max());
    }
    return {min, max - min};
}

bool Floor::Holds(Vec2 point) const {
    return std::ranges::any_of(parts_, [&](const Rect& part) { return part.Contains(point); });
}

bool Floor::Holds(Vec2 middle, float radius) const {
    for (int i = 0; i < 12; ++i) {
        float angle = 2 * Pi * static_cast<float>(i) / 12;
        if (!Holds(middle + radius * Vec2(std::cos(angle), std::sin(angle)))) return false;
    }
    return true;
}

std::vector<Placed> Compose(const Json& groups, const Kinds& kinds, const Floor& floor, Vec2 start,
                            std::string_view seed) {
    Composer composer(kinds, floor, start, seed);
    composer.Add(groups, {});
    return std::move(composer.things);
}

}  // namespace Levels
