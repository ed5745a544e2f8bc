#include "robot/Play.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "app/Application.h"
#include "engine/json/Json.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "stand_ins/player/Player.h"

namespace Robot {

namespace {

namespace fs = std::filesystem;
using Features::LevelConfiguration::LevelCreateManager;
using Features::LevelConfiguration::LevelData;
using Features::LevelConfiguration::LevelDataConfig;
using Features::LevelSequence::LevelRulesDataConfig;

constexpr float Limit = 600;  // seconds of a level
constexpr float Frame = 1 / 60.0f;

// The level alone in the order, with time to spare.
void WriteConfiguration(const fs::path& folder, const std::string& id) {
    auto data = Engine::FromJson<LevelData>(
        Engine::ContentFolder::BesideProgram().ReadText("levels/" + id + ".json"));
    data.time = Limit + 60;
    fs::create_directories(folder);
    std::ofstream(folder / "LevelConfig.json") << Engine::ToJson(LevelDataConfig{{data}});
    LevelRulesDataConfig order{.rules = {{1, id}}, .fallbackLevel = {{1, id}}};
    std::ofstream(folder / "LevelSequenceConfig.json") << Engine::ToJson(order);
    std::ofstream(folder / "TutorialConfiguration.json") << R"({"groupData": []})";
}

Engine::Scope* LevelServices() {
    const auto& running = Infrastructure::SceneScope::Running();
    if (running.empty()) return nullptr;
    Engine::Scope& services = running.back()->Services();
    auto& scenes = services.Resolve<Infrastructure::SceneLoadController>();
    return scenes.IsGameSceneActive() ? &services : nullptr;
}

Outcome PlayIn(const fs::path& folder, const std::string& id, uint64_t seed, const Manner& manner) {
    WriteConfiguration(folder / "config", id);
    App::Application game(
        {.dataFolder = folder / "data", .configFolder = folder / "config", .seed = seed, .headless = true});
    for (int i = 0; i < 600 && !LevelServices(); ++i) game.RunFrame(Frame);
    // The load screen goes up.
    for (int i = 0; i < 60; ++i) game.RunFrame(Frame);
    Engine::Scope* services = LevelServices();
    if (!services) throw std::runtime_error("the level does not start");

    StandIns::PlayedLevel played =
        StandIns::PlayLevel(*services, seed, Limit, [&](float seconds) { game.RunFrame(seconds); }, manner);
    Outcome outcome{played.isWon, played.isDecided && !played.isWon, played.seconds, played.holeSize, {}};
    auto& tasks = services->Resolve<Features::Level::LevelTaskManager>();
    for (const auto* item : services->Resolve<LevelCreateManager>().GetItems()) {
        if (item->IsActive() && !item->IsCollected() && tasks.IsTaskItem(item->Type()))
            outcome.left.push_back(fmt::format("{} at [{:.1f}, {:.1f}]", Engine::EnumName(item->Type()),
                                               item->Center().x, item->Center().z));
    }
    return outcome;
}

}  // namespace

Outcome Play(const std::string& levelId, uint64_t seed, const Manner& manner) {
    std::string folder = (fs::temp_directory_path() / "quarrow-robot-XXXXXX").string();
    if (!mkdtemp(folder.data())) throw std::runtime_error("no folder for the robot's game");
    Outcome outcome = PlayIn(folder, levelId, seed, manner);
    fs::remove_all(folder);
    return outcome;
}

}  // namespace Robot
