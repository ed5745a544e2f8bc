// quarrow_robot: plays without a window, far faster than a person. It notes how long the levels took, and the
// level tool sets their clocks by that; or it plays whole games in a hurry, to find what breaks.
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "robot/Play.h"
#include "tests/BriskPlayer.h"

namespace {

namespace fs = std::filesystem;

constexpr const char* Usage = R"(usage: quarrow_robot PLAYED [LEVEL ...]
       quarrow_robot brisk GAMES [LEVELS [SEED]]

  PLAYED     the file of its times (content/levels/played/robot.json)
  LEVEL ...  plays only these; else every level that it has not won yet

  brisk      plays so many new games of so many levels (20) as a player in a hurry does, and tells what got
             stuck, crashed or was paid twice; each game with a seed of its own, from SEED (1) on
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

// Each game in a process of its own, so that a crash ends only that one. False with a finding.
bool PlayBriskly(uint64_t seed, int levels) {
    constexpr int MostSeconds = 600;
    const std::string log =
        (fs::temp_directory_path() / fmt::format("quarrow-brisk-{}-{}.log", getpid(), seed)).string();
    std::fflush(stdout);
    pid_t game = fork();
    if (game == 0) {
        alarm(MostSeconds);
        if (!std::freopen(log.c_str(), "w", stdout) || dup2(fileno(stdout), fileno(stderr)) < 0) _exit(3);
        std::setvbuf(stdout, nullptr, _IOLBF, 0);
        int status = 1;
        try {
            BriskPlayer player(seed);
            player.onStep = [](const std::string& step) { fmt::print("{}\n", step); };
            player.Play(levels);
            status = 0;
        } catch (const std::exception& error) {
            fmt::print("FOUND: {}\n", error.what());
        }
        std::fflush(stdout);
        _exit(status);
    }
    int status = 0;
    waitpid(game, &status, 0);
    if (status == 0) {
        fs::remove(log);
        return true;
    }
    std::string how = !WIFSIGNALED(status)           ? "found something"
                      : WTERMSIG(status) == SIGALRM ? "takes too long"
                                                    : fmt::format("crashed with signal {}", WTERMSIG(status));
    fmt::print("seed {} {}; its steps are in {}\n", seed, how, log);
    return false;
}

int Number(const char* word) {
    char* end = nullptr;
    long number = std::strtol(word, &end, 10);
    if (*end || number < 1) throw std::runtime_error(fmt::format("'{}' is no number from 1 on", word));
    return static_cast<int>(number);
}

void RunBrisk(std::span<char*> arguments) {
    if (arguments.empty() || arguments.size() > 3) throw std::runtime_error(Usage);
    int games = Number(arguments[0]), levels = arguments.size() > 1 ? Number(arguments[1]) : 20;
    int first = arguments.size() > 2 ? Number(arguments[2]) : 1, findings = 0;
    for (int seed = first; seed < first + games; ++seed)
        findings += !PlayBriskly(static_cast<uint64_t>(seed), levels);
    fmt::print("{} games of {} levels, {} with a finding\n", games, levels, findings);
    if (findings > 0) throw std::runtime_error("not every game went well");
}

void Run(std::span<char*> arguments) {
    if (arguments.empty()) throw std::runtime_error(Usage);
    if (std::string_view(arguments[0]) == "brisk") return RunBrisk(arguments.subspan(1));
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
