// A whole game without window and sound, in a folder of its own, on a clock that moves with its frames. It
// plays a small level of its own, so that a designer changes the shipped ones without breaking a test:
//
//     GameFixture game;
//     game.UntilScene("2_game");
//     game.Do("stick 0 1");
//     game.Run(2);
//     EXPECT_EQ(Engine::JsonNode(game.Do("state"))["tasks"]["LemonSmile"].AsInt(), 7);
#pragma once

#include <memory>
#include <string>

#include "app/Application.h"
#include "app/Driver.h"
#include "engine/json/JsonValue.h"
#include "quarrow/words/CollectableType.h"

// Things in rows on a plain table, the hole before them or, when there are many, in their middle. It is
// played again when it is won or lost; the menu stays closed.
struct TestLevel {
    using Kind = Features::Level::CollectableType;

    std::vector<std::pair<Kind, int>> things = {
        {Kind::StrawberrySmile, 12}, {Kind::LemonSmile, 8}, {Kind::Bomb, 2}};
    std::vector<Kind> tasks = {Kind::StrawberrySmile, Kind::LemonSmile};
    float seconds = 90;
    // Further configuration tables by class name; the test then holds when designers change the shipped ones.
    std::map<std::string, std::string> tables = {};
    // What the server takes for an answer.
    float serverSeconds = 0.3f;
    // The tutorials and the menu's unlocking as designers have them.
    bool hasShippedTables = false;
    // The levels too; the things, tasks and seconds above then don't count.
    bool hasShippedLevels = false;
};

struct CommandFailed : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class GameFixture {
public:
    explicit GameFixture(uint64_t seed = 1, const TestLevel& level = {},
                         std::optional<StandIns::ServerAddress> server = {});
    ~GameFixture();
    GameFixture(const GameFixture&) = delete;
    GameFixture& operator=(const GameFixture&) = delete;

    // Ends the program as a player does, or as a system that kills it, and starts it again with the same
    // saved game.
    void Restart(bool isKilled = false);
    // The same, but the saved game is gone: the device alone is still known to the game server.
    void Reinstall(bool isKilled = false);

    // A command of the driving mode; throws CommandFailed when it answers so.
    Engine::JsonValue Do(const std::string& command);
    void UntilScene(const std::string& scene) { Do("until scene " + scene); }
    void Run(float seconds);
    // Runs until the task has ended, a minute at most, and gives its result.
    template <class T>
    T Await(Engine::Task<T> task) {
        for (int i = 0; i < 600 && !task.IsDone(); ++i) Run(0.1f);
        return task.Result();
    }
    // The hole eats a bomb.
    void EatBomb();
    // The hole eats the level's list but for so many things. With all of it the level is won.
    void EatTasks(int left = 0);
    // All of it, and on from the popup that follows.
    void WinLevel();
    // From the menu.
    void StartLevel();
    // The publisher offers another text of a configuration table while the game runs.
    void UpdateRemoteTable(const std::string& name, std::string_view json);

    // Where the game is saved.
    const std::string& DataFolder() const { return options_.dataFolder; }
    // No game can be saved until it is cleared.
    void FillDisk();
    void ClearDisk();

    // A file that the next start downloads, such as "levels/NAME.json".
    void Publish(const std::string& path, std::string_view text);

    App::Application& Game() { return *application_; }
    template <class T>
    T& Service() {
        return Infrastructure::SceneScope::Running().back()->Services().Resolve<T>();
    }

private:
    void WriteConfiguration(const TestLevel& level) const;
    void WriteLevel(const TestLevel& level) const;
    void Start();
    void End(bool isKilled = false);
    std::string InTheWayOfSaves() const;

    std::string folder_;
    App::Options options_;
    float serverSeconds_;
    std::unique_ptr<App::Application> application_;
    std::unique_ptr<App::Driver> driver_;
};
