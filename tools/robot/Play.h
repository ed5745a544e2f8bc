// Whole games without a window, each with one level alone, which the robot plays once.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "app/Application.h"
#include "stand_ins/player/Player.h"

namespace Robot {

using StandIns::Manner;

// A shipped level by its id, ready to be played. Only one at a time fits into a process.
class LevelGame {
public:
    // `seed` makes one game differ from another; `clock` takes the place of the level's own.
    LevelGame(const std::string& levelId, uint64_t seed, float clock = 0);

    App::Application& Game() { return *game_; }
    // Those of the level's scene.
    Engine::Scope& Services();

private:
    struct Folder {
        Folder();
        ~Folder();
        std::string path;
    };
    Folder folder_;
    std::optional<App::Application> game_;
};

struct Outcome {
    bool isWon = false;
    bool isBombed = false;
    float seconds = 0;
    int holeSize = 0;
    std::vector<std::string> left;  // of the tasks, and where
};

// The robot gets all the time that it may need.
Outcome Play(const std::string& levelId, uint64_t seed, const Manner& manner = {});

// One game by each of so many people, from the most skilful to the clumsiest.
std::vector<Outcome> PlayAsPeople(const std::string& levelId, int people);

}  // namespace Robot
