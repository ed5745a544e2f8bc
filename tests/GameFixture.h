// A whole game without window and sound, in a folder of its own, on a clock that moves with its frames:
//
//     GameFixture game;
//     game.UntilScene("2_game");
//     game.Do("stick 0 1");
//     game.Run(2);
//     EXPECT_GT(game.Number("state", "hole.position.2"), 0);
#pragma once

#include <map>
#include <memory>
#include <string>

#include "app/Application.h"
#include "app/Driver.h"
#include "engine/json/JsonValue.h"

class GameFixture {
public:
    // `tables` stand in for shipped ones, by class name; the test then holds whatever designers change.
    explicit GameFixture(uint64_t seed = 1, const std::map<std::string, std::string>& tables = {});
    ~GameFixture();
    GameFixture(const GameFixture&) = delete;
    GameFixture& operator=(const GameFixture&) = delete;

    // Ends the program as a player does, or as a system that kills it, and starts it again with the same
    // saved game.
    void Restart(bool isKilled = false);

    // A command of the driving mode; throws when it answers that it failed.
    Engine::JsonValue Do(const std::string& command);
    void UntilScene(const std::string& scene) { Do("until scene " + scene); }
    void Run(float seconds);

    App::Application& Game() { return *application_; }
    template <class T>
    T& Service() {
        return Infrastructure::SceneScope::Running().back()->Services().Resolve<T>();
    }

private:
    void Start();

    App::Options options_;
    std::unique_ptr<App::Application> application_;
    std::unique_ptr<App::Driver> driver_;
};
