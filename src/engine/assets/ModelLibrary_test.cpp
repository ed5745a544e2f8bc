#include "engine/assets/ModelLibrary.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

std::vector<uint8_t> LibraryFile(uint16_t lastIndex) {
    Mesh mesh;
    mesh.vertices = {
        {{0, 0, 0}, {0, 1, 0}, {0, 1}}, {{1, 0, 0}, {0, 1, 0}, {1, 1}}, {{0, 0, 1}, {0, 1, 0}, {0, 0}}};
    mesh.indices = {0, 1, lastIndex};
    mesh.upperIndices = 3;
    mesh.upperVertices = 3;
    Model model;
    model.name = "Leaf";
    model.levels = {mesh, mesh};
    model.hull = {{0, 0, 0}, {1, 0, 0}, {0, 0, 1}};
    model.extent = {1, 0, 1};
    model.size = 0.5f;
    Picture skin(4, 4);
    std::ranges::fill(skin.rgba, uint8_t{255});
    const std::vector<std::vector<uint8_t>> skins{EncodeWebp(skin, 100)};
    return EncodeModelLibrary(std::span(&model, 1), 4, skins);
}

TEST(ModelLibrary, GivesBackWhatWasWritten) {
    ModelLibrary library = ModelLibrary(LibraryFile(2), "leaves");
    const Model* leaf = library.Find("Leaf");
    ASSERT_NE(leaf, nullptr);
    EXPECT_EQ(library.Find("Twig"), nullptr);
    EXPECT_EQ(leaf->size, 0.5f);
    EXPECT_EQ(leaf->hull.size(), 3u);
    ASSERT_EQ(leaf->levels.size(), 2u);
    EXPECT_EQ(leaf->levels[1].vertices[1].position, Vec3(1, 0, 0));
    EXPECT_EQ(leaf->levels[1].indices, (std::vector<uint16_t>{0, 1, 2}));
    EXPECT_EQ(library.Skin(leaf->textureLayer).rgba, std::vector<uint8_t>(64, 255));
}

TEST(ModelLibrary, RefusesEveryBrokenFile) {
    const std::vector<uint8_t> file = LibraryFile(2);
    for (size_t length = 0; length < file.size(); ++length) {
        EXPECT_THROW(
            ModelLibrary({file.begin(), file.begin() + static_cast<std::ptrdiff_t>(length)}, "short"),
            ModelLibraryError)
            << length;
    }
    EXPECT_THROW(ModelLibrary(LibraryFile(3), "an index past the last vertex"), ModelLibraryError);
}

}  // namespace
}  // namespace Engine
