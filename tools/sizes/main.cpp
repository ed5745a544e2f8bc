// Writes the table of things: for each kind its length on the table, the hole's size level from which it
// fits, and its worth. What fits depends on shape, so every kind is dropped into holes of many sizes; a thing
// that would only just fit at some level, or only just not, is made a little smaller or larger, and players
// learn to trust their eyes.
#include <fmt/ranges.h>
#include <cstdio>
#include <set>

#include "bake/Output.h"
#include "engine/assets/ContentFolder.h"
#include "engine/assets/ModelLibrary.h"
#include "engine/base/ForEach.h"
#include "engine/json/Json.h"
#include "engine/physics/GroundOpening.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/hole/CharacterConfig.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/table/LayerConstants.h"

using namespace Engine;
using namespace Features::Level;

namespace {

constexpr float Step = 0.02f;
// How much wider than necessary the opening is at the level from which a thing fits.
constexpr float Ease = 1.14f;
// How far a kind's length may be moved for that.
constexpr float MostChange = 1.2f;

// Recipes say how long things are beside one another, and most are much alike; on the table they lie farther
// apart, or nearly all would fit at once. A cherry stays 0.7 long, an apple of 1.1 grows to 1.5, a car of 2.6
// to 4.
float LengthOnTable(const Model& model) {
    float larger = std::log(model.size / 0.7f);
    return 0.7f * std::exp(larger * (1.8f - 0.35f * larger));
}

// Whether a hole that comes by at its usual speed and stops under the thing swallows it.
bool Swallows(const Model& model, float length, float radius, float degrees) {
    PhysicsWorld world(LayerConstants::MakeLayers());
    PhysicsBody table(world, {.kind = BodyKind::Static,
                              .position = {0, -0.5f, 0},
                              .layer = LayerConstants::TableLayer,
                              .surface = {.friction = 0.8f}});
    table.AddCollider({.shape = PhysicsShape::Box({60, 1, 60})});
    PhysicsBody thing(world, {.rotation = FromEuler({0, degrees, 0}),
                              .scale = Vec3(length),
                              .mass = length * length,
                              .startAsleep = true});
    thing.AddCollider({.shape = PhysicsShape::Hull(model.hull)});

    Vec3 place(-radius - length, 0, 0);
    GroundOpening hole(world, {.position = place,
                               .radius = radius,
                               .sinkingLayer = LayerConstants::NoCollabPhysLayer,
                               .rigLayer = LayerConstants::HoleRigLayer,
                               .largestThing = length});
    bool isSwallowed = false;
    Subscriptions subscriptions;
    subscriptions += hole.Mouth().OnEnter.Subscribe([&](PhysicsCollider& collider) {
        collider.Body().SetLayer(LayerConstants::NoCollabPhysLayer);
        collider.Body().WakeUp();
    });
    subscriptions += hole.Mouth().OnExit.Subscribe(
        [](PhysicsCollider& collider) { collider.Body().SetLayer(LayerConstants::DefaultLayer); });
    subscriptions += hole.Collector().OnEnter.Subscribe([&](PhysicsCollider&) { isSwallowed = true; });

    const float stride = (4 + 1.2f * radius) * Step;
    float rest = 0.7f;
    for (float left = 3; left > 0 && rest > 0 && !isSwallowed; left -= Step) {
        Vec3 way = thing.CenterOfMass() * Vec3(1, 0, 1) - place;
        float distance = glm::length(way);
        if (distance < stride) rest -= Step;
        place += distance > stride ? way * (stride / distance) : way;
        hole.MoveTo(place);
        world.Simulate(Step);
        world.TellTriggers();
    }
    return isSwallowed;
}

// The smallest opening, as a share of the thing's length, that takes it from every side.
float OpeningNeeded(const Model& model, float length) {
    float tooSmall = 0.15f, enough = 1.3f;
    while (enough - tooSmall > 0.03f) {
        float radius = (tooSmall + enough) / 2;
        bool all = true;
        for (float degrees : {0.0f, 50.0f, 90.0f, 155.0f})
            all = all && Swallows(model, length, radius * length, degrees);
        (all ? enough : tooSmall) = radius;
    }
    return 2 * enough;
}

CollectablesData Measure(const Model& model, const std::vector<CharacterData>& holes) {
    float length = LengthOnTable(model);
    float share = OpeningNeeded(model, length);
    // The hole whose opening comes closest to what the thing needs.
    size_t level = 0;
    auto misfit = [&](size_t i) { return std::abs(std::log(2 * holes[i].scale / (share * length * Ease))); };
    for (size_t i = 1; i < holes.size(); ++i) {
        if (misfit(i) < misfit(level)) level = i;
    }
    float wanted = 2 * holes[level].scale / (share * Ease);
    // Small things all fit at first; they stay as small as they are.
    if (level > 0 || wanted < length) length = std::clamp(wanted, length / MostChange, length * MostChange);
    length = std::round(length * 100) / 100;

    // Nothing else makes the hole grow.
    const CollectableType type = *EnumFromName<CollectableType>(model.name);
    bool isOrdinary = GroupOf(type) == ItemGroup::Collectable;
    int cost = isOrdinary ? std::max(1, static_cast<int>(std::lround(1.6f * length * length))) : 0;
    std::printf("%-36s needs %.2f of its length, %.2f long, fits at size %zu, worth %d\n", model.name.c_str(),
                share, length, level + 1, cost);
    return {type, model.name, model.name, cost, static_cast<int32_t>(level) + 1, length};
}

void Run(std::span<char*> words) {
    if (words.empty())
        throw std::runtime_error("usage: quarrow_sizes FOLDER [THING ...]; the tables lie in the folder");
    const std::string folder = words[0], file = "CollectablesConfig.json";
    const std::set<std::string_view> named(words.begin() + 1, words.end());
    const ContentFolder content = ContentFolder(std::string(QUARROW_BAKED_FOLDER));
    const auto models = ModelLibrary::In(content);
    for (std::string_view name : named) {
        if (!models.Find(name))
            throw std::runtime_error(
                fmt::format("no thing is called '{}'; build after you have added one", name));
    }
    Infrastructure::ConfigProvider configs(content);
    LayerConstants::Initialize(LayerConstants::MakeLayers());
    const std::vector<CharacterData>& holes = configs.Get<CharacterConfig>().Rows();
    const auto table = FromJson<CollectablesDataConfig>(ContentFolder(folder).ReadText(file));

    std::vector<CollectableType> kinds;
    for (CollectableType type : EnumValues<CollectableType>()) {
        if (models.Find(EnumName(type))) kinds.push_back(type);
    }
    std::vector<std::string> lines(kinds.size());
    Engine::ForEach(kinds.size(), [&](size_t i) {
        const CollectableType type = kinds[i];
        const auto row = std::ranges::find(table.config, type, &CollectablesData::type);
        // How large bombs and coins are is a designer's choice, which holds until it is asked for anew.
        const bool isWanted =
            named.empty() ? GroupOf(type) == ItemGroup::Collectable : named.contains(EnumName(type));
        const bool isMeasured = isWanted || row == table.config.end();
        lines[i] = "  " + ToJson(isMeasured ? Measure(*models.Find(EnumName(type)), holes) : *row);
    });

    std::vector<std::string> bombs;
    for (const BombReduceData& row : table.bombReduceData) bombs.push_back("  " + ToJson(row));
    const std::string text = fmt::format("{{\"config\":[\n{}\n],\n\"bombReduceData\":[\n{}\n]}}\n",
                                         fmt::join(lines, ",\n"), fmt::join(bombs, ",\n"));
    Bake::WriteFile(folder + "/" + file, std::vector<uint8_t>(text.begin(), text.end()));
}

}  // namespace

int main(int count, char** arguments) {
    return Bake::RunTool("quarrow_sizes", count, arguments, Run);
}
