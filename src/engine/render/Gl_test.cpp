#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/platform/GraphicsContext.h"
#include "engine/render/GlBuffer.h"
#include "engine/render/GlProgram.h"
#include "engine/render/GlState.h"
#include "engine/render/GlSurface.h"
#include "engine/render/GlTexture.h"

namespace Engine {
namespace {

struct Corner {
    Vec2 position;
    uint8_t tint[4];
};

// Draws a texture over the whole frame through a streamed buffer: program, buffer, layout, texture and
// blending together, with picture rows from the top.
TEST(Gl, DrawsATextureThroughAStreamedBuffer) {
    auto graphics = GraphicsContext::Offscreen(2, 2);
    GlProgram program("test", R"(
        layout(location = 0) in vec2 position;
        layout(location = 1) in vec4 tint;
        out vec4 color;
        out vec2 uv;
        void main() {
            color = tint;
            uv = vec2(position.x, -position.y) * 0.5 + 0.5;
            gl_Position = vec4(position, 0.0, 1.0);
        })",
                      R"(
        uniform sampler2D skin;
        in vec4 color;
        in vec2 uv;
        out vec4 result;
        void main() { result = texture(skin, uv) * color; })");
    program.SetSampler("skin", 3);

    Picture picture(2, 2);
    std::fill(picture.rgba.begin(), picture.rgba.end(), uint8_t{255});
    picture.At(1, 0)[0] = 0;
    GlTexture skin = GlTexture::Of(picture, GlFormat::Rgba, {.mipmaps = true, .nearest = true});
    skin.Bind(3);

    GlBuffer corners(GlBuffer::Kind::Vertices);
    GlVertexArray layout;
    layout.Read(corners, sizeof(Corner),
                {{0, 2, GlNumber::Float, offsetof(Corner, position)},
                 {1, 4, GlNumber::UnitByte, offsetof(Corner, tint)}});
    Corner quad[] = {{{-1, -1}, {255, 255, 0, 255}},
                     {{1, -1}, {255, 255, 0, 255}},
                     {{-1, 1}, {255, 255, 0, 255}},
                     {{1, 1}, {255, 255, 0, 255}}};
    corners.Stream(std::span(quad));

    graphics->Begin(Color::Rgb(0x0000FF));
    GlState{.blend = GlBlend::Premultiplied}.Apply();
    layout.DrawStrip(4);
    Picture result = graphics->ReadPicture();
    auto at = [&](int x, int y) {
        return result.At(x, y)[0] << 16 | result.At(x, y)[1] << 8 | result.At(x, y)[2];
    };
    EXPECT_EQ(at(0, 0), 0xFFFF00);
    EXPECT_EQ(at(1, 0), 0x00FF00);
    EXPECT_EQ(at(1, 1), 0xFFFF00);
}

// Of every kind of block: a slope, an outline, stripes of light, soft and hard edges of what is clear.
TEST(Gl, ShowsAPackedPictureAsItWas) {
    auto graphics = GraphicsContext::Offscreen(32, 32);
    Picture picture(32, 32);
    for (int y = 0; y < 32; ++y) {
        for (int x = 0; x < 32; ++x) {
            const bool isInside = glm::distance(Vec2(x, y), Vec2(12, 20)) < 6;
            const int light = x > 22 ? x % 2 * 40 : 0;
            const int pixel[] = {isInside ? 30 : 100 + x * 4, isInside ? 20 : 120 + light,
                                 isInside ? 40 : 210 - y * 4, y < 4 ? 0 : std::min(255, (y - 4) * 40)};
            std::copy_n(pixel, 4, picture.At(x, y));
        }
    }
    const GlTexture texture(Pack(picture));
    GlProgram program("test", R"(
        out vec2 uv;
        void main() {
            uv = vec2(gl_VertexID & 1, gl_VertexID >> 1);
            gl_Position = vec4(uv.x * 2.0 - 1.0, 1.0 - uv.y * 2.0, 0.0, 1.0);
        })",
                      R"(
        uniform sampler2D image;
        in vec2 uv;
        out vec4 result;
        void main() { result = texture(image, uv); })");
    program.SetSampler("image", 0);
    texture.Bind(0);
    graphics->Begin({});
    GlState{}.Apply();
    GlVertexArray().DrawStrip(4);
    const Picture shown = graphics->ReadPicture();
    for (int y = 0; y < 32; ++y) {
        for (int x = 0; x < 32; ++x) {
            EXPECT_NEAR(shown.At(x, y)[3], picture.At(x, y)[3], 12) << x << ' ' << y;
            for (int c = 0; c < 3 && picture.At(x, y)[3] > 0; ++c)
                EXPECT_NEAR(shown.At(x, y)[c], picture.At(x, y)[c], 48) << x << ' ' << y << ' ' << c;
        }
    }
}

// A load screen's surface goes in the frame in which the level's comes.
TEST(Gl, SurfacesHandTheirSamplesAndDepthOn) {
    auto graphics = GraphicsContext::Offscreen(2, 2);
    const size_t nothing = glBytes;
    const size_t texture = 4 * 64 * 64, shared = 2 * 4 * texture;
    constexpr GlSurface::Options Smooth{.smooth = true, .depth = true};
    std::optional<GlSurface> surface(std::in_place, IVec2(64), Smooth);
    EXPECT_EQ(glBytes, nothing + texture + shared);
    GlSurface::Buffers kept = GlSurface::BuffersInUse();
    surface.reset();
    EXPECT_EQ(glBytes, nothing + shared);
    surface.emplace(IVec2(32), Smooth);
    EXPECT_EQ(glBytes, nothing + texture / 4 + shared);
    kept = GlSurface::BuffersInUse();
    EXPECT_EQ(glBytes, nothing + (texture + shared) / 4);
    surface.reset();
    kept = GlSurface::BuffersInUse();
    EXPECT_EQ(glBytes, nothing);
}

TEST(Gl, ABrokenShaderNamesItsProgramAndLine) {
    auto graphics = GraphicsContext::Offscreen(2, 2);
    try {
        GlProgram("glow", "void main() { gl_Position = vec4(0.0); }",
                  "\nout vec4 c;\nvoid main() { c = nothing; }");
        FAIL();
    } catch (const GraphicsError& error) {
        EXPECT_THAT(error.what(), testing::AllOf(testing::HasSubstr("fragment shader of 'glow'"),
                                                 testing::HasSubstr("nothing")));
    }
}

}  // namespace
}  // namespace Engine
