#include "engine/assets/Atlas.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

namespace Engine {
namespace {

class AtlasTest : public testing::Test {
protected:
    AtlasTest() { std::filesystem::create_directories(folder_); }
    ~AtlasTest() override { std::filesystem::remove_all(folder_); }

    Atlas Read(const std::string& index) {
        std::ofstream(folder_ / "index") << index;
        return Atlas(ContentFolder(folder_.string()), "index");
    }

    std::filesystem::path folder_ = std::filesystem::path(testing::TempDir()) / "quarrow_atlas_test";
};

TEST_F(AtlasTest, FindsPicturesOnTheirPages) {
    const std::vector<uint8_t> page = Pack(Picture(8, 4)).blocks;
    std::ofstream(folder_ / "b.picture", std::ios::binary)
        .write(reinterpret_cast<const char*>(page.data()), page.size());
    const Atlas atlas = Read(
        "page a.picture 64 64\ncoin 0 32 32 32\npage b.picture 8 4\nlife 4 0 4 4\n"
        "page b.picture 8 8\n");
    ASSERT_NE(atlas.Find("life"), nullptr);
    EXPECT_EQ(atlas.Find("life")->page, 1);
    EXPECT_EQ(atlas.Find("coin")->area, (Rect{{0, 32}, {32, 32}}));
    EXPECT_EQ(atlas.Find("lock"), nullptr);
    EXPECT_EQ(atlas.LoadPage(1).width, 8);
    EXPECT_THROW(atlas.LoadPage(0), std::runtime_error) << "there is no such file";
    EXPECT_THROW(atlas.LoadPage(2), AtlasError) << "the file is too short";
}

TEST_F(AtlasTest, RefusesAnIndexThatMakesNoSense) {
    for (const char* index : {"coin 0 0 8 8\n", "page a.png 64\n", "page a.png 8 8\ncoin 0 0 8\n",
                              "page a.png 8 8\ncoin 4 0 8 8\n", "page a.png 8 8\ncoin -1 0 8 8\n"}) {
        EXPECT_THROW(Read(index), AtlasError) << index;
    }
}

}  // namespace
}  // namespace Engine
