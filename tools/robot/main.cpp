// quarrow_robot: plays levels without a window, far faster than a person, and notes how long it took. The
// level tool sets the levels' clocks by that.
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "robot/Play.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* Usage = R"(usage: quarrow_robot PLAYED [LEVEL ...]

  PLAYED     the file of its times (content/levels/played/robot.json)
  LEVEL ...  plays only these; else every level that it has not won yet
)";

constexpr int Tries = 3;

std::vector<float> PlayTries(const std::string& id) {
    std::vector<float> times;
    for (uint64_t seed = 1; seed <= Tries; ++seed) {
        Robot::Outcome outcome = Robot::Play(id, seed);
        fmt::print("{:24} {} {:6.1f} s, hole size {}\n", id, outcome.isWon ? "won " : "LOST", outcome.seconds,
                   outcome.holeSize);
        for (size_t i = 0; i < outcome.left.size() && i < 5 && !outcome.isWon; ++i)
            fmt::print("    left: {}\n", outcome.left[i]);
        if (outcome.isWon) times.push_back(outcome.seconds);
    }
    return times;
}

void Run(std::span<char*> arguments) {
    if (arguments.empty()) throw std::runtime_error(Usage);
    const fs::path file = arguments[0];
    auto played = Engine::FromJson<std::map<std::string, float>>(
        Engine::ContentFolder(file.parent_path()).ReadText(file.filename().string()));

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
