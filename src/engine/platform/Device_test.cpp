#include "engine/platform/Device.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace Engine {
namespace {

TEST(Device, ADataFolderIsMadeWhereItCanBeAndServesOneGameAtATime) {
    std::filesystem::path root = std::filesystem::path(testing::TempDir()) / "device_test";
    std::filesystem::remove_all(root);
    std::string folder = root / "a" / "b";
    EXPECT_TRUE(PrepareDataFolder(folder));
    EXPECT_TRUE(std::filesystem::is_directory(folder));
    EXPECT_TRUE(std::filesystem::is_empty(folder));
    {
        FolderLock mine(folder);
        try {
            FolderLock second(folder);
            FAIL() << "two games in one folder";
        } catch (const DeviceError& error) {
            EXPECT_THAT(error.what(),
                        testing::AllOf(testing::HasSubstr("a/b"), testing::Not(testing::HasSubstr("\n"))));
        }
    }
    FolderLock next(folder);

    std::ofstream(root / "file") << "x";
    EXPECT_FALSE(PrepareDataFolder(root / "file" / "below"));
    FolderLock nothingToKeep(root / "file" / "below");
    std::filesystem::remove_all(root);
}

TEST(Device, TheIdIsStableAndEachApplicationsOwn) {
    std::string id = ReadDeviceInfo("one").id;
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(id, ReadDeviceInfo("one").id);
    EXPECT_NE(id, ReadDeviceInfo("two").id);
}

}  // namespace
}  // namespace Engine
