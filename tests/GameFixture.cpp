#include "GameFixture.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/DateTime.h"

GameFixture::GameFixture(uint64_t seed, const std::map<std::string, std::string>& tables) {
    std::string folder = (std::filesystem::temp_directory_path() / "quarrow-test-XXXXXX").string();
    if (!mkdtemp(folder.data())) throw std::runtime_error("no folder for a test's saved game");
    options_.dataFolder = folder;
    if (!tables.empty()) {
        options_.configFolder = folder + "/config";
        std::filesystem::create_directory(options_.configFolder);
        for (const auto& [name, json] : tables)
            std::ofstream(options_.configFolder + "/" + name + ".json") << json;
    }
    options_.seed = seed;
    options_.headless = true;
    options_.date = Engine::DateTime(2026, 1, 5, 12);
    Start();
}

GameFixture::~GameFixture() {
    driver_.reset();
    application_.reset();
    std::error_code ignored;
    std::filesystem::remove_all(options_.dataFolder, ignored);
}

void GameFixture::Start() {
    application_ = std::make_unique<App::Application>(options_);
    driver_ = std::make_unique<App::Driver>(*application_);
}

void GameFixture::Restart(bool isKilled) {
    if (!isKilled) driver_->Answer("quit");
    driver_.reset();
    application_.reset();
    Start();
}

Engine::JsonValue GameFixture::Do(const std::string& command) {
    Engine::JsonValue answer = Engine::JsonValue::Parse(driver_->Answer(command));
    if (Engine::JsonNode ok = Engine::JsonNode(answer)["ok"]; !ok.IsNull() && !ok.AsBool()) {
        throw std::runtime_error("'" + command + "': " + Engine::JsonNode(answer)["error"].AsText());
    }
    return answer;
}

void GameFixture::Run(float seconds) {
    Do("frames " + std::to_string(static_cast<int>(seconds * 60)));
}
