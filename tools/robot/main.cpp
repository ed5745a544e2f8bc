// quarrow_robot: plays levels without a window, far faster than a person, and notes how long it took. The
// level tool sets the levels' clocks by that.
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>

#include "app/Application.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/gameplay/events/LevelEvents.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "robot/Player.h"

namespace {

namespace fs = std::filesystem;
using Features::LevelConfiguration::LevelData;
using Features::LevelConfiguration::LevelDataConfig;
using Features::LevelSequence::LevelRulesDataConfig;

constexpr const char* Usage = R"(usage: quarrow_robot PLAYED [LEVEL ...]

  PLAYED     the file of its times (content/levels/played/robot.json)
  LEVEL ...  plays only these; else every level that it has not won yet
)";

constexpr int Tries = 3;
constexpr float Limit = 600;  // seconds of a level
constexpr float Frame = 1 / 60.0f;

struct Outcome {
    bool isWon = false;
    float seconds = 0;
    int holeSize = 0;
    std::string left;  // tasks
};

// The level alone in the order, with time to spare.
void WriteConfiguration(const fs::path& folder, const std::string& id) {
    auto data = Engine::FromJson<LevelData>(
        Engine::ContentFolder::BesideProgram().ReadText("levels/" + id + ".json"));
    data.time = Limit + 60;
    fs::create_directories(folder);
    std::ofstream(folder / "LevelConfig.json") << Engine::ToJson(LevelDataConfig{{data}});
    LevelRulesDataConfig order{.rules = {{1, id}}, .fallbackLevel = {{1, id}}};
    std::ofstream(folder / "LevelSequenceConfig.json") << Engine::ToJson(order);
}

Engine::Scope* LevelServices() {
    const auto& running = Infrastructure::SceneScope::Running();
    if (running.empty()) return nullptr;
    Engine::Scope& services = running.back()->Services();
    auto& scenes = services.Resolve<Infrastructure::SceneLoadController>();
    return scenes.IsGameSceneActive() ? &services : nullptr;
}

Outcome Play(const std::string& id, uint64_t seed, const fs::path& folder) {
    WriteConfiguration(folder / "config", id);
    App::Application game(
        {.dataFolder = folder / "data", .configFolder = folder / "config", .seed = seed, .headless = true});
    for (int i = 0; i < 600 && !LevelServices(); ++i) game.RunFrame(Frame);
    // The load screen goes up.
    for (int i = 0; i < 60; ++i) game.RunFrame(Frame);
    Engine::Scope* services = LevelServices();
    if (!services) throw std::runtime_error("the level does not start");

    Outcome outcome;
    bool isOver = false;
    Engine::Subscriptions subscriptions;
    subscriptions += services->Resolve<Features::Events::AllTaskCompleteEvent>().Subscribe(
        [&] { isOver = outcome.isWon = true; });
    subscriptions += services->Resolve<Features::Events::DeathEvent>().Subscribe([&] { isOver = true; });
    auto& tasks = services->Resolve<Features::Level::LevelTaskManager>();
    Robot::Player player(*services, seed);
    while (!isOver && outcome.seconds < Limit) {
        if (std::getenv("TRACE") && outcome.seconds > 100 && outcome.seconds < 112 &&
            int(outcome.seconds * 60 + .5) % 12 == 0) {
            auto p = services->Resolve<Features::Level::CharacterManager>().GetPosition();
            auto* t = player.Target();
            fmt::print("{:.1f} hole {:.2f} {:.2f} size {} target {}\n", outcome.seconds, p.x, p.z,
                       player.HoleSize(),
                       t ? fmt::format("{} {:.2f} {:.2f} {:.2f}", Engine::EnumName(t->Type()), t->Center().x,
                                       t->Center().y, t->Center().z)
                         : "-");
        }
        player.Tick(Frame);
        game.RunFrame(Frame);
        outcome.seconds += Frame;
    }
    outcome.holeSize = player.HoleSize();
    for (auto kind : tasks.GetCurrentTasks())
        outcome.left += fmt::format(" {} {}", tasks.GetCurrentState(kind), Engine::EnumName(kind));
    if (!outcome.isWon && std::getenv("WHERE"))
        for (auto* i : services->Resolve<Features::LevelConfiguration::LevelCreateManager>().GetItems())
            if (i->IsActive() && !i->IsCollected() && tasks.IsTaskItem(i->Type()))
                outcome.left +=
                    fmt::format(" ({:.1f} {:.1f} {:.1f})", i->Center().x, i->Center().y, i->Center().z);
    return outcome;
}

// In a process of its own: a run leaves nothing behind for the next one.
std::vector<float> PlayTries(const std::string& id) {
    std::vector<float> times;
    for (uint64_t seed = 1; seed <= Tries; ++seed) {
        std::string folder = (fs::temp_directory_path() / "quarrow-robot-XXXXXX").string();
        if (!mkdtemp(folder.data())) throw std::runtime_error("no folder for the robot's game");
        Outcome outcome = Play(id, seed, folder);
        fs::remove_all(folder);
        fmt::print("{:24} {} {:6.1f} s, hole size {}{}\n", id, outcome.isWon ? "won " : "LOST",
                   outcome.seconds, outcome.holeSize, outcome.isWon ? "" : ", left:" + outcome.left);
        if (outcome.isWon) times.push_back(outcome.seconds);
    }
    return times;
}

void Run(std::span<char*> arguments) {
    if (arguments.empty()) throw std::runtime_error(Usage);
    const fs::path file = arguments[0];
    std::stringstream text;
    text << std::ifstream(file).rdbuf();
    auto played = Engine::FromJson<std::map<std::string, float>>(text.str());

    std::vector<std::string> levels(arguments.begin() + 1, arguments.end());
    if (levels.empty()) {
        for (std::string name : Engine::ContentFolder::BesideProgram().List("levels")) {
            if (name.ends_with(".json") && !played.contains(name.substr(0, name.size() - 5)))
                levels.push_back(name.substr(0, name.size() - 5));
        }
    }
    for (const std::string& id : levels) {
        std::vector<float> times = PlayTries(id);
        played.erase(id);
        // The slowest of its tries, so that a bad day is no lost level.
        if (!times.empty()) played[id] = std::round(std::ranges::max(times));
        std::string lines;
        for (const auto& [name, seconds] : played)
            lines += fmt::format("{}  \"{}\": {}", lines.empty() ? "" : ",\n", name, seconds);
        std::ofstream(file) << "{\n" << lines << "\n}\n";
    }
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Run({arguments + 1, static_cast<size_t>(count - 1)});
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "quarrow_robot: {}\n", error.what());
        return 2;
    }
}
