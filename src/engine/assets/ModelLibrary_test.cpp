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
    return EncodeModelLibrary(std::span(&model, 1), skins);
}

ModelLibrary LibraryOf(std::vector<uint8_t> file) {
    return ModelLibrary(
        [file = std::move(file)](size_t from, size_t size) {
            const auto rest = std::span(file).subspan(std::min(from, file.size()));
            const auto part = rest.first(std::min(size, rest.size()));
            return std::vector<uint8_t>(part.begin(), part.end());
        },
        "leaves");
}

TEST(ModelLibrary, GivesBackWhatWasWritten) {
    const ModelLibrary library = LibraryOf(LibraryFile(2));
    const Model* leaf = library.Find("Leaf");
    ASSERT_NE(leaf, nullptr);
    EXPECT_EQ(library.Find("Twig"), nullptr);
    EXPECT_EQ(leaf->size, 0.5f);
    EXPECT_EQ(leaf->hull.size(), 3u);
    const ModelLibrary::Look look = library.LookOf(*leaf);
    ASSERT_EQ(look.levels.size(), 2u);
    EXPECT_EQ(look.levels[1].vertices[1].position, Vec3(1, 0, 0));
    EXPECT_EQ(look.levels[1].indices, (std::vector<uint16_t>{0, 1, 2}));
    EXPECT_EQ(look.skin.rgba, std::vector<uint8_t>(64, 255));
}

TEST(ModelLibrary, RefusesEveryBrokenFile) {
    auto readAll = [](std::vector<uint8_t> file) {
        const ModelLibrary library = LibraryOf(std::move(file));
        library.LookOf(library.Models().at(0));
    };
    const std::vector<uint8_t> file = LibraryFile(2);
    for (size_t length = 0; length < file.size(); ++length) {
        EXPECT_THROW(readAll({file.begin(), file.begin() + static_cast<std::ptrdiff_t>(length)}),
                     ModelLibraryError)
            << length;
    }
    EXPECT_THROW(readAll(LibraryFile(3)), ModelLibraryError) << "an index past the last vertex";
    std::vector<uint8_t> damaged = file;
    damaged[11] = 255;
    EXPECT_THROW(LibraryOf(damaged), ModelLibraryError) << "a list of models longer than the file";
}

}  // namespace
}  // namespace Engine
