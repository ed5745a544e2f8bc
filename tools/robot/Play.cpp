#include "robot/Play.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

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

// The level alone in the order.
void WriteConfiguration(const fs::path& folder, const std::string& id, float clock) {
    auto data = Engine::FromJson<LevelData>(
        Engine::ContentFolder::BesideProgram().ReadText("levels/" + id + ".json"));
    if (clock > 0) data.time = clock;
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

}  // namespace

LevelGame::Folder::Folder() : path((fs::temp_directory_path() / "quarrow-robot-XXXXXX").string()) {
    if (!mkdtemp(path.data())) throw std::runtime_error("no folder for the robot's game");
}

LevelGame::Folder::~Folder() {
    std::error_code ignored;
    fs::remove_all(path, ignored);
}

LevelGame::LevelGame(const std::string& levelId, uint64_t seed, float clock) {
    WriteConfiguration(folder_.path + "/config", levelId, clock);
    game_.emplace(App::Options{.dataFolder = folder_.path + "/data",
                               .configFolder = folder_.path + "/config",
                               .seed = seed,
                               .headless = true});
    for (int i = 0; i < 600 && !LevelServices(); ++i) game_->RunFrame(Frame);
    // The load screen goes up.
    for (int i = 0; i < 60; ++i) game_->RunFrame(Frame);
    if (!LevelServices()) throw std::runtime_error("the level does not start");
}

Engine::Scope& LevelGame::Services() {
    return *LevelServices();
}

Outcome Play(const std::string& levelId, uint64_t seed, const Manner& manner) {
    LevelGame level(levelId, seed, Limit + 60);
    StandIns::PlayedLevel played = StandIns::PlayLevel(
        level.Services(), seed, Limit, [&](float seconds) { level.Game().RunFrame(seconds); }, manner);
    Outcome outcome{played.isWon, played.isDecided && !played.isWon, played.seconds, played.holeSize, {}};
    auto& tasks = level.Services().Resolve<Features::Level::LevelTaskManager>();
    for (const auto* item : level.Services().Resolve<LevelCreateManager>().GetItems()) {
        if (item->IsActive() && !item->IsCollected() && tasks.IsTaskItem(item->Type()))
            outcome.left.push_back(fmt::format("{} at [{:.1f}, {:.1f}]", Engine::EnumName(item->Type()),
                                               item->Center().x, item->Center().z));
    }
    return outcome;
}

std::vector<Outcome> PlayAsPeople(const std::string& levelId, int people) {
    std::vector<Outcome> outcomes;
    for (int i = 0; i < people; ++i) {
        const float clumsiness = (static_cast<float>(i) + 0.5f) / static_cast<float>(people);
        outcomes.push_back(Play(levelId, static_cast<uint64_t>(i + 1), Manner::Person(clumsiness)));
    }
    return outcomes;
}

}  // namespace Robot
