#include "quarrow/toolkit/assets/RemoteContent.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/platform/Files.h"
#include "engine/tasks/TaskLoop.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/config/SystemSettingsConfig.h"
#include "quarrow/toolkit/assets/AssetDownload.h"
#include "stand_ins/game_server/ContentServer.h"

namespace Infrastructure {
namespace {

using namespace Engine;

std::string NewFolder() {
    std::string folder = (std::filesystem::temp_directory_path() / "quarrow-content-XXXXXX").string();
    return mkdtemp(folder.data());
}

struct RemoteContentTest : testing::Test {
    ~RemoteContentTest() override {
        for (const std::string& folder : {server, device, shipped}) std::filesystem::remove_all(folder);
    }
    // As the game does at its start. Returns what the game reads then.
    std::string Start() {
        auto files = FilesInFolder(device);
        RemoteContent remote(network, *files, clock);
        return StartWith(remote);
    }
    std::string StartWith(RemoteContent& remote) {
        reporter.Reset();
        AddressableAssetDownloadServiceLabeled service(remote, reporter, configs);
        Finish(service.InitializeAsync({}));
        return LevelOne();
    }
    // The player wants to play it now. Returns the seconds that they wait.
    double AskFor(RemoteContent& remote) {
        const double start = clock.UnscaledTime();
        try {
            if (!content.Has("levels/one.json")) Finish(remote.FetchMissingAsync("levels/one.json"));
        } catch (const std::exception&) {
            // Another level takes its place.
        }
        return clock.UnscaledTime() - start;
    }
    std::string LevelOne() const { return content.TryReadText("levels/one.json").value_or("nothing"); }
    void Finish(Task<> task) {
        for (int i = 0; i < 100 && !task.IsDone(); ++i) {
            clock.BeginFrame(0.1f);
            loop.Tick();
        }
        task.Result();
    }

    FrameClock clock;
    TaskLoop loop{clock};
    LogRecorder log;
    std::string server = NewFolder(), device = NewFolder(), shipped = NewFolder();
    std::unique_ptr<Files> published = FilesInFolder(server);
    int requests = 0;
    std::string damage;   // joined to every file on its way
    std::string refused;  // the server has no answer for this path but an error
    LocalNetwork network{[this](const HttpRequest& request) {
        ++requests;
        LocalAnswer answer = StandIns::ContentServer(server).Handle(request);
        if (!request.url.ends_with("catalog.json")) answer.body += damage;
        if (!refused.empty() && request.url.ends_with(refused)) answer.status = 503;
        return answer;
    }};
    AssetDownloadReporter reporter;
    ContentFolder content = [this] {
        ContentFolder folder(shipped);
        folder.SetUpdates(device + "/" + RemoteContent::Folder);
        return folder;
    }();
    ConfigProvider configs{content};
};

TEST_F(RemoteContentTest, ReplacesWhatShippedAsLongAsTheServerListsIt) {
    FilesInFolder(shipped)->Write("levels/one.json", "shipped");
    EXPECT_EQ(Start(), "shipped");
    published->Write("levels/one.json", "better");
    published->Write("levels/new & two.json", "another");
    std::vector<float> progress;
    Subscription reports =
        reporter.ProgressUpdated.Subscribe([&] { progress.push_back(reporter.Progress()); });
    EXPECT_EQ(Start(), "better");
    ASSERT_EQ(progress.size(), 2u);
    EXPECT_EQ(progress.back(), 1);
    EXPECT_EQ(reporter.Progress(), 0);

    // Nothing is loaded twice, and without a network the copy on the device serves.
    requests = 0;
    EXPECT_EQ(Start(), "better");
    EXPECT_EQ(requests, 1);
    network.SetReachable(false);
    EXPECT_EQ(Start(), "better");
    network.SetReachable(true);
    published->Delete("levels/one.json");
    EXPECT_EQ(Start(), "shipped");
}

TEST_F(RemoteContentTest, ADamagedFileIsRefusedAndTheGameStarts) {
    FilesInFolder(shipped)->Write("levels/one.json", "shipped");
    published->Write("levels/one.json", "better");
    damage = "!";
    EXPECT_EQ(Start(), "shipped");
    EXPECT_TRUE(log.Contains("Error while downloading catalog dependencies"));
    damage = "";
    EXPECT_EQ(Start(), "better");
}

TEST_F(RemoteContentTest, AFileStaysUntilItsNextVersionIsThere) {
    FilesInFolder(shipped)->Write("levels/one.json", "shipped");
    published->Write("levels/one.json", "first");
    EXPECT_EQ(Start(), "first");
    published->Write("levels/one.json", "second");
    damage = "!";
    EXPECT_EQ(Start(), "first");
    damage = "";
    EXPECT_EQ(Start(), "second");
    requests = 0;
    EXPECT_EQ(Start(), "second");
    EXPECT_EQ(requests, 1) << "the list alone";
}

TEST_F(RemoteContentTest, AFileThatIsRefusedKeepsNoOtherAway) {
    for (const char* name : {"levels/a.json", "levels/one.json", "levels/z.json"})
        published->Write(name, "new");
    refused = "a.json";
    EXPECT_EQ(Start(), "new");
    EXPECT_TRUE(content.Has("levels/z.json"));
    EXPECT_TRUE(log.Contains("levels/a.json"));
}

// Nothing on it can be changed after so many changes.
struct FillingDisk final : Files {
    FillingDisk(const std::string& folder, int left) : files(FilesInFolder(folder)), changesLeft(left) {}
    bool Exists(const std::string& path) const override { return files->Exists(path); }
    std::vector<std::string> List(std::string_view name) const override { return files->List(name); }
    std::optional<std::string> Read(const std::string& path) const override { return files->Read(path); }
    void Write(const std::string& path, std::string_view text, const std::string& backup) override {
        Change().Write(path, text, backup);
    }
    void Delete(const std::string& path) override { Change().Delete(path); }
    uint64_t FreeBytes() const override { return freeBytes; }
    Files& Change() {
        if (changesLeft-- <= 0) throw std::runtime_error("full");
        return *files;
    }
    std::unique_ptr<Files> files;
    int changesLeft;
    uint64_t freeBytes = 1 << 30;
};

TEST_F(RemoteContentTest, ADiskThatFillsUpAtAnyMomentCostsNoFile) {
    bool isFull = true;
    for (int changes = 0; isFull; ++changes) {
        SCOPED_TRACE(changes);
        published->Write("levels/one.json", "first");
        published->Write("levels/withdrawn.json", "old");
        EXPECT_EQ(Start(), "first");
        published->Write("levels/one.json", "second");
        published->Write("levels/three.json", "new");
        published->Delete("levels/withdrawn.json");
        {
            FillingDisk disk(device, changes);
            RemoteContent remote(network, disk, clock);
            const std::string level = StartWith(remote);
            EXPECT_TRUE(level == "first" || level == "second") << level;
            isFull = disk.changesLeft < 0;
        }
        // The player has made room.
        EXPECT_EQ(Start(), "second");
        EXPECT_TRUE(content.Has("levels/three.json"));
        EXPECT_FALSE(content.Has("levels/withdrawn.json"));
        published->Delete("levels/three.json");
    }
}

TEST_F(RemoteContentTest, TheLastRoomIsLeftToTheSavedGame) {
    published->Write("levels/big.json", std::string(2 << 20, 'x'));
    published->Write("levels/one.json", "small");
    FillingDisk disk(device, 100);
    RemoteContent remote(network, disk, clock);
    disk.freeBytes = 3 << 20;
    EXPECT_EQ(StartWith(remote), "small");
    EXPECT_FALSE(content.Has("levels/big.json"));
}

// Without its list the game still knows what lies there: whole files stay, half ones make room.
TEST_F(RemoteContentTest, ATornListForgetsNoFile) {
    published->Write("levels/one.json", "better");
    published->Write("levels/withdrawn.json", "old");
    EXPECT_EQ(Start(), "better");
    auto files = FilesInFolder(device);
    files->Write("quarrow-content.json", R"({"files":[{"path":"lev)");
    files->Write("quarrow-content/levels/half.json", "ha");
    published->Write("levels/half.json", "half no more");
    published->Delete("levels/withdrawn.json");
    refused = "half.json";
    requests = 0;
    EXPECT_EQ(Start(), "better");
    EXPECT_EQ(requests, 2) << "the list, and the half file's other half";
    EXPECT_FALSE(content.Has("levels/withdrawn.json"));
    EXPECT_FALSE(content.Has("levels/half.json"));
}

TEST_F(RemoteContentTest, NoFileLandsOutsideItsFolder) {
    LocalNetwork wicked([](const HttpRequest& request) {
        LocalAnswer answer;
        answer.status = 200;
        answer.body = request.url.ends_with("catalog.json")
                          ? R"({"files":[{"path":"../save","size":1,"sha256":"","labels":["remote"]}]})"
                          : "x";
        return answer;
    });
    auto files = FilesInFolder(device);
    RemoteContent remote(wicked, *files, clock);
    StartWith(remote);
    EXPECT_EQ(remote.GetDownloadSize("remote"), 0);
    EXPECT_FALSE(files->Exists("save"));
}

// A file that isn't labelled comes when it is asked for, and so does its next version.
TEST_F(RemoteContentTest, AFileOnDemandIsRenewedToo) {
    LocalNetwork unlabelled([this](const HttpRequest& request) {
        LocalAnswer answer = StandIns::ContentServer(server).Handle(request);
        if (request.url.ends_with("catalog.json"))
            while (answer.body.find("\"remote\"") != answer.body.npos)
                answer.body.replace(answer.body.find("\"remote\""), 8, "");
        return answer;
    });
    auto files = FilesInFolder(device);
    auto play = [&] {
        RemoteContent remote(unlabelled, *files, clock);
        StartWith(remote);
        AskFor(remote);
        return LevelOne();
    };
    published->Write("levels/one.json", "first");
    EXPECT_EQ(play(), "first");
    published->Write("levels/one.json", "second");
    EXPECT_EQ(play(), "second");
}

// Phones keep a game open for days, and begin in a lift.
TEST_F(RemoteContentTest, ALevelThatIsPublishedWhileTheGameRunsIsFound) {
    auto files = FilesInFolder(device);
    RemoteContent remote(network, *files, clock);
    network.SetFarEnd({.mood = FarEnd::Mood::Silent});
    EXPECT_EQ(StartWith(remote), "nothing");
    published->Write("levels/one.json", "new");
    EXPECT_LT(AskFor(remote), 0.2) << "the start has just waited for the same server";
    clock.BeginFrame(10);
    EXPECT_NEAR(AskFor(remote), 3, 0.2);
    clock.BeginFrame(10);
    network.SetFarEnd({});
    AskFor(remote);
    EXPECT_EQ(LevelOne(), "new");
}

TEST_F(RemoteContentTest, ALevelThatIsPublishedAnewWhileTheGameRunsIsFound) {
    published->Write("levels/one.json", "first");
    auto files = FilesInFolder(device);
    RemoteContent remote(network, *files, clock);
    refused = "one.json";
    StartWith(remote);
    refused = "";
    published->Write("levels/one.json", "second");
    clock.BeginFrame(60);
    AskFor(remote);
    EXPECT_EQ(LevelOne(), "second");
}

}  // namespace
}  // namespace Infrastructure
