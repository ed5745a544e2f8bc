#include "GameFixture.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "engine/base/DateTime.h"
#include "engine/json/Json.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelSequenceConfig.h"
#include "quarrow/gameplay/tasks/LevelTaskManager.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::LevelConfiguration;
using Features::Level::CollectableItem;
using Features::Level::LevelTaskManager;

Level LayOut(const TestLevel& test) {
    Level level{.table = {.tableName = "tray", .scale = {1, 1, 1}}};
    int count = 0;
    for (auto [kind, number] : test.things) count += number;
    // The table is 21 units wide and 28 deep.
    const bool isFull = count > 100;
    const float distance = isFull ? 0.9f : 1.4f, right = 9.5f, back = 12.8f;
    Engine::Vec2 place{-right, isFull ? -back : 2.5f};
    for (auto [kind, number] : test.things) {
        while (number > 0) {
            if (glm::length(place) > 2) {
                level.collectables.push_back({kind, {place.x, 0, place.y}, {}, {1, 1, 1}});
                --number;
            }
            place.x += distance;
            if (place.x > right) place = {-right, place.y + distance};
        }
    }
    if (place.y > back) throw std::logic_error("the table is too small for so many things");
    return level;
}

}  // namespace

GameFixture::GameFixture(uint64_t seed, const TestLevel& level, std::optional<StandIns::ServerAddress> server)
    : serverSeconds_(level.serverSeconds) {
    // In memory, where there is such a place: no test has to survive a power cut.
    const std::filesystem::path memory = "/dev/shm";
    folder_ = ((std::filesystem::exists(memory) ? memory : std::filesystem::temp_directory_path()) /
               "quarrow-test-XXXXXX")
                  .string();
    if (!mkdtemp(folder_.data())) throw std::runtime_error("no folder for a test's saved game");
    options_.dataFolder = folder_ + "/data";
    options_.configFolder = folder_ + "/config";
    options_.seed = seed;
    options_.server = std::move(server);
    options_.headless = true;
    options_.date = Engine::DateTime(2026, 1, 5, 12);
    WriteConfiguration(level);
    Start();
}

GameFixture::~GameFixture() {
    driver_.reset();
    application_.reset();
    std::error_code ignored;
    std::filesystem::remove_all(folder_, ignored);
}

void GameFixture::WriteConfiguration(const TestLevel& level) const {
    std::filesystem::create_directory(options_.configFolder);
    if (!level.hasShippedLevels) WriteLevel(level);
    if (!level.hasShippedTables) {
        // Tests of a tutorial switch it on.
        std::ofstream(options_.configFolder + "/TutorialConfiguration.json") << R"({"groupData": []})";
        std::ofstream(options_.configFolder + "/MainMenuUnlockConfig.json")
            << R"({"datas": [{"unlockLevelNumber": 1000000}]})";
    }
    for (const auto& [name, json] : level.tables)
        std::ofstream(options_.configFolder + "/" + name + ".json") << json;
}

void GameFixture::WriteLevel(const TestLevel& level) const {
    const std::string id = "test";
    LevelData row{.id = id,
                  .levelJson = LevelUtil::PackLevel(LayOut(level)),
                  .taskJson = LevelUtil::PackTasks(level.tasks),
                  .time = level.seconds,
                  .defaultSkin = Features::Level::LevelTableSkin::Blue};
    Features::LevelSequence::LevelRulesDataConfig order{.rules = {{1, id}, {2, id}},
                                                        .fallbackLevel = {{1, id}}};
    std::ofstream(options_.configFolder + "/LevelConfig.json") << Engine::ToJson(LevelDataConfig{{row}});
    std::ofstream(options_.configFolder + "/LevelSequenceConfig.json") << Engine::ToJson(order);
}

void GameFixture::Start() {
    application_ = std::make_unique<App::Application>(options_);
    driver_ = std::make_unique<App::Driver>(*application_);
    if (application_->WayToServer()) Do(fmt::format("server delay {}", serverSeconds_));
}

void GameFixture::End(bool isKilled) {
    if (!isKilled) driver_->Answer("quit");
    options_.date = application_->MovableClock()->UtcNow();  // time goes on
    driver_.reset();
    application_.reset();
}

void GameFixture::Restart(bool isKilled) {
    End(isKilled);
    Start();
}

void GameFixture::Reinstall(bool isKilled) {
    End(isKilled);
    std::filesystem::remove_all(options_.dataFolder);
    Start();
}

Engine::JsonValue GameFixture::Do(const std::string& command) {
    Engine::JsonValue answer = Engine::JsonValue::Parse(driver_->Answer(command));
    if (Engine::JsonNode ok = Engine::JsonNode(answer)["ok"]; !ok.IsNull() && !ok.AsBool()) {
        throw CommandFailed("'" + command + "': " + Engine::JsonNode(answer)["error"].AsText());
    }
    return answer;
}

void GameFixture::UpdateRemoteTable(const std::string& name, std::string_view json) {
    std::ofstream(options_.configFolder + "/" + name + ".json") << json;
    if (Engine::Scope* services = application_->Services())
        services->Resolve<Infrastructure::IPublisherSdk>().OnRemoteConfigUpdated.Raise();
}

std::string GameFixture::InTheWayOfSaves() const {
    return options_.dataFolder + "/saves/main.json.unfinished-write";
}
void GameFixture::FillDisk() {
    std::filesystem::create_directories(InTheWayOfSaves());
}
void GameFixture::ClearDisk() {
    std::filesystem::remove(InTheWayOfSaves());
}

void GameFixture::Publish(const std::string& path, std::string_view text) {
    const std::filesystem::path file = std::filesystem::path(options_.configFolder) / "content" / path;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file) << text;
}

void GameFixture::EatTasks(int left) {
    auto& tasks = Service<LevelTaskManager>();
    std::vector<CollectableItem*> listed;
    for (CollectableItem* item : Service<LevelCreateManager>().GetItems()) {
        if (!item->IsCollected() && tasks.IsTaskItem(item->Type())) listed.push_back(item);
    }
    for (size_t i = static_cast<size_t>(left); i < listed.size(); ++i)
        Service<Features::Events::CollectItemEvent>().Execute(listed[i]);
}

void GameFixture::EatBomb() {
    using Features::Level::CollectableType;
    auto& templates = Service<Features::Level::ItemTemplates>();
    CollectableItem& bomb = templates.Instantiate(*templates.Find(CollectableType::Bomb),
                                                  Service<LevelCreateManager>().GetLevelRoot());
    bomb.Construct(CollectableType::Bomb, {0, 5, 0}, Engine::NoRotation, Engine::Vec3(1));
    bomb.SetObjectActive(true);
    Service<Features::Events::CollectItemEvent>().Execute(&bomb);
}

void GameFixture::WinLevel() {
    Do("stick 0 0");
    Run(0.1f);
    EatTasks();
    Do("until popup LevelCompletePopup");
    Run(1);
    Do("tap Continue");
}

void GameFixture::StartLevel() {
    Do("tap StartLevel");
    Do("until popup PreBoostersPopup");
    Run(1);
    Do("tap PreBoostersPopup/Content/Tray/Start");
    UntilScene("2_game");
}

void GameFixture::Run(float seconds) {
    Do("frames " + std::to_string(static_cast<int>(seconds * 60)));
}
