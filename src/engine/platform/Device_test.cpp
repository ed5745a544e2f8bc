#include "engine/platform/Device.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace Engine {
namespace {

TEST(Device, ADataFolderIsMadeWhereItCanBeAndRefusedInOneLineWhereNot) {
    std::filesystem::path root = std::filesystem::path(testing::TempDir()) / "device_test";
    std::filesystem::remove_all(root);
    std::string folder = root / "a" / "b";
    PrepareDataFolder(folder);
    EXPECT_TRUE(std::filesystem::is_directory(folder));
    EXPECT_TRUE(std::filesystem::is_empty(folder));
    {
        FolderLock mine(folder);
        EXPECT_THROW(FolderLock(folder).~FolderLock(), DeviceError);
    }
    FolderLock next(folder);

    std::ofstream(root / "file") << "x";
    try {
        PrepareDataFolder(root / "file" / "below");
        FAIL() << "a folder below a file";
    } catch (const DeviceError& error) {
        EXPECT_THAT(error.what(),
                    testing::AllOf(testing::HasSubstr("file/below"), testing::Not(testing::HasSubstr("\n"))));
    }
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
