// Plays the game from outside: one command a line in, one line of JSON out. The clock stands still between commands,
// so the same commands with the same seed give the same answers. `./run --help` lists the commands.
#pragma once

#include <cstdio>
#include <string>

namespace App {

class Application;

class Driver {
public:
    explicit Driver(Application& application) : application_(application) {}

    // Until "quit" or the input's end, which close the game as a window's close button does.
    void Run(std::FILE* commands, std::FILE* answers);
    // The answer to one command, without its line break; empty once the game has been left.
    std::string Answer(const std::string& command);

private:
    Application& application_;
};

}  // namespace App
