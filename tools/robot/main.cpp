// quarrow_robot: plays levels without a window, far faster than a person, as clumsily as most people do, and
// notes how the games went. The level tool sets the levels' clocks by that.
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "levels/Clocks.h"
#include "robot/Play.h"

namespace {

namespace fs = std::filesystem;
using Levels::PlayedLevel;

constexpr const char* Usage = R"(usage: quarrow_robot GAMES [LEVEL ...]

  GAMES      the file of its games (content/levels/played/games.json)
  LEVEL ...  plays only these; else every level that stands not there yet
)";

constexpr uint64_t Games = 60;

PlayedLevel PlayLevel(const std::string& id) {
    Robot::Outcome master = Robot::Play(id, 1);
    if (!master.isWon) {
        fmt::print("{} can't be won, left are:\n", id);
        for (size_t i = 0; i < std::min<size_t>(master.left.size(), 5); ++i)
            fmt::print("    {}\n", master.left[i]);
    }
    PlayedLevel played;
    for (uint64_t seed = 1; seed <= Games; ++seed) {
        Robot::Outcome outcome = Robot::Play(id, seed, Robot::Manner::Clumsy());
        if (outcome.isBombed) {
            ++played.bombed;
        } else {
            played.seconds.push_back(static_cast<int>(std::lround(outcome.seconds)));
        }
    }
    std::ranges::sort(played.seconds);
    int median = played.seconds.empty() ? 0 : played.seconds[played.seconds.size() / 2];
    fmt::print("{:24} master {:3.0f} s, clumsy {:3} s, bombed {:2} of {}\n", id, master.seconds, median,
               played.bombed, Games);
    return played;
}

// A process holds one game only, so each level gets one of its own.
std::map<std::string, PlayedLevel> PlayAll(const std::vector<std::string>& levels) {
    std::map<pid_t, std::pair<std::string, FILE*>> running;
    std::map<std::string, PlayedLevel> all;
    auto takeOne = [&] {
        int status = 0;
        auto child = running.extract(wait(&status));
        auto& [id, answer] = child.mapped();
        std::string text(static_cast<size_t>(std::ftell(answer)), '\0');
        std::rewind(answer);
        text.resize(std::fread(text.data(), 1, text.size(), answer));
        std::fclose(answer);
        if (status != 0) throw std::runtime_error(id + " was not played to the end");
        all[id] = Engine::FromJson<PlayedLevel>(text);
    };
    for (const std::string& id : levels) {
        if (running.size() >= std::thread::hardware_concurrency()) takeOne();
        FILE* answer = std::tmpfile();
        std::fflush(stdout);
        pid_t child = fork();
        if (child == 0) {
            std::string text = Engine::ToJson(PlayLevel(id));
            std::fwrite(text.data(), 1, text.size(), answer);
            std::fflush(answer);
            std::fflush(stdout);
            _exit(0);
        }
        running[child] = {id, answer};
    }
    while (!running.empty()) takeOne();
    return all;
}

void Run(std::span<char*> arguments) {
    if (arguments.empty()) throw std::runtime_error(Usage);
    const fs::path file = arguments[0];
    auto games = Engine::FromJson<std::map<std::string, PlayedLevel>>(
        Engine::ContentFolder(file.parent_path()).ReadText(file.filename().string()));

    std::vector<std::string> levels(arguments.begin() + 1, arguments.end());
    if (levels.empty()) {
        for (std::string name : Engine::ContentFolder::BesideProgram().List("levels")) {
            if (name.ends_with(".json") && !games.contains(name.substr(0, name.size() - 5)))
                levels.push_back(name.substr(0, name.size() - 5));
        }
    }
    for (auto& [id, played] : PlayAll(levels)) games[id] = std::move(played);
    std::string lines;
    for (const auto& [id, played] : games)
        lines += fmt::format("{}  \"{}\": {}", lines.empty() ? "" : ",\n", id, Engine::ToJson(played));
    std::ofstream(file) << "{\n" << lines << "\n}\n";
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
