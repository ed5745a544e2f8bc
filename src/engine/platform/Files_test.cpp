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

TEST(Files, AFullDiskCostsNeitherTheOldTextNorTheLastRoom) {
    std::string folder = (std::filesystem::temp_directory_path() / "quarrow-files-XXXXXX").string();
    ASSERT_TRUE(mkdtemp(folder.data()));
    auto files = FilesInFolder(folder);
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
    std::filesystem::remove_all(folder);
}

}  // namespace
}  // namespace Engine
