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
        RemoteContent remote(network, *files);
        return StartWith(remote);
    }
    std::string StartWith(RemoteContent& remote) {
        reporter.Reset();
        AddressableAssetDownloadServiceLabeled service(remote, reporter, configs);
        Task<> start = service.InitializeAsync({});
        for (int i = 0; i < 100 && !start.IsDone(); ++i) {
            clock.BeginFrame(0.1f);
            loop.Tick();
        }
        start.Result();
        return content.TryReadText("levels/one.json").value_or("nothing");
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

TEST_F(RemoteContentTest, TheGameStartsFromADiskThatCanNotBeWritten) {
    published->Write("levels/one.json", "better");
    EXPECT_EQ(Start(), "better");
    published->Delete("levels/one.json");
    published->Write("levels/two.json", "new");

    struct FullDisk final : Files {
        explicit FullDisk(const std::string& folder) : files(FilesInFolder(folder)) {}
        bool Exists(const std::string& path) const override { return files->Exists(path); }
        std::vector<std::string> List(std::string_view name) const override { return files->List(name); }
        std::optional<std::string> Read(const std::string& path) const override { return files->Read(path); }
        void Write(const std::string&, std::string_view) override { throw std::runtime_error("full"); }
        void Move(const std::string&, const std::string&) override { throw std::runtime_error("full"); }
        void Delete(const std::string&) override { throw std::runtime_error("full"); }
        std::unique_ptr<Files> files;
    } disk(device);
    RemoteContent remote(network, disk);
    EXPECT_EQ(StartWith(remote), "better");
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
    RemoteContent remote(wicked, *files);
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
        RemoteContent remote(unlabelled, *files);
        StartWith(remote);
        // As LevelAssets does.
        if (!content.Has("levels/one.json")) {
            Task<> fetch = remote.FetchMissingAsync("levels/one.json");
            for (int i = 0; i < 100 && !fetch.IsDone(); ++i) {
                clock.BeginFrame(0.1f);
                loop.Tick();
            }
        }
        return content.TryReadText("levels/one.json").value_or("nothing");
    };
    published->Write("levels/one.json", "first");
    EXPECT_EQ(play(), "first");
    published->Write("levels/one.json", "second");
    EXPECT_EQ(play(), "second");
}

}  // namespace
}  // namespace Infrastructure
