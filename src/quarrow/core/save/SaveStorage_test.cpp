#include "quarrow/core/save/SaveStorage.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/gameplay/level_service/LevelSessionState.h"

namespace Infrastructure {
namespace {

// A disk in memory that dies after a number of operations; a written file takes up to three.
class FragileFiles final : public Engine::Files {
public:
    std::map<std::string, std::string> files;
    int operationsLeft = 1000;
    std::string unreadable;  // there is such a file, and the disk won't give it

    bool Exists(const std::string& path) const override { return files.contains(path); }
    std::vector<std::string> List(std::string_view) const override { return {}; }
    std::optional<std::string> Read(const std::string& path) const override {
        if (path == unreadable) throw std::runtime_error("bad block");
        auto found = files.find(path);
        return found == files.end() ? std::nullopt : std::optional(found->second);
    }
    void Write(const std::string& path, std::string_view text, const std::string& backup) override {
        Step();
        if (!backup.empty() && Exists(path)) {
            Step();
            files[backup] = std::move(files[path]);
            files.erase(path);
        }
        Step();
        files[path] = text;
    }
    void Delete(const std::string& path) override {
        Step();
        files.erase(path);
    }

private:
    void Step() {
        if (operationsLeft-- <= 0) throw std::runtime_error("disk full");
    }
};

class SaveStorageTest : public testing::Test {
protected:
    std::unique_ptr<SaveStorage> Start() {
        auto storage = std::make_unique<SaveStorage>(files, SaveStorage::Settings{"a seed"}, reset);
        storage->Initialize();
        return storage;
    }
    int LevelAfterRestart() { return Start()->GetProgress().gameState.levelIdx; }
    void SaveLevel(SaveStorage& storage, int level) {
        storage.GetProgress().gameState.levelIdx = level;
        storage.Save();
    }
    FragileFiles files;
    SoftResetEvent reset;
    Engine::LogRecorder log;
};

TEST_F(SaveStorageTest, NeverLosesMoreThanTheSaveThatFailed) {
    for (int operations = 0; operations < 4; ++operations) {
        files.files.clear();
        files.operationsLeft = 1000;
        auto storage = Start();
        SaveLevel(*storage, 1);
        SaveLevel(*storage, 2);
        files.operationsLeft = operations;
        storage->GetProgress().gameState.levelIdx = 3;
        bool saved = storage->Save();
        EXPECT_EQ(saved, operations == 3);
        EXPECT_EQ(LevelAfterRestart(), saved ? 3 : 2) << operations;
    }
}

TEST_F(SaveStorageTest, ADamagedFileGivesWayToItsBackupAndNeverReplacesIt) {
    const std::string main = "saves/main.json", backup = "saves/main.json_backup";
    auto storage = Start();
    SaveLevel(*storage, 1);
    SaveLevel(*storage, 2);
    const std::string good = files.files[main];
    const std::string wrongKey = SaveCipher("another seed").Encrypt(ProgressToJson({}));
    const std::string noJson = SaveCipher("a seed").Encrypt("{\"gameState\": this is no JSON at all, sorry}");
    for (const std::string& damaged :
         {std::string(), std::string(40, 'x'), wrongKey, noJson, good.substr(0, good.size() / 2)}) {
        files.files[main] = damaged;
        auto restarted = Start();
        EXPECT_EQ(restarted->GetProgress().gameState.levelIdx, 1) << damaged;
        SaveLevel(*restarted, 5);
        files.files[main].clear();
        EXPECT_EQ(LevelAfterRestart(), 1) << damaged;
    }
    files.unreadable = main;
    SaveLevel(*Start(), 5);
    files.unreadable.clear();
    EXPECT_EQ(LevelAfterRestart(), 5);
    files.files.erase(main);
    EXPECT_EQ(LevelAfterRestart(), 1);
    files.files.erase(backup);
    EXPECT_EQ(LevelAfterRestart(), 0);
}

TEST_F(SaveStorageTest, TheRecordKeepsItsKeysAndDefaults) {
    Progress fresh;
    fresh.levelSessionState.Open<Features::Level::LevelSessionState>();
    std::string json = ProgressToJson(fresh);
    for (const char* key : {"\"appState\"", "\"lvlSes\":{", "\"ppd\":null", "\"gcis\":{}",
                            "\"currencies\":null", "\"dt\":{}", "\"tc\":{\"s\":[]}"}) {
        EXPECT_NE(json.find(key), std::string::npos) << key << " in " << json;
    }
    Progress old = ProgressFromJson(
        R"({"appState":{"launchCount":3,"tc":{"s":[{"nrd":1704067200,"ct":1}]}},"newer":1})");
    EXPECT_EQ(old.appState.launchCount, 3);
    EXPECT_EQ(old.appState.totalActiveSeconds, 0);
    EXPECT_EQ(old.appState.timeCycle.states.at(0).nextResetDate, Engine::DateTime(2024, 1, 1));
}

TEST_F(SaveStorageTest, ApplyingAForeignRecordRestartsOnlyWhenItFits) {
    int resets = 0;
    auto heard = reset.Subscribe([&](CloudCopy copy) { resets += copy == CloudCopy::Delete; });
    auto storage = Start();
    SaveLevel(*storage, 4);
    EXPECT_FALSE(storage->ApplyProgress("no record", false, true));
    EXPECT_FALSE(storage->ApplyProgress("no record", true, true));
    EXPECT_EQ(LevelAfterRestart(), 4);
    EXPECT_TRUE(storage->ApplyProgress(R"({"gameState":{"levelIdx":9}})", false, true));
    EXPECT_EQ(LevelAfterRestart(), 9);
    EXPECT_EQ(resets, 1);
}

TEST_F(SaveStorageTest, AResetLeavesEverySectionWhereItsServiceHoldsIt) {
    auto storage = Start();
    auto open = [&]() -> auto& {
        return storage->GetProgress().levelSessionState.Open<Features::Level::LevelSessionState>();
    };
    auto* session = &open();
    session->lastLevelNumber = 12;
    storage->ResetProgress();
    EXPECT_EQ(&open(), session);
    EXPECT_EQ(session->lastLevelNumber, -1);
}

TEST_F(SaveStorageTest, ADeveloperCanReadAndChangeAFile) {
    SaveLevel(*Start(), 4);
    JsonFileSaveLoader loader(files, "a seed");
    ASSERT_TRUE(loader.DecryptFile("main.json", "plain.json"));
    std::string& plain = files.files["saves/plain.json"];
    size_t level = plain.find("\"levelIdx\":4");
    ASSERT_NE(level, std::string::npos) << plain;
    plain[level + 11] = '8';
    ASSERT_TRUE(loader.EncryptFile("plain.json", "main.json"));
    EXPECT_EQ(LevelAfterRestart(), 8);
    EXPECT_FALSE(loader.DecryptFile("nothing.json", "main.json"));
    EXPECT_EQ(LevelAfterRestart(), 8);
}

// A feature's section that holds nothing isn't written; the file before must not bring back what it held.
TEST_F(SaveStorageTest, AFeaturesSectionThatIsAsNewAgainStaysSo) {
    struct Basket {
        std::vector<int> apples;
        static constexpr auto Fields() { return Engine::FieldList(Engine::Field("a", &Basket::apples)); }
    };
    auto basket = [](SaveStorage& storage) -> Basket& {
        return storage.GetProgress().features["basket"].Open<Basket>();
    };
    auto storage = Start();
    basket(*storage).apples = {1, 2};
    storage->Save();
    storage = Start();
    EXPECT_EQ(basket(*storage).apples.size(), 2u);
    basket(*storage).apples.clear();
    storage->Save();
    EXPECT_EQ(ProgressToJson(storage->GetProgress()).find("features"), std::string::npos);
    EXPECT_TRUE(basket(*Start()).apples.empty());
}

// What a build can't read of one feature costs neither the others nor what the backup still has of that one.
TEST_F(SaveStorageTest, OneSectionThatDoesNotFitIsTakenFromTheBackup) {
    struct Rover {
        int distance = 0;
        static constexpr auto Fields() { return Engine::FieldList(Engine::Field("d", &Rover::distance)); }
    };
    auto save = [&](int level, std::string_view rover) {
        auto storage = Start();
        storage->GetProgress() = ProgressFromJson(
            fmt::format(R"({{"gameState":{{"levelIdx":{}}},"features":{{"rover":{}}}}})", level, rover));
        storage->Save();
    };
    auto distance = [](SaveStorage& storage) {
        return storage.GetProgress().features["rover"].Open<Rover>().distance;
    };
    save(1, R"({"d":5})");
    save(2, R"({"d":"far"})");
    auto restarted = Start();
    EXPECT_EQ(restarted->GetProgress().gameState.levelIdx, 2);
    EXPECT_EQ(distance(*restarted), 5);
    EXPECT_TRUE(log.Contains("Rover doesn't fit")) << log.Take();

    save(3, R"({"d":"far"})");
    save(4, R"({"d":"far"})");
    EXPECT_EQ(distance(*Start()), 0);
}

TEST_F(SaveStorageTest, AFeatureThatOpensAnothersSectionIsToldOfItsOwn) {
    struct Tower {
        int height = 3;
        static constexpr auto Fields() { return Engine::FieldList(Engine::Field("h", &Tower::height)); }
    };
    struct Copied {
        int height = 5;
        static constexpr auto Fields() { return Engine::FieldList(Engine::Field("h", &Copied::height)); }
    };
    auto storage = Start();
    Section& section = storage->GetProgress().features["tower"];
    section.Open<Tower>().height = 4;
    section.Open<Copied>().height = 6;
    EXPECT_EQ(section.Open<Tower>().height, 4);
    EXPECT_TRUE(log.Contains("progress.features")) << log.Take();
}

// Players keep their progress through every change of the code.
TEST_F(SaveStorageTest, ReadsFilesOfEarlierBuilds) {
    files.files["saves/main.json"] =
        "APlkxq3GMwFdrPEL7WnDGg==.pP0W7Bw66ix/yGISyWwSI6PzZPk5O2APVEoImvjldL/"
        "qLHz7dkRK+gID46/PuGwcQJULaj+vvko87lKU87dqAw==";
    EXPECT_EQ(LevelAfterRestart(), 7);
}

TEST(SaveCipher, KeepsEveryCharacterAndUsesAFreshVector) {
    SaveCipher cipher("seed");
    const std::string text = "Grüße, 日本 and \U0001F369";
    std::string first = cipher.Encrypt(text);
    EXPECT_NE(first, cipher.Encrypt(text));
    EXPECT_EQ(cipher.Decrypt(first), text);
}

}  // namespace
}  // namespace Infrastructure
