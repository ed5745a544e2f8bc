#include "engine/render/WorldRenderer.h"

#include <gtest/gtest.h>

#include <atomic>

#include "engine/render/GlState.h"

namespace Engine {
namespace {

std::atomic<int> reads = 0;  // of the file of models, on several threads

Mesh Ball(int rings, int sides) {
    Mesh ball;
    for (int i = 0; i <= rings; ++i) {
        for (int j = 0; j <= sides; ++j) {
            float down = Pi * i / rings, round = 2 * Pi * j / sides;
            Vec3 n{std::sin(down) * std::cos(round), std::cos(down), std::sin(down) * std::sin(round)};
            ball.vertices.push_back({n * 0.5f + Vec3(0, 0.5f, 0), n, {0.5f, 0.5f}});
        }
    }
    for (int i = 0; i < rings; ++i) {
        for (int j = 0; j < sides; ++j) {
            int a = i * (sides + 1) + j, b = a + sides + 1;
            for (int corner : {a, b, a + 1, b, b + 1, a + 1})
                ball.indices.push_back(static_cast<uint16_t>(corner));
        }
    }
    return ball;
}

// A red ball and forty green ones, standing on y = 0. The green ones' shadows have fewer triangles.
ModelLibrary BallLibrary() {
    std::vector<Model> models;
    std::vector<std::vector<uint8_t>> skins;
    for (int i = 0; i <= 40; ++i) {
        const uint32_t color = i == 0 ? 0xE02020 : 0x20C040;
        Model model;
        model.name = i == 0 ? "Red" : i == 1 ? "Green" : "Green" + std::to_string(i);
        model.levels = {Ball(12, 16), Ball(12, 16), Ball(models.empty() ? 12 : 6, 8)};
        models.push_back(model);
        Picture skin(4, 4);
        for (size_t i = 0; i < skin.rgba.size(); i += 4) {
            skin.rgba[i] = color >> 16;
            skin.rgba[i + 1] = color >> 8;
            skin.rgba[i + 2] = color;
            skin.rgba[i + 3] = 255;
        }
        skins.push_back(EncodeWebp(skin, 100));
    }
    return ModelLibrary(
        [file = EncodeModelLibrary(models, skins)](size_t from, size_t size) {
            ++reads;
            return std::vector(file.begin() + static_cast<ptrdiff_t>(from),
                               file.begin() + static_cast<ptrdiff_t>(from + size));
        },
        "balls");
}

std::shared_ptr<const Mesh> Floor() {
    auto mesh = std::make_shared<Mesh>();
    for (Vec2 corner : {Vec2(-20, -20), Vec2(20, -20), Vec2(-20, 20), Vec2(20, 20)}) {
        mesh->vertices.push_back({{corner.x, 0, corner.y}, {0, 1, 0}, {}});
    }
    mesh->indices = {0, 1, 2, 1, 3, 2};
    return mesh;
}

// Looks straight down on the table from 10 units up; 100 pixels are about 9.3 units.
class WorldPicture : public testing::Test {
protected:
    WorldPicture() {
        view.camera = {.position = {0, 10, 0}, .rotation = FromEuler({90, 0, 0}), .screen = {100, 100}};
        view.background = Color::Rgb(0x000000);
        world.opening = {.center = {0, 0}, .radius = 2, .rimWidth = 0.2f};
    }
    void Draw() {
        graphics->Begin({});
        renderer.Draw(world, view, *graphics);
        picture = graphics->ReadPicture();
    }
    // The strongest channel where a point of the table shows: 'r', 'g', 'b', or 'w' and 'k' for white and
    // black.
    char ColorAt(Vec3 place) {
        Vec3 at = view.camera.WorldToScreen(place);
        const uint8_t* c = picture.At(static_cast<int>(at.x), 99 - static_cast<int>(at.y));
        int low = std::min({c[0], c[1], c[2]}), high = std::max({c[0], c[1], c[2]});
        if (high < 60) return 'k';
        if (low > 190) return 'w';
        return c[0] == high ? 'r' : c[1] == high ? 'g' : 'b';
    }

    std::unique_ptr<GraphicsContext> graphics = GraphicsContext::Offscreen(100, 100);
    ModelLibrary library = BallLibrary();
    WorldRenderer renderer{library};
    RenderWorld world;
    RenderView view;
    RenderSurface ground{world, Floor(), {.color = Color::Rgb(0x4060E0), .hasOpening = true}};
    Picture picture;
};

TEST_F(WorldPicture, ShowsPropsOnTheGroundAndInTheOpeningButNotBelowTheGround) {
    RenderProp red(world, *library.Find("Red")), green(world, *library.Find("Green")),
        buried(world, *library.Find("Green"));
    red.SetPose({3, 0, 3}, NoRotation, Vec3(1));
    green.SetPose({-0.5f, -1.1f, 0}, NoRotation, Vec3(1));
    buried.SetPose({-3.5f, -1.1f, 0}, NoRotation, Vec3(1));
    Draw();
    EXPECT_EQ(ColorAt({3, 1, 3}), 'r');
    EXPECT_EQ(ColorAt({-0.5f, -0.1f, 0}), 'g');
    EXPECT_EQ(ColorAt({-3.5f, -0.1f, 0}), 'b');
    EXPECT_EQ(ColorAt({2.2f, 0, 0}), 'w');   // the rim
    EXPECT_EQ(ColorAt({0.8f, -3, 0}), 'k');  // the bottom

    red = RenderProp();
    green.Hide();
    Draw();
    EXPECT_EQ(ColorAt({3, 1, 3}), 'b');
    EXPECT_EQ(ColorAt({-0.5f, -0.1f, 0}), 'k');
}

TEST_F(WorldPicture, ForgetsOnlyWhatHasLongBeenGone) {
    RenderProp red(world, *library.Find("Red")), green(world, *library.Find("Green"));
    red.SetPose({3, 0, 3}, NoRotation, Vec3(1));
    green.SetPose({-3, 0, 3}, NoRotation, Vec3(1));
    Draw();
    red.Hide();
    const GlSurface small(IVec2(1), {.depth = true});
    for (int i = 2; i <= 40; ++i) {
        RenderProp other(world, *library.Find("Green" + std::to_string(i)));
        other.SetPose({0, 0, 5}, NoRotation, Vec3(1));
        for (int j = 0; j < 8; ++j) renderer.Draw(world, {.camera = view.camera, .shadows = false}, small);
    }
    const int before = reads;
    red.SetPose({3, 0, 3}, NoRotation, Vec3(1));
    Draw();
    EXPECT_EQ(reads, before + 1);
    EXPECT_EQ(ColorAt({3, 1, 3}), 'r');
    EXPECT_EQ(ColorAt({-3, 1, 3}), 'g');
}

TEST_F(WorldPicture, PropsDarkenTheGroundOnTheSideAwayFromTheSun) {
    RenderProp red(world, *library.Find("Red")), green(world, *library.Find("Green"));
    const Vec3 redPlace(3, 0, 3), greenPlace(-3, 0, -3);
    red.SetPose(redPlace, NoRotation, Vec3(2));
    green.SetPose(greenPlace, NoRotation, Vec3(2));
    const Vec3 away = glm::normalize(Vec3(-view.sun.x, 0, -view.sun.z)) * 1.15f;
    auto brightness = [&](Vec3 place) {
        Vec3 at = view.camera.WorldToScreen(place);
        return picture.At(static_cast<int>(at.x), 99 - static_cast<int>(at.y))[2];
    };
    Draw();
    const int lit = brightness(redPlace - away);
    EXPECT_LT(brightness(redPlace + away), lit - 25);
    EXPECT_LT(brightness(greenPlace + away), brightness(greenPlace - away) - 25);
    red.SetCastsShadow(false);
    Draw();
    EXPECT_GT(brightness(redPlace + away), lit - 12);
    EXPECT_LT(brightness(greenPlace + away), brightness(greenPlace - away) - 25);
}

TEST_F(WorldPicture, DrawsTheSamePictureInFewerPixels) {
    RenderProp red(world, *library.Find("Red"));
    red.SetPose({3, 0, 3}, NoRotation, Vec3(2));
    for (float resolution : {1.0f, 0.5f}) {
        for (bool smooth : {true, false}) {
            view.resolution = resolution;
            view.smoothEdges = smooth;
            Draw();
            EXPECT_EQ(ColorAt({3, 1, 3}), 'r') << resolution << smooth;
            EXPECT_EQ(ColorAt({-3, 0, 3}), 'b') << resolution << smooth;
        }
    }
}

TEST_F(WorldPicture, BillboardsLieOnTheGroundOrFaceTheCamera) {
    SheetPart sheet = world.AddPicture("red and white", [] {
        Picture picture(2, 1);
        std::fill(picture.rgba.begin(), picture.rgba.end(), uint8_t{255});
        picture.At(0, 0)[1] = picture.At(0, 0)[2] = 0;
        return picture;
    });
    world.billboards = {{.picture = sheet, .position = {3, 0.1f, 3}, .size = {2, 1}, .lies = true},
                        {.picture = sheet, .position = {-3, 0.1f, 3}, .size = {2, 1}, .turn = 180}};
    Draw();
    EXPECT_EQ(ColorAt({2.2f, 0, 3}), 'r');
    EXPECT_EQ(ColorAt({3.8f, 0, 3}), 'w');
    EXPECT_EQ(ColorAt({-3.8f, 0, 3}), 'w');
    EXPECT_EQ(ColorAt({-2.2f, 0, 3}), 'r');
    EXPECT_EQ(ColorAt({3, 0, 3.8f}), 'b');

    // The white half adds its light to the ground; the red one leaves the ground's blue as it is.
    world.billboards = {
        {.picture = sheet, .position = {3, 0.1f, 3}, .size = {2, 1}, .lies = true, .shines = true}};
    Draw();
    Vec3 at = view.camera.WorldToScreen({2.2f, 0, 3});
    const uint8_t* red = picture.At(static_cast<int>(at.x), 99 - static_cast<int>(at.y));
    EXPECT_EQ(red[0], 255);
    EXPECT_GT(red[2], 180);
}

TEST_F(WorldPicture, NothingCutsABillboardThatFacesTheCamera) {
    RenderProp red(world, *library.Find("Red"));
    red.SetPose({3, 0, 3}, NoRotation, Vec3(2));
    SheetPart white = world.AddPicture("white", [] {
        Picture picture(1, 1);
        std::fill(picture.rgba.begin(), picture.rgba.end(), uint8_t{255});
        return picture;
    });
    world.billboards = {{.picture = white, .position = {3, 0.1f, 3}, .size = {1, 1}}};
    Draw();
    EXPECT_EQ(ColorAt({3, 0.1f, 3}), 'w');
    EXPECT_EQ(ColorAt({3.4f, 0.1f, 3.4f}), 'w');
    EXPECT_EQ(ColorAt({3.65f, 0.1f, 3}), 'r');
}

// As an image of the interface shows it: the upper left of the view is the texture's origin, the rest is
// clear.
TEST_F(WorldPicture, DrawsIntoATextureForTheInterface) {
    RenderWorld shown;
    RenderProp red(shown, *library.Find("Red"));
    red.SetPose({-3, 0, 3}, NoRotation, Vec3(2));
    GlSurface surface(IVec2(100, 100), {.smooth = true, .depth = true});
    view.background = {0, 0, 0, 0};
    view.shadows = false;
    renderer.Draw(shown, view, surface);

    graphics->Begin(Color::Rgb(0x0000FF));
    GlProgram program("image", R"(
        out vec2 place;
        void main() {
            place = vec2(gl_VertexID & 1, gl_VertexID >> 1);
            gl_Position = vec4(place.x * 2.0 - 1.0, 1.0 - place.y * 2.0, 0.0, 1.0);
        })",
                      R"(
        uniform sampler2D image;
        in vec2 place;
        out vec4 result;
        void main() { result = texture(image, place); })");
    program.SetSampler("image", 0);
    surface.Texture().Bind(0);
    GlState{.blend = GlBlend::Premultiplied}.Apply();
    GlVertexArray().DrawStrip(4);
    picture = graphics->ReadPicture();
    EXPECT_EQ(ColorAt({-3, 1, 3}), 'r');
    EXPECT_EQ(ColorAt({-3, 1, -3}), 'b');
    EXPECT_EQ(ColorAt({3, 1, 3}), 'b');
}

TEST_F(WorldPicture, FillsAWindowOfAnyShape) {
    RenderProp red(world, *library.Find("Red"));
    red.SetPose({3, 0, 3}, NoRotation, Vec3(2));
    for (IVec2 size : {IVec2(1000, 1), IVec2(1, 1000)}) {
        graphics->SetSize(size.x, size.y);
        EXPECT_NO_THROW(Draw()) << size.x;
    }
}

TEST(CameraView, LeadsToTheScreenAndBack) {
    CameraView camera{.position = {2, 12, -5}, .rotation = FromEuler({62, 0, 0}), .screen = {540, 960}};
    for (Vec3 world : {Vec3(0, 0, 0), Vec3(4, 1, 3), Vec3(2, 0, -2)}) {
        Vec3 screen = camera.WorldToScreen(world);
        EXPECT_LT(glm::distance(camera.ScreenToWorld(screen), world), 1e-3f);
        EXPECT_LT(glm::distance(camera.ScreenToPlane(Vec2(screen), world.y), world), 1e-3f);
        // The card's own arithmetic agrees.
        Vec4 clip = camera.ViewProjection() * Vec4(world, 1);
        Vec2 card = (Vec2(clip) / clip.w * 0.5f + 0.5f) * camera.screen;
        EXPECT_LT(glm::distance(card, Vec2(screen)), 0.05f);
    }
    EXPECT_GT(camera.WorldToScreen({3, 0, 0}).x, 270);  // right is right
    EXPECT_GT(camera.WorldToScreen({2, 0, 3}).y,
              camera.WorldToScreen({2, 0, 0}).y);       // further away is higher up
    EXPECT_LT(camera.WorldToScreen({2, 12, -9}).z, 0);  // behind
}

}  // namespace
}  // namespace Engine
