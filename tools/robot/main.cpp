// quarrow_robot: plays without a window, far faster than a person. It plays levels as different people
// do and notes how the games went, and the level tool sets the clocks by that; or it plays whole games in a
// hurry, to find what breaks.
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <thread>

#include "bake/Output.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "levels/Clocks.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "robot/Careers.h"
#include "robot/OddTables.h"
#include "robot/Play.h"
#include "robot/Processes.h"
#include "tests/BriskPlayer.h"

namespace {

namespace fs = std::filesystem;
using Levels::PlayedLevel;

constexpr const char* Usage = R"(usage: quarrow_robot GAMES [LEVEL ...]
       quarrow_robot brisk [small] GAMES [LEVELS [SEED]]
       quarrow_robot brisk level|day|race|season|night ROUNDS [SEED]
       quarrow_robot tables [TABLE ...]
       quarrow_robot careers [ROUNDS]

  GAMES      the file of its games (content/levels/played/games.json)
  LEVEL ...  plays only these; else all

  brisk      plays so many new games of so many levels (20) as a player in a hurry does, and tells what got
             stuck, crashed or was paid twice; each game with a seed of its own, from SEED (1) on. Small levels
             in place of the shipped ones leave more of the time for everything around them

  level, ... begins so many short rounds in the last seconds of a level, a day, a race or a season, each in a new
             game, and tells what was lost, paid twice or led nowhere. A night begins in a menu, popup or level that
             is left open, and the player taps on as soon as the phone is up

  tables     puts one odd value after the other into every field of the shipped tables, or of these, and lets
             that player win level 1 and level 20

  careers    four people of different skill play levels 11 to 110 twice, or as often as told, without boosters, and
             give up each lost game. Tells at how many levels of each sign they lost, and where longest
)";

constexpr int People = 60;

PlayedLevel PlayLevel(const std::string& id) {
    Robot::Outcome master = Robot::Play(id, 1);
    if (!master.isWon) {
        fmt::print("{} can't be won, left are:\n", id);
        for (size_t i = 0; i < std::min<size_t>(master.left.size(), 5); ++i)
            fmt::print("    {}\n", master.left[i]);
    }
    PlayedLevel played;
    for (const Robot::Outcome& outcome : Robot::PlayAsPeople(id, People)) {
        if (outcome.isBombed) {
            ++played.bombed;
        } else {
            played.seconds.push_back(static_cast<int>(std::lround(outcome.seconds)));
        }
    }
    std::ranges::sort(played.seconds);
    int median = played.seconds.empty() ? 0 : played.seconds[played.seconds.size() / 2];
    fmt::print("{:24} master {:3.0f} s, people {:3} s, bombed {:2} of {}\n", id, master.seconds, median,
               played.bombed, People);
    return played;
}

std::map<std::string, PlayedLevel> PlayAll(const std::vector<std::string>& levels) {
    std::map<std::string, PlayedLevel> all;
    for (const auto& [id, answer] :
         Robot::RunApart(levels, std::thread::hardware_concurrency(),
                         [](const std::string& id) { return Engine::ToJson(PlayLevel(id)); }))
        all[id] = Engine::FromJson<PlayedLevel>(answer);
    return all;
}

// Each game in a process of its own, so that a crash ends only that one. False with a finding, whose story
// stays in a file named after the game.
bool PlayApart(const std::string& name, int mostSeconds, const std::function<void()>& play) {
    const std::string log =
        (fs::temp_directory_path() / fmt::format("quarrow-brisk-{}-{}.log", getpid(), name)).string();
    std::fflush(stdout);
    pid_t game = fork();
    if (game == 0) {
        alarm(static_cast<unsigned>(mostSeconds));
        if (!std::freopen(log.c_str(), "w", stdout) || dup2(fileno(stdout), fileno(stderr)) < 0) _exit(3);
        std::setvbuf(stdout, nullptr, _IOLBF, 0);
        int status = 1;
        try {
            play();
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
    std::string how = !WIFSIGNALED(status)          ? "found something"
                      : WTERMSIG(status) == SIGALRM ? "takes too long"
                                                    : fmt::format("crashed with signal {}", WTERMSIG(status));
    fmt::print("{} {}; its steps are in {}\n", name, how, log);
    return false;
}

void Tell(const std::string& step) {
    fmt::print("{}\n", step);
}

int Number(const char* word) {
    char* end = nullptr;
    long number = std::strtol(word, &end, 10);
    if (*end || number < 1) throw std::runtime_error(fmt::format("'{}' is no number from 1 on", word));
    return static_cast<int>(number);
}

// Rounds of the same player over the end of something.
void RunEdge(BriskEdge edge, std::span<char*> arguments) {
    if (arguments.empty() || arguments.size() > 2) throw std::runtime_error(Usage);
    const int rounds = Number(arguments[0]), first = arguments.size() > 1 ? Number(arguments[1]) : 1;
    int findings = 0;
    for (int seed = first; seed < first + rounds; ++seed)
        findings += !PlayApart(fmt::format("{}-{}", Engine::EnumName(edge), seed), 60, [&] {
            BriskPlayer player(static_cast<uint64_t>(seed));
            player.onStep = Tell;
            player.PlayOver(edge);
        });
    fmt::print("{} rounds over the end of a {}, {} with a finding\n", rounds, Engine::EnumName(edge),
               findings);
    if (findings > 0) throw std::runtime_error("not every round went well");
}

void RunBrisk(std::span<char*> arguments) {
    if (const auto edge = arguments.empty() ? std::nullopt : Engine::EnumFromName<BriskEdge>(arguments[0]))
        return RunEdge(*edge, arguments.subspan(1));
    const bool isSmall = !arguments.empty() && std::string_view(arguments[0]) == "small";
    if (isSmall) arguments = arguments.subspan(1);
    if (arguments.empty() || arguments.size() > 3) throw std::runtime_error(Usage);
    int games = Number(arguments[0]), levels = arguments.size() > 1 ? Number(arguments[1]) : 20;
    int first = arguments.size() > 2 ? Number(arguments[2]) : 1, findings = 0;
    for (int seed = first; seed < first + games; ++seed)
        findings += !PlayApart(fmt::format("seed-{}", seed), 600, [&] {
            BriskPlayer player(static_cast<uint64_t>(seed),
                               isSmall ? BriskPlayer::Levels::Small : BriskPlayer::Levels::Shipped);
            player.onStep = Tell;
            player.Play(levels);
        });
    fmt::print("{} games of {} levels, {} with a finding\n", games, levels, findings);
    if (findings > 0) throw std::runtime_error("not every game went well");
}

struct Change {
    std::string table;
    int number;  // within its table
    Robot::OddTable odd;
};

bool PlayWith(const std::string& name, std::span<const Change> changes) {
    return PlayApart(name, 120, [&] {
        std::map<std::string, std::string> tables;
        for (const Change& change : changes) {
            fmt::print("{}: {}\n", change.table, change.odd.change);
            tables[change.table] = change.odd.text;
        }
        BriskPlayer player(static_cast<uint64_t>(changes.front().number), BriskPlayer::Levels::Small,
                           std::move(tables));
        player.onStep = Tell;
        player.Play(1);
        player.GoToLevel(20);
        player.Play(1);
    });
}

// One game tries a few tables at once; only when it finds something are they tried one by one.
void RunTables(std::span<char*> arguments) {
    constexpr size_t AtOnce = 6;
    const Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
    std::vector<std::string> files(arguments.begin(), arguments.end());
    if (files.empty()) files = content.List("tables");
    std::vector<Change> changes;
    for (const std::string& file : files) {
        const std::string table = fs::path(file).stem().string();
        int number = 0;
        for (Robot::OddTable& odd : Robot::MakeOddTables(content.ReadText("tables/" + table + ".json")))
            changes.push_back({table, ++number, std::move(odd)});
    }
    std::ranges::sort(changes, {},
                      [](const Change& change) { return std::tie(change.number, change.table); });
    int findings = 0;
    for (size_t first = 0; first < changes.size();) {
        size_t end = first + 1;
        while (end < changes.size() && end - first < AtOnce && changes[end].number == changes[first].number)
            ++end;
        const std::span<const Change> together(&changes[first], end - first);
        if (!PlayWith(fmt::format("tables-{}", first), together)) {
            for (const Change& change : together)
                findings += !PlayWith(fmt::format("{}-{}", change.table, change.number), {&change, 1});
        }
        first = end;
    }
    fmt::print("{} odd tables, {} with a finding\n", changes.size(), findings);
    if (findings > 0) throw std::runtime_error("not every table let the player play");
}

void RunCareers(std::span<char*> arguments) {
    if (arguments.size() > 1) throw std::runtime_error(Usage);
    Robot::TellCareers(arguments.empty() ? 2 : Number(arguments[0]));
}

// The order as the next build will make it of these games.
void FinishOrder(const Engine::ContentFolder& content, const Infrastructure::ConfigProvider& configs,
                 const std::map<std::string, PlayedLevel>& games, const Levels::Aims& aims) {
    using namespace Features::LevelSequence;
    auto order = Engine::FromJson<LevelRulesDataConfig>(content.ReadText("tables/LevelSequenceConfig.json"));
    Levels::FinishOrder(order, configs.Get<SemiUniqueLevelSequenceConfig>().Rules(), games, aims);
    configs.Get<LevelSequenceConfig>().ReplaceData(Engine::ToJson(order));
}

void TellClocks(const std::map<std::string, PlayedLevel>& games, const Levels::Aims& aims) {
    const Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
    const Infrastructure::ConfigProvider configs(content);
    FinishOrder(content, configs, games, aims);
    fmt::print("\nThe levels after the tenth, with the share of people who were too slow:\n");
    int off = 0;
    for (const Levels::JudgedLevel& level : Levels::JudgeLevels(configs, games, aims)) {
        fmt::print("{:5} {:20} {:9} {:3.0f} s {:3.0f} % of {:2.0f} %{}\n", level.number, level.id,
                   Engine::EnumName(level.sign), level.seconds, level.tooSlow * 100, level.aim * 100,
                   level.IsOff() ? "   OFF" : "");
        off += level.IsOff();
    }
    fmt::print("{} levels in the endless rest\n",
               configs.Get<Features::LevelSequence::LevelSequenceConfig>().RandomLevelRules().size());
    if (off > 0) fmt::print("{} off: give them another sign, see content/levels/README.md\n", off);
}

void Run(std::span<char*> arguments) {
    if (arguments.empty()) throw std::runtime_error(Usage);
    if (std::string_view(arguments[0]) == "brisk") return RunBrisk(arguments.subspan(1));
    if (std::string_view(arguments[0]) == "tables") return RunTables(arguments.subspan(1));
    if (std::string_view(arguments[0]) == "careers") return RunCareers(arguments.subspan(1));
    const fs::path file = arguments[0];
    auto games = Engine::FromJson<std::map<std::string, PlayedLevel>>(
        Engine::ContentFolder(file.parent_path()).ReadText(file.filename().string()));

    std::vector<std::string> levels(arguments.begin() + 1, arguments.end());
    if (levels.empty()) {
        for (const std::string& name : Engine::ContentFolder::BesideProgram().List("levels")) {
            if (name.ends_with(".json")) levels.push_back(name.substr(0, name.size() - 5));
        }
        games.clear();  // also those of levels that are gone
    }
    for (auto& [id, played] : PlayAll(levels)) games[id] = std::move(played);
    std::string lines;
    for (const auto& [id, played] : games)
        lines += fmt::format("{}  \"{}\": {}", lines.empty() ? "" : ",\n", id, Engine::ToJson(played));
    std::ofstream(file) << "{\n" << lines << "\n}\n";
    TellClocks(games, Engine::FromJson<Levels::Aims>(
                          Engine::ContentFolder(file.parent_path()).ReadText("aims.json")));
}

}  // namespace

int main(int count, char** arguments) {
    return Bake::RunTool("quarrow_robot", count, arguments, Run);
}
