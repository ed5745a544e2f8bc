#include "quarrow/gameplay/level_service/LevelService.h"

#include <gmock/gmock.h>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/config/BuildInformationService.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/gameplay/level_service/LevelAssets.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"
#include "quarrow/gameplay/level_service/SeededRandom.h"
#include "quarrow/publisher_sdk/SdkService.h"
#include "quarrow/toolkit/assets/AssetProvider.h"
#include "stand_ins/publisher_sdk/StandInSdk.h"

namespace Features::Level {
namespace {

using namespace LevelSequence;
using LevelConfiguration::LevelConfig;
using testing::ElementsAre;
namespace LevelUtil = LevelConfiguration::LevelUtil;

// Three designed levels, two that come again in other dress, and four for the endless rest.
constexpr const char* Order = R"({
    "rules": [{"id": "a"}, {"id": "b"}, {"id": "c"}],
    "randomLevelsRules": [{"id": "r1", "ld": 0}, {"id": "r2", "ld": 0}, {"id": "r3", "ld": 0}, {"id": "hard", "ld": 1}],
    "randomLevelsDifficultySequence": [0, 0, 1, 0],
    "levelIntervals": [{"from": 3, "to": 3, "timeReducePercent": 10}, {"from": 3, "to": 4, "timeOverride": 90}],
    "fallbackLevel": [{"id": "fallback"}], "bannedLevelCount": 2})";
constexpr const char* ComeAgain = R"({"rules": [
    {"blockIndex": 7, "levelId": "a", "tableSkin": 4, "levelDifficulty": 1},
    {"blockIndex": 7, "levelId": "b", "tableSkin": 5, "levelDifficulty": 2}]})";

class LevelServiceTest : public testing::Test {
protected:
    LevelServiceTest() {
        for (const char* id : {"a", "b", "c", "r1", "r2", "r3", "hard", "new1", "new2", "new3", "fallback"}) {
            AddLevel({.id = id,
                      .levelJson = LevelUtil::PackLevel({}),
                      .taskJson = "[40]",
                      .time = 62,
                      .difficulty = LevelDifficulty::Insane,
                      .defaultSkin = LevelTableSkin::Wood});
        }
        configs.Get<Infrastructure::SystemSettingsConfig>().ReplaceData(
            R"({"datas": [{"useLevelFiles": true}]})");
        configs.Get<LevelSequenceConfig>().ReplaceData(Order);
        configs.Get<SemiUniqueLevelSequenceConfig>().ReplaceData(ComeAgain);
        Restart();
    }

    void AddLevel(const LevelData& level) {
        assets.Add<LevelData>(LevelKey(level.id),
                              [level]() -> Engine::Task<std::shared_ptr<const LevelData>> {
                                  co_return std::make_shared<const LevelData>(level);
                              });
    }

    void Restart() {
        if (service) service->Save(progress);
        progress = Infrastructure::ProgressFromJson(Infrastructure::ProgressToJson(progress));
        service = std::make_unique<LevelService>(configs, assetProvider, buildInformation);
        service->Load(progress);
        incrementing = service->OnLevelIncremented.Subscribe([this] { ++increments; });
        service->InitializeAsync({}).Result();
    }
    void StartAt(int index) {
        service->Save(progress);
        progress.gameState.levelIdx = index;
        service.reset();
        Restart();
    }
    void Win() {
        service->ScheduleIncrement();
        service->ApplyScheduledAsync({}).Result();
    }

    Engine::LogRecorder log;
    Infrastructure::ConfigProvider configs{Engine::ContentFolder("")};
    Infrastructure::AssetCatalogue assets;
    Infrastructure::AssetProvider assetProvider{assets};
    StandIns::Publisher publisher;
    StandIns::StandInSdk sdk{publisher};
    Infrastructure::SdkService sdkService{sdk};
    Infrastructure::BuildInformationService buildInformation{sdkService, configs};
    Infrastructure::Progress progress;
    std::unique_ptr<LevelService> service;
    Engine::Subscription incrementing;
    int increments = 0;
};

TEST_F(LevelServiceTest, CountsWinsAndLosses) {
    Win();
    service->RegisterLose();
    service->RegisterLose();
    EXPECT_EQ(service->CurrentLevelLoseCount(), 2);
    EXPECT_TRUE(service->HasLoseOnCurrentLevel());
    Win();

    const LevelStatistics& statistics = service->LevelStatistics();
    EXPECT_EQ(service->CurrentLevelNumber(), 3);
    EXPECT_EQ(statistics.firstWinCount, 1);  // the second took three attempts
    EXPECT_EQ(statistics.totalWinCount, 2);
    EXPECT_EQ(statistics.currentWinStreak, 1);
    EXPECT_EQ(statistics.currentLevelLoseCount, 0);
    EXPECT_FALSE(service->HasLoseOnCurrentLevel());
}

TEST_F(LevelServiceTest, AWinCountsOnceThoughTheGameWasKilledBeforeTheNextLevel) {
    service->ScheduleIncrement();
    service->ScheduleIncrement();
    Restart();
    EXPECT_EQ(service->GetCurrentLevelId(), "b");
    EXPECT_EQ(increments, 1);
    Restart();
    EXPECT_EQ(service->GetCurrentLevelId(), "b");
    EXPECT_EQ(increments, 1);
}

TEST_F(LevelServiceTest, AnUnfinishedLevelGoesOnWhateverTheOrderSays) {
    progress.levelSessionState.Open<Features::Level::LevelSessionState>().lastLevelId = "r2";
    Restart();
    EXPECT_EQ(service->GetCurrentLevelData().id, "r2");
    Win();
    EXPECT_EQ(service->GetCurrentLevelData().id, "b");
}

TEST_F(LevelServiceTest, TheFallbackLevelTakesOverWhatCantBePlayed) {
    AddLevel({.id = "broken", .levelJson = "broken", .taskJson = "[40]"});
    AddLevel({.id = "without tasks", .levelJson = LevelUtil::PackLevel({}), .taskJson = "[]"});
    for (const char* id : {"missing", "broken", "without tasks"}) {
        progress.levelSessionState.Open<Features::Level::LevelSessionState>().lastLevelId = id;
        Restart();
        EXPECT_EQ(service->GetCurrentLevelData().id, "fallback") << id;
        EXPECT_EQ(service->GetCurrentLevelId(), id);
        EXPECT_EQ(service->CurrentLevelIndex(), 0);
    }
}

TEST_F(LevelServiceTest, ALevelOfTheRemoteTableReplacesTheFileOfItsName) {
    LevelData faster{.id = "a", .levelJson = LevelUtil::PackLevel({}), .taskJson = "[40]", .time = 30};
    configs.Get<LevelConfig>().ReplaceData(Engine::ToJson(LevelConfiguration::LevelDataConfig{{faster}}));
    Restart();
    EXPECT_EQ(service->GetCurrentLevelData().time, 30);
}

TEST_F(LevelServiceTest, KnownLevelsComeAgainInOtherDress) {
    EXPECT_EQ(service->GetCurrentLevelData().time, 62);
    EXPECT_EQ(service->GetCurrentLevelData().defaultSkin, LevelTableSkin::Wood);

    StartAt(3);
    EXPECT_EQ(service->GetCurrentLevelData().id, "a");
    EXPECT_EQ(service->GetCurrentLevelData().time, 55);  // 62 less 10 %, in steps of five
    EXPECT_EQ(service->GetCurrentLevelData().defaultSkin, LevelTableSkin::Sand);
    EXPECT_EQ(service->GetCurrentLevelData().difficulty, LevelDifficulty::Hard);
    EXPECT_EQ(service->CurrentLevelSequence().blockIndex, 7);
    EXPECT_EQ(service->CurrentConfigTime(), 62);
    EXPECT_FALSE(service->IsSequenceOff());

    Win();
    EXPECT_EQ(service->GetCurrentLevelData().time, 90);
}

TEST_F(LevelServiceTest, TheEndlessRestKeepsItsRhythmAndNoRestartDealsItAnew) {
    std::vector<std::string> played[2];
    for (int run = 0; run < 2; ++run) {
        StartAt(5);
        for (int i = 0; i < 40; ++i) {
            EXPECT_TRUE(service->IsSequenceOff());
            played[run].push_back(service->GetCurrentLevelData().id);
            EXPECT_EQ(played[run].back() == "hard", service->CurrentLevelIndex() % 4 == 2) << i;
            Win();
            if (run == 1) Restart();
        }
    }
    EXPECT_EQ(played[0], played[1]);
}

TEST_F(LevelServiceTest, ADifficultyWithoutLevelsSpoilsNoOther) {
    configs.Get<LevelSequenceConfig>().ReplaceData(R"({
        "randomLevelsRules": [{"id": "hard", "ld": 1}], "randomLevelsDifficultySequence": [0, 1],
        "fallbackLevel": [{"id": "fallback"}]})");
    StartAt(4);
    EXPECT_EQ(service->GetCurrentLevelData().id, "fallback");
    Win();
    EXPECT_EQ(service->GetCurrentLevelData().id, "hard");
}

TEST_F(LevelServiceTest, NewLevelsStartWhereThePlayerIsWhenTheyArrive) {
    const std::string news =
        R"(, "newVersionRules": [{"id": "new1"}, null, {"id": "new2"}, {"id": "new3"}]})";
    StartAt(5);
    std::string order = Order;
    configs.Get<LevelSequenceConfig>().ReplaceData(order.substr(0, order.size() - 1) + news);
    Win();  // to 6: the list starts at its third position, so that the rhythm of four holds
    EXPECT_EQ(service->GetCurrentLevelData().id, "new2");
    EXPECT_EQ(service->GetCurrentLevelData().time, 62);
    Win();
    EXPECT_EQ(service->GetCurrentLevelData().id, "new3");
    Restart();
    EXPECT_EQ(service->GetCurrentLevelData().id, "new3");
    Win();
    EXPECT_EQ(service->CurrentLevelSequence().block, LevelBlock::Random);
}

TEST(LevelOrder, TimesGoInStepsOfFive) {
    struct Case {
        float time, reducePercent, override, expected;
    };
    for (auto [time, reducePercent, override, expected] :
         {Case{62, 0, -1, 60}, Case{63, 0, -1, 65}, Case{60, 10, -1, 55}, Case{45, 10, -1, 40},
          Case{45, 10, 90, 90}}) {
        CurrentLevelSequenceInfo choice{.timeReducePercent = reducePercent, .timeOverride = override};
        EXPECT_EQ(choice.AdjustTime(time), expected) << time;
    }
}

TEST(SeededRandom, DrawsTheSameEverywhere) {
    SeededRandom random(12345);
    int first = random.Next(0, INT32_MAX), second = random.Next(0, INT32_MAX);
    EXPECT_THAT((std::vector{first, second}), ElementsAre(143337951, 150666398));
}

// Every level of the pool comes, and none is back before 50 others, also where the pool begins.
TEST(ShippedTables, TheEndlessRestIsRich) {
    Infrastructure::ConfigProvider configs(Engine::ContentFolder::BesideProgram());
    const LevelOrder order(configs);
    std::map<std::string, int> lastPlayed;
    std::set<std::string> endless;
    for (int index = 0; index < 700; ++index) {
        const std::string id = order.Choose(index, "", {}).id;
        if (order.IsSequenceOff(index)) {
            if (auto before = lastPlayed.find(id); before != lastPlayed.end())
                EXPECT_GT(index - before->second, 50) << id << " at index " << index;
            endless.insert(id);
        }
        lastPlayed[id] = index;
    }
    EXPECT_EQ(endless.size(), order.Lists().RandomLevelRules().size());
}

// A name that is spelt wrong would play the fallback level.
TEST(ShippedTables, EveryLevelOfTheOrderExists) {
    Engine::ContentFolder content = Engine::ContentFolder::BesideProgram();
    Infrastructure::ConfigProvider configs(content);
    Infrastructure::AssetCatalogue assets;
    AddLevelAssets(assets, content, nullptr);
    Infrastructure::AssetProvider provider(assets);
    std::vector<std::string> ids = configs.Get<LevelSequenceConfig>().GetAllLevelsIds();
    for (const auto& row : configs.Get<SemiUniqueLevelSequenceConfig>().Rules()) ids.push_back(row.levelId);
    for (const std::string& id : ids)
        EXPECT_EQ(provider.AddressableLoadAssetAsync<LevelData>(LevelKey(id)).Result()->id, id);
}

}  // namespace
}  // namespace Features::Level
