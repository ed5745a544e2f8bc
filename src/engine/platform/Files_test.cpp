#include "engine/platform/Files.h"

#include <gtest/gtest.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>

namespace Engine {
namespace {

// From a certain size on no file can grow, as on a disk that is full.
class FullDisk {
public:
    explicit FullDisk(rlim_t room) : handler_(std::signal(SIGXFSZ, SIG_IGN)) {
        ::getrlimit(RLIMIT_FSIZE, &before_);
        const rlimit full{room, before_.rlim_max};
        ::setrlimit(RLIMIT_FSIZE, &full);
    }
    ~FullDisk() {
        ::setrlimit(RLIMIT_FSIZE, &before_);
        std::signal(SIGXFSZ, handler_);
    }

private:
    void (*handler_)(int);
    rlimit before_{};
};

// Folders of their own, which go with the test.
class FilesTest : public testing::Test {
protected:
    ~FilesTest() override {
        std::filesystem::remove_all(folder);
        std::filesystem::remove_all(otherDisk);
    }
    static std::string Make(std::string folder) { return mkdtemp(folder.data()) ? folder : ""; }

    std::string folder = Make(testing::TempDir() + "quarrow-files-XXXXXX");
    std::string otherDisk = Make("/dev/shm/quarrow-files-XXXXXX");
    std::unique_ptr<Files> files = FilesInFolder(folder);
};

TEST_F(FilesTest, AFullDiskCostsNeitherTheOldTextNorTheLastRoom) {
    files->Write("saves/one", "first");
    {
        const FullDisk full(100);
        EXPECT_THROW(files->Write("saves/one", std::string(1000, 'x'), "saves/one_before"),
                     std::runtime_error);
        EXPECT_THROW(files->Write("saves/two", std::string(1000, 'x')), std::runtime_error);
        EXPECT_EQ(files->Read("saves/one"), "first");
        files->Write("saves/one", "second", "saves/one_before");
    }
    EXPECT_EQ(files->Read("saves/one"), "second");
    EXPECT_EQ(files->Read("saves/one_before"), "first");
    EXPECT_EQ(files->List(""), (std::vector<std::string>{"saves/one", "saves/one_before"}))
        << "no half file is left";
}

TEST_F(FilesTest, AFolderMayBeALinkToAnotherDisk) {
    if (otherDisk.empty()) GTEST_SKIP() << "there is no other disk";
    std::filesystem::create_directory_symlink(otherDisk, folder + "/saves");
    for (const char* text : {"first", "second"}) files->Write("saves/one", text, "saves/one_before");
    EXPECT_EQ(files->Read("saves/one"), "second");
    EXPECT_EQ(files->Read("saves/one_before"), "first");
}

TEST_F(FilesTest, WhatAKilledProgramWasWritingIsGoneAtTheNextStart) {
    for (const char* left : {"levels/one.json", "levels/one.json.unfinished-write"})
        files->Write(left, "text");
    EXPECT_EQ(FilesInFolder(folder)->List(""), std::vector<std::string>{"levels/one.json"});
}

}  // namespace
}  // namespace Engine
