// The program's command line. Trouble that the player can do something about is one line and exit status 2.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <iostream>
#include <stdexcept>

#include "app/Application.h"
#include "app/Driver.h"
#include "app/WindowLoop.h"

namespace {

struct UsageError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct CommandLine {
    App::Options options;
    bool isDriven = false;
};

CommandLine Read(int count, char** words) {
    CommandLine line;
    for (int i = 1; i < count; ++i) {
        std::string word = words[i];
        auto value = [&]() -> std::string {
            if (i + 1 >= count) throw UsageError(word + " needs a value");
            return words[++i];
        };
        if (word == "--headless") {
            line.options.headless = true;
        } else if (word == "--drive") {
            line.isDriven = true;
        } else if (word == "--data") {
            line.options.dataFolder = value();
        } else if (word == "--config") {
            line.options.configFolder = value();
            if (!std::filesystem::is_directory(line.options.configFolder)) {
                throw UsageError("there is no folder '" + line.options.configFolder + "'");
            }
        } else if (word == "--server-address") {
            std::string text = value();
            line.options.server = StandIns::ServerAddress::Parse(text);
            if (!line.options.server)
                throw UsageError("--server-address takes HOST:PORT, not '" + text + "'");
        } else if (word == "--seed") {
            char* end = nullptr;
            std::string text = value();
            line.options.seed = std::strtoull(text.c_str(), &end, 10);
            if (*end || line.options.seed == 0)
                throw UsageError("--seed takes a whole number from 1, not '" + text + "'");
        } else if (word == "--size") {
            std::string text = value();
            int used = 0;
            Engine::IVec2& size = line.options.size.emplace();
            if (std::sscanf(text.c_str(), "%dx%d%n", &size.x, &size.y, &used) != 2 ||
                used != static_cast<int>(text.size()) || size.x < 16 || size.y < 16 || size.x > 8192 ||
                size.y > 8192) {
                throw UsageError("--size takes a size such as 540x960, not '" + text + "'");
            }
        } else if (word == "--date") {
            std::string text = value();
            line.options.date = Engine::DateTime::Parse(text);
            if (!line.options.date)
                throw UsageError("--date takes a date such as 2026-01-05T12:00:00Z, not '" + text + "'");
        } else {
            throw UsageError("unknown option '" + word + "'");
        }
    }
    if (line.isDriven != line.options.headless) throw UsageError("--headless and --drive go together");
    return line;
}

}  // namespace

int main(int count, char** words) {
    try {
        CommandLine line = Read(count, words);
        App::Application application(line.options);
        if (line.isDriven) {
            App::Driver(application).Run(std::cin, std::cout);
        } else {
            App::RunInWindow(application);
        }
        return 0;
    } catch (const UsageError& error) {
        std::fprintf(stderr, "quarrow: %s; ./run --help tells the options\n", error.what());
    } catch (const std::exception& error) {
        std::fprintf(stderr, "quarrow: %s\n", error.what());
    }
    return 2;
}
