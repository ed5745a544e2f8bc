#include "robot/Careers.h"

#include <map>
#include <thread>

#include "engine/json/Json.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/outcome/LevelOutcome.h"
#include "quarrow/words/LevelEvents.h"
#include "robot/Processes.h"
#include "stand_ins/player/Player.h"
#include "tests/GameFixture.h"

namespace Robot {

namespace {

using Features::Economy::CurrencyType;
using Features::Level::LevelDifficulty;
using Features::Level::LevelService;
using Features::Level::LevelStage;
using Features::Level::LoseReason;

constexpr int FirstLevel = 11, LastLevel = 110;
constexpr int Hopeless = 40;  // games of one level

struct Person {
    const char* name;
    float clumsiness;
};
constexpr Person People[] = {{"very slow", 0.95f}, {"slow", 0.7f}, {"middling", 0.4f}, {"good", 0.1f}};

// How somebody got through a level.
struct PassedLevel {
    int number = 0;
    LevelDifficulty sign{};
    int tooLate = 0, bombed = 0;  // games lost

    int Lost() const { return tooLate + bombed; }

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("number", &PassedLevel::number), Field("sign", &PassedLevel::sign),
                                 Field("tooLate", &PassedLevel::tooLate),
                                 Field("bombed", &PassedLevel::bombed));
    }
};

// Why the level was lost; LoseReason::None when it was won.
LoseReason PlayGame(GameFixture& game, float clumsiness, uint64_t seed) {
    StandIns::PlayLevel(
        Infrastructure::SceneScope::Running().back()->Services(), seed, 600,
        [&](float seconds) { game.Game().RunFrame(seconds); }, StandIns::Manner::Person(clumsiness));
    // A bomb may fall together with the last bite.
    const auto& outcome = game.Service<Features::Level::LevelOutcome>();
    while (outcome.Stage() != LevelStage::Won && outcome.Stage() != LevelStage::Lost) game.Run(0.1f);
    const bool isWon = outcome.Stage() == LevelStage::Won;
    const LoseReason reason = game.Service<Features::Events::DeathEvent>().reason;
    game.Do(isWon ? "until popup LevelCompletePopup" : "until popup PreBoostersPopup");
    game.Run(1);
    return isWon ? LoseReason::None : reason;
}

std::vector<PassedLevel> PlayCareer(float clumsiness, uint64_t seed) {
    constexpr float Mood = 0.15f;
    Engine::Random random(seed);
    // There is no menu between the levels, and no second chance.
    GameFixture game(seed, {.tables = {{"ResurrectConfig", "{}"}}, .hasShippedLevels = true});
    game.UntilScene("2_game");
    game.Service<Features::Economy::LifeController>().UseBombResurrect();
    game.Do(fmt::format("level {}", FirstLevel));
    std::vector<PassedLevel> levels;
    while (true) {
        game.Run(1);
        game.UntilScene("2_game");
        game.Run(3);
        const auto& level = game.Service<LevelService>();
        if (level.CurrentLevelNumber() > LastLevel) return levels;
        if (levels.empty() || levels.back().number != level.CurrentLevelNumber())
            levels.push_back({level.CurrentLevelNumber(), level.GetCurrentLevelData().difficulty});
        PassedLevel& passed = levels.back();
        const float today = std::clamp(clumsiness + random.Range(-Mood, Mood), 0.0f, 1.0f);
        const LoseReason lost = PlayGame(game, today, random.Next());
        passed.tooLate += lost == LoseReason::Timer;
        passed.bombed += lost == LoseReason::Bomb;
        if (passed.Lost() == Hopeless) return levels;
        // The robot has no time to wait for a life.
        auto& wallet = game.Service<Features::Economy::Wallet>();
        wallet.Set(CurrencyType::Life, wallet.GetMaxCount(CurrencyType::Life), "robot", false, false);
        game.Do(lost == LoseReason::None ? "tap Continue" : "tap \"Try again\"");
    }
}

void Tell(const char* person, const std::vector<PassedLevel>& levels) {
    struct Sum {
        int levels = 0, tooLate = 0, bombed = 0;
        PassedLevel longest;
    };
    std::map<LevelDifficulty, Sum> signs;
    for (const PassedLevel& level : levels) {
        Sum& sum = signs[level.sign];
        ++sum.levels;
        sum.tooLate += level.tooLate > 0;
        sum.bombed += level.bombed > 0;
        if (level.Lost() > sum.longest.Lost()) sum.longest = level;
    }
    for (const auto& [sign, sum] : signs) {
        fmt::print("{:10} {:9} {:6} {:9} {:6} {:7}", person, Engine::EnumName(sign), sum.levels, sum.tooLate,
                   sum.bombed, sum.longest.Lost());
        fmt::print("{}\n", sum.longest.Lost() > 0 ? fmt::format(" at level {}", sum.longest.number) : "");
        person = "";
    }
}

}  // namespace

void TellCareers(int rounds) {
    std::map<std::string, std::pair<const Person*, int>> careers;
    std::vector<std::string> names;
    for (const Person& person : People) {
        for (int round = 1; round <= rounds; ++round) {
            names.push_back(fmt::format("{} {}", person.name, round));
            careers[names.back()] = {&person, round};
        }
    }
    std::map<const Person*, std::vector<PassedLevel>> passed;
    for (const auto& [name, answer] :
         RunApart(names, std::thread::hardware_concurrency(), [&](const std::string& name) {
             const auto& [person, round] = careers[name];
             return Engine::ToJson(PlayCareer(person->clumsiness, static_cast<uint64_t>(round)));
         })) {
        std::ranges::copy(Engine::FromJson<std::vector<PassedLevel>>(answer),
                          std::back_inserter(passed[careers[name].first]));
    }
    fmt::print("\n{:20} levels  too late  bombed  games lost in a row\n", "");
    for (const Person& person : People) Tell(person.name, passed[&person]);
}

}  // namespace Robot
