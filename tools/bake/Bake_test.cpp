#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <fstream>
#include <map>

#include "bake/AtlasWriter.h"
#include "bake/Preview.h"
#include "bake/Thing.h"
#include "engine/assets/Atlas.h"

namespace Bake {
namespace {

Picture Disc(float radius) {
    Picture picture(128, 128);
    for (int y = 0; y < 128; ++y) {
        for (int x = 0; x < 128; ++x) {
            if (glm::distance(Vec2(x, y) + 0.5f, Vec2(64)) < radius)
                BlendPixel(picture.At(x, y), Vec3(1, 0.5f, 0), 1);
        }
    }
    return picture;
}

// A closed surface has every edge twice, once in each direction; its volume is positive when it faces
// outwards.
float VolumeOfClosed(const Mesh& mesh) {
    std::map<std::array<float, 3>, int> corners;
    std::map<std::pair<int, int>, int> edges;
    auto corner = [&](uint16_t index) {
        const Vec3 p = mesh.vertices[index].position;
        return corners.try_emplace({p.x, p.y, p.z}, static_cast<int>(corners.size())).first->second;
    };
    float volume = 0;
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        for (size_t k = 0; k < 3; ++k) {
            ++edges[{corner(mesh.indices[i + k]), corner(mesh.indices[i + (k + 1) % 3])}];
        }
        const Vec3 a = mesh.vertices[mesh.indices[i]].position,
                   b = mesh.vertices[mesh.indices[i + 1]].position,
                   c = mesh.vertices[mesh.indices[i + 2]].position;
        volume += glm::dot(a, glm::cross(c, b)) / 6.0f;
    }
    for (const auto& [edge, count] : edges) {
        const auto back = edges.find({edge.second, edge.first});
        EXPECT_TRUE(back != edges.end() && back->second == count) << "an open edge";
    }
    return volume;
}

class BakeTest : public testing::Test {
protected:
    BakeTest() {
        std::filesystem::create_directories(folder_ / "pictures");
        std::filesystem::create_directories(folder_ / "things");
        std::ofstream(folder_ / "pictures" / "p.json")
            << R"({"disc": {"disc": ["#FF8800", "#FF4400"], "size": 0.8}})";
    }
    ~BakeTest() override { std::filesystem::remove_all(folder_); }

    std::vector<Recipe> Recipes(const std::string& json) {
        std::ofstream(folder_ / "things" / "t.json") << json;
        return ReadRecipes(folder_ / "things");
    }
    Thing Bake(const std::string& recipe) {
        return BakeThing(Recipes("{\"Thing\": " + recipe + "}").at(0),
                         PictureBook(folder_ / "pictures", folder_));
    }

    std::filesystem::path folder_ = std::filesystem::path(testing::TempDir()) / "quarrow_bake_test";
};

TEST_F(BakeTest, MakesSoundModelsOfPicturesAndSolids) {
    struct Case {
        const char* recipe;
        Vec3 extent;
        float volume;
    };
    const float pi = Engine::Pi;
    for (const Case& expected : {
             Case{R"({"picture": "disc"})", {1, 0.7f, 1}, 0.7f * pi / 6},
             Case{R"({"solid": [{"ball": [1, 0.5, 1]}]})", {1, 0.5f, 1}, 0.5f * pi / 6},
             Case{R"({"solid": [{"box": [1, 0.5, 0.5], "round": 0.03}], "pose": [0, 0, 90]})",
                  {0.5f, 1, 0.5f},
                  0.25f},
             Case{
                 R"({"solid": [{"cylinder": [1, 0.4], "round": 0.02}, {"cylinder": [0.5, 1], "cut": true}]})",
                 {1, 0.4f, 1},
                 0.4f * pi * (0.25f - 0.0625f)},
         }) {
        SCOPED_TRACE(expected.recipe);
        const Model model = Bake(expected.recipe).model;
        EXPECT_LT(glm::distance(model.extent, expected.extent), 0.05f);
        ASSERT_EQ(model.levels.size(), 4u);
        for (const Mesh& level : model.levels) {
            // A coarse hull of something round lies inside it.
            const float tolerance = &level == &model.levels[0] ? 0.1f : 0.25f;
            EXPECT_NEAR(VolumeOfClosed(level), expected.volume, tolerance * expected.volume);
            for (size_t i = 0; i < level.upperIndices; ++i) ASSERT_LT(level.indices[i], level.upperVertices);
        }
        EXPECT_GT(model.levels[0].vertices.size(), model.levels[2].vertices.size());

        // It rests on at least three points of its collision shape, and reaches as high as it looks.
        EXPECT_LE(model.hull.size(), 20u);
        EXPECT_GE(std::ranges::count_if(model.hull, [](Vec3 p) { return std::abs(p.y) < 1e-4f; }), 3);
        EXPECT_NEAR(std::ranges::max(model.hull, {}, &Vec3::y).y, model.extent.y, 1e-3f);
    }
}

TEST_F(BakeTest, WhatIsFlatBetweenKnobsIsLitEvenly) {
    const Model model = Bake(R"({"solid": [{"box": [1, 0.4, 1], "round": 0.06},
        {"lathe": [[0, -0.1], [0.15, -0.1], [0.15, 0.1], [0, 0.1]], "at": [0.25, 0.2, 0.25], "around": 4}]})")
                            .model;
    for (size_t level = 0; level < 3; ++level) {
        const Mesh& mesh = model.levels[level];
        int flat = 0;
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            const std::array<Vertex, 3> corners{mesh.vertices[mesh.indices[i]],
                                                mesh.vertices[mesh.indices[i + 1]],
                                                mesh.vertices[mesh.indices[i + 2]]};
            const Vec3 middle = (corners[0].position + corners[1].position + corners[2].position) / 3.0f;
            if (middle.y < 0.3f || glm::length(Vec2(middle.x, middle.z)) > 0.15f) continue;
            ++flat;
            for (const Vertex& corner : corners) EXPECT_GT(corner.normal.y, 0.98f) << "level " << level;
        }
        EXPECT_GT(flat, 0);
    }
}

TEST_F(BakeTest, BricksAndCansLookTheSameFromFarAway) {
    constexpr const char* Brick = R"({"solid": [{"box": [1, 0.4, 1], "round": 0.06},
        {"cylinder": [0.3, 0.24], "round": 0.06, "at": [0.25, 0.2, 0.25], "around": 4}]})";
    // Its lid hardly stands out.
    constexpr const char* Can = R"({"pose": [-64, 0, 0], "solid": [{"cylinder": [0.78, 1.06], "round": 0.1},
        {"cylinder": [0.72, 1.1], "round": 0.05}]})";
    for (const auto& [recipe, most] : {std::pair(Brick, 3.0f), std::pair(Can, 5.0f)}) {
        const Thing thing = Bake(recipe);
        const auto look = [&](size_t level) {
            return Render(thing.model.levels[level], thing.skin, 64, {62, 0, 0.9f}).rgba;
        };
        const std::vector<uint8_t> near = look(0);
        for (size_t level : {1u, 2u}) {
            const std::vector<uint8_t> far = look(level);
            float difference = 0;
            for (size_t i = 0; i < near.size(); ++i)
                difference += static_cast<float>(std::abs(near[i] - far[i]));
            EXPECT_LT(difference / static_cast<float>(near.size()), most) << recipe << ", level " << level;
        }
    }
}

TEST_F(BakeTest, PicturesOfOneFileLieTogether) {
    std::ofstream(folder_ / "pictures" / "q.json") << R"({"a": "1f34e", "_base": "1f34e", "c": "1f34e"})";
    const std::vector<PictureBook::File> files = PictureBook(folder_ / "pictures", folder_).Files();
    ASSERT_EQ(files.size(), 2u);
    EXPECT_EQ(files[1].name, "q");
    EXPECT_THAT(files[1].pictures, testing::ElementsAre("a", "c"));

    AtlasWriter writer;
    for (const PictureBook::File& file : files)
        writer.Add(file.name, {{file.pictures[0], Engine::Picture(256, 256)}}, 256);
    writer.Write(folder_, "pictures.atlas");
    const Engine::Atlas atlas(Engine::ContentFolder(folder_.string()), "pictures.atlas");
    EXPECT_EQ(atlas.Pages().size(), 2u);
    EXPECT_EQ(atlas.LoadPage(atlas.Find("a")->page).height, 256);
}

TEST_F(BakeTest, PutsTheFaceWhereThePictureIsWidest) {
    const Widest widest = WidestPlaceOf(Disc(40));
    EXPECT_LT(glm::distance(widest.at, Vec2(0.5f)), 0.03f);
    EXPECT_NEAR(widest.radius, 40.0f / 128, 0.03f);
}

TEST_F(BakeTest, KindsTakeOverWhatTheyAreLike) {
    const auto recipes = Recipes(R"({
        "_Base": {"picture": "disc", "size": 2, "face": {"size": 0.2}},
        "RedSmile": {"like": "_Base", "size": 3},
        "Plain": {"like": "RedSmile", "face": false}})");
    ASSERT_EQ(recipes.size(), 2u);
    EXPECT_EQ(recipes[0].picture, "disc");
    EXPECT_EQ(recipes[0].size, 3);
    EXPECT_EQ(recipes[0].face->size, 0.2f);
    EXPECT_FALSE(recipes[1].face);
}

TEST_F(BakeTest, TellsDesignersWhatIsWrong) {
    for (const auto& [json, complaint] : std::map<std::string, std::string>{
             {R"({"A": {"pictur": "disc"}})", "A: there is no field 'pictur'"},
             {R"({"A": {"like": "B"}})", "there is no 'B' to be like"},
             {R"({"A": {"like": "B"}, "B": {"like": "A"}})", "round in a circle"},
             {R"({"A": {"solid": [{"ball": 1, "colour": "red"}]}})", "'red' is no colour"},
             {R"({"A": {"solid": []}})", "at least one shape"},
             {R"({"A": {}, "A": {}})", "t.json: the name 'A' is taken"},
             {R"({"B": {"solid": []}, "A": {"pictur": 1}})", "'pictur'\n"},
             {R"({"A": )", "t.json"}}) {
        try {
            Recipes(json);
            ADD_FAILURE() << json;
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find(complaint), std::string::npos) << error.what();
        }
    }
}

}  // namespace
}  // namespace Bake
