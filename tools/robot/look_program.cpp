// quarrow_look: what a designer wants to know of a level, some seconds after it was written: its pictures,
// and how it plays.
#include <cstdio>
#include <filesystem>

#include "bake/Output.h"
#include "bake/PictureTools.h"
#include "engine/json/Json.h"
#include "engine/render/GlBuffer.h"
#include "levels/LevelFiles.h"
#include "quarrow/gameplay/camera/CameraService.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/table/LevelTableView.h"
#include "robot/Play.h"
#include "robot/Processes.h"

namespace {

namespace fs = std::filesystem;
using Features::LevelConfiguration::LevelCreateManager;
using Robot::LevelGame;

constexpr const char* Usage = R"(usage: quarrow_look OUT LEVEL ...

  Run it from the project's folder, as built there. It makes the levels anew, drafts too, and tells their
  faults. In the folder OUT lie then LEVEL.png, as a phone shows it first, LEVEL-whole.png, the table from
  above, and all of them side by side in sheet.png and sheet-whole.png.

  A master plays each level once, and 20 people of different skill do. It tells of each:

  won       seconds that the master took; and what they ate a second, their longest pause and the most
            draws of a frame
  people    seconds that half of the people took; and how many games a bomb ended, and the clock would have
  sizes     when the master's hole became so large
)";

constexpr int People = 20;

void WritePng(const fs::path& file, const Engine::Picture& picture) {
    Bake::WriteFile(file, Engine::EncodePng(picture));
}

// The camera high above the middle of the table, until the next frame.
void LookFromAbove(Engine::Scope& level) {
    Engine::Vec2 low(1e9f), high(-1e9f);
    for (const Engine::Rect& area : level.Resolve<LevelCreateManager>().GetTable().Floor().Areas()) {
        low = glm::min(low, area.min);
        high = glm::max(high, area.Max());
    }
    const Engine::Vec2 size = high - low, middle = (low + high) * 0.5f;
    const float height = std::max(size.x / 0.46f, size.y / 0.72f);
    auto& camera = level.Resolve<Infrastructure::CameraService>();
    camera.SetCameraPosition(height, -0.52f * height, 0);
    camera.SetPosition({middle.x, 0, middle.y});
    camera.LateUpdate();
}

void TakePictures(const std::string& id, const fs::path& out) {
    LevelGame level(id, 1);
    WritePng(out / (id + ".png"), level.Game().TakePicture());
    LookFromAbove(level.Services());
    WritePng(out / (id + "-whole.png"), level.Game().TakePicture());
}

// What a master's game is like.
struct Flow {
    float seconds = 0;
    bool isWon = false;
    int eaten = 0;
    float longestPause = 0;
    uint64_t mostDraws = 0;
    std::vector<float> sizes;  // when the hole reached size 2, 3 and so on

    // Called after each frame.
    void Watch(LevelGame& level, float frame);

private:
    int left_ = -1;
    float lastBite_ = 0, nextPicture_ = 0;
};

int CountThings(Engine::Scope& level) {
    return static_cast<int>(
        std::ranges::count_if(level.Resolve<LevelCreateManager>().GetItems(),
                              [](const auto* item) { return item->IsActive() && !item->IsCollected(); }));
}

void Flow::Watch(LevelGame& level, float frame) {
    constexpr float PictureEvery = 0.5f;
    seconds += frame;
    const int left = CountThings(level.Services());
    if (left_ < 0) left_ = left;
    if (left < left_) {
        eaten += left_ - left;
        left_ = left;
        lastBite_ = seconds;
    }
    longestPause = std::max(longestPause, seconds - lastBite_);
    const int size = level.Services().Resolve<Features::Level::CharacterManager>().GetLevel();
    while (std::ssize(sizes) < size - 1) sizes.push_back(seconds);
    if (seconds < nextPicture_) return;
    nextPicture_ = seconds + PictureEvery;
    const uint64_t before = Engine::GlVertexArray::DrawCount();
    level.Game().TakePicture();
    mostDraws = std::max(mostDraws, Engine::GlVertexArray::DrawCount() - before);
}

Flow PlayAsMaster(const std::string& id) {
    constexpr float Longest = 300;
    LevelGame level(id, 1, 2 * Longest);
    Flow flow;
    flow.isWon = StandIns::PlayLevel(level.Services(), 1, Longest, [&](float frame) {
                     level.Game().RunFrame(frame);
                     flow.Watch(level, frame);
                 }).isWon;
    return flow;
}

// One line for the level.
std::string TellHowItPlays(const std::string& id) {
    const Flow flow = PlayAsMaster(id);
    const float clock = Engine::FromJson<Features::LevelConfiguration::LevelData>(
                            Engine::ContentFolder::BesideProgram().ReadText("levels/" + id + ".json"))
                            .time;
    std::vector<float> people;
    uint64_t bombed = 0;
    for (const Robot::Outcome& outcome : Robot::PlayAsPeople(id, People))
        outcome.isBombed ? void(++bombed) : people.push_back(outcome.seconds);
    std::ranges::sort(people);
    std::string sizes;
    for (size_t i = 0; i < flow.sizes.size(); ++i) sizes += fmt::format(" {}@{:.0f}", i + 2, flow.sizes[i]);
    return fmt::format("{:20} {:>4} {:5.1f} {:5.1f} {:5} {:8.0f} {:6} {:5}  {}\n", id,
                       flow.isWon ? fmt::format("{:.0f}", flow.seconds) : "no",
                       static_cast<float>(flow.eaten) / flow.seconds, flow.longestPause, flow.mostDraws,
                       people.empty() ? 0 : people[people.size() / 2], bombed,
                       std::ranges::count_if(people, [&](float seconds) { return seconds > clock; }), sizes);
}

// All of them side by side, smaller.
void WriteSheet(const fs::path& out, const std::vector<std::string>& levels, const std::string& ending) {
    constexpr int Columns = 10;
    constexpr Engine::IVec2 Cell(270, 480);
    const int count = static_cast<int>(levels.size()), rows = (count + Columns - 1) / Columns;
    Engine::Picture sheet(std::min(count, Columns) * Cell.x, rows * Cell.y);
    int i = 0;
    for (const std::string& id : levels) {
        const Engine::Picture small = Bake::Resize(
            Engine::DecodePicture(Engine::ContentFolder(out).ReadBytes(id + ending + ".png"), id), Cell.x,
            Cell.y);
        for (int y = 0; y < Cell.y; ++y)
            std::copy_n(small.At(0, y), Cell.x * 4, sheet.At(i % Columns * Cell.x, i / Columns * Cell.y + y));
        ++i;
    }
    WritePng(out / ("sheet" + ending + ".png"), sheet);
}

void Run(std::span<char*> arguments) {
    if (arguments.size() < 2) throw std::runtime_error(Usage);
    const fs::path out = arguments[0];
    fs::create_directories(out);
    std::vector<std::string> levels(arguments.begin() + 1, arguments.end());
    Bake::Mistakes mistakes;
    const std::set<std::string> made =
        Levels::MakeLevelFiles({.content = "content",
                                .baked = Engine::ContentFolder::BesideProgram().Root(),
                                .only = {levels.begin(), levels.end()},
                                .isDraft = true},
                               mistakes);
    try {
        mistakes.Throw();
    } catch (const std::runtime_error& faults) {
        fmt::print("{}\n\n", faults.what());
    }
    std::erase_if(levels, [&](const std::string& id) { return !made.contains(id); });
    if (levels.empty()) throw std::runtime_error("nothing to look at");

    constexpr size_t SideBySide = 4;  // the machine is also for others
    Robot::RunApart(levels, SideBySide, [&](const std::string& id) {
        TakePictures(id, out);
        return "";
    });
    for (const char* ending : {"", "-whole"}) WriteSheet(out, levels, ending);
    fmt::print("{:20}  won eaten pause draws   people bombed  slow   sizes\n", "");
    Robot::RunApart(levels, SideBySide, [](const std::string& id) {
        fmt::print("{}", TellHowItPlays(id));
        return "";
    });
}

}  // namespace

int main(int count, char** arguments) {
    return Bake::RunTool("quarrow_look", count, arguments, Run);
}
