#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/ContentFolder.h"
#include "engine/base/Random.h"
#include "engine/platform/GraphicsContext.h"
#include "engine/ui/paint/Font.h"
#include "engine/ui/paint/GlyphAtlas.h"
#include "engine/ui/paint/PaintDevice.h"
#include "engine/ui/paint/Painter.h"

namespace Engine {
namespace {

constexpr Color Red = Color::Rgb(0xFF0000), Green = Color::Rgb(0x00FF00), Blue = Color::Rgb(0x0000FF);

class PaintTest : public testing::Test {
protected:
    // Everything on a blue frame of 64 x 64 unless a test makes it larger.
    Picture Draw(std::span<DisplayList*> lists) {
        graphics_->Begin(Blue);
        for (DisplayList* list : lists) device_.Draw(*list);
        return graphics_->ReadPicture();
    }
    Picture Draw(DisplayList& list) {
        DisplayList* one[] = {&list};
        return Draw(one);
    }
    Picture Draw(const Recording& recording, float opacity = 1, float scale = 1) {
        DisplayList list;
        list.Begin(graphics_->Size());
        Placement placement = Placement::OnScreen(graphics_->Size(), scale);
        placement.opacity = opacity;
        list.Add(recording, placement);
        return Draw(list);
    }
    static uint32_t At(const Picture& picture, int x, int y) {
        const uint8_t* pixel = picture.At(x, y);
        return static_cast<uint32_t>(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }
    static int Count(const Picture& picture, uint32_t color) {
        int count = 0;
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) count += At(picture, x, y) == color;
        }
        return count;
    }
    // A picture of cells in different colours, `cell` pixels each.
    static Sprite Cells(int columns, int rows, int cell) {
        Picture picture(columns * cell, rows * cell);
        for (int y = 0; y < picture.height; ++y) {
            for (int x = 0; x < picture.width; ++x) {
                uint8_t* pixel = picture.At(x, y);
                pixel[0] = static_cast<uint8_t>(x / cell * 100);
                pixel[1] = static_cast<uint8_t>(y / cell * 100);
                pixel[3] = 255;
            }
        }
        return Sprite::Whole(PaintImage::Of(std::move(picture)));
    }

    std::unique_ptr<GraphicsContext> graphics_ = GraphicsContext::Offscreen(64, 64);
    PaintDevice device_;
    Recording recording_;
};

TEST_F(PaintTest, EdgesOnPixelsAreExactAtEverySize) {
    for (float scale : {0.5f, 1.0f, 2.0f}) {
        Painter(recording_)
            .Box({Vec2(8, 8) / scale, Vec2(16, 24) / scale},
                 {.fill = Red, .line = 2 / scale, .lineColor = Green});
        Picture picture = Draw(recording_, 1, scale);
        EXPECT_EQ(Count(picture, 0xFF0000), 12 * 20) << scale;
        EXPECT_EQ(Count(picture, 0x00FF00), 16 * 24 - 12 * 20) << scale;
        EXPECT_EQ(At(picture, 8, 31), 0x00FF00u) << scale;
    }
}

TEST_F(PaintTest, ShowsSharesOfAPicture) {
    Sprite sprite = Cells(1, 1, 8);
    Rect all{{0, 0}, {64, 64}};
    for (auto [from, x, y] : {std::tuple{FillFrom::Left, 0, 40},
                              {FillFrom::Right, 63, 40},
                              {FillFrom::Top, 40, 0},
                              {FillFrom::Bottom, 40, 63}}) {
        Painter(recording_).PictureFilled(sprite, all, from, 0.25f);
        Picture picture = Draw(recording_);
        EXPECT_EQ(Count(picture, 0x000000), 64 * 16);
        EXPECT_EQ(At(picture, x, y), 0x000000u);
    }
    // Clockwise from the top, and the other way round.
    for (auto [sweep, x, y] : {std::tuple{90.0f, 40, 20}, {-90.0f, 20, 20}, {270.0f, 20, 40}}) {
        Painter(recording_).PicturePie(sprite, all, 0, sweep);
        Picture picture = Draw(recording_);
        EXPECT_NEAR(Count(picture, 0x000000), 64 * 64 * std::abs(sweep) / 360, 130);
        EXPECT_EQ(At(picture, x, y), 0x000000u) << sweep;
    }
}

TEST_F(PaintTest, LettersStayWhenTheirImageGrows) {
    auto atlas = std::make_shared<GlyphAtlas>();
    auto place = [&](IVec2 size) {
        return atlas->Place(size,
                            [size](uint8_t* pixels) { std::fill_n(pixels, size.x * size.y, uint8_t{255}); });
    };
    place({10, 10});
    const Rect letter{Vec2(place({32, 32})), {32, 32}};
    Painter(recording_).Picture({.image = atlas, .texels = letter}, {{0, 0}, {64, 64}});
    EXPECT_EQ(At(Draw(recording_), 2, 2), 0xFF0000u);
    const int rows = atlas->Size().y;
    const Rect later{Vec2(place({2000, 300})), {32, 32}};
    for (int i = 0; i < 2; ++i) place({2000, 300});
    ASSERT_GT(atlas->Size().y, rows);
    EXPECT_EQ(At(Draw(recording_), 2, 2), 0xFF0000u);
    Painter(recording_).Picture({.image = atlas, .texels = later}, {{0, 0}, {64, 64}});
    EXPECT_EQ(At(Draw(recording_), 2, 2), 0xFF0000u) << "and so does one that has come since";
}

TEST_F(PaintTest, ReadsOnePictureAheadOfTheFrameThatShowsIt) {
    std::vector<std::string> read;
    auto image = [&](const char* name) {
        return PaintImage::Of(IVec2(4), [&read, name] {
            read.emplace_back(name);
            return Pack(Picture(4, 4));
        });
    };
    const std::vector<std::shared_ptr<const PaintImage>> images = {image("first"), image("second")};
    DisplayList list;
    list.Begin({64, 64});
    list.ReadAhead(images);
    Draw(list);
    Draw(list);  // nobody has asked again
    EXPECT_THAT(read, testing::ElementsAre("first"));
    Painter(recording_).Picture(Sprite::Whole(images[0]), {{0, 0}, {64, 64}});
    list.Add(recording_, Placement::OnScreen({64, 64}));
    for (int i = 0; i < 3; ++i) {
        list.ReadAhead(images);
        Draw(list);
    }
    EXPECT_THAT(read, testing::ElementsAre("first", "second"));
}

TEST_F(PaintTest, SlicedPicturesKeepTheirCornersAndTiledOnesTheirSize) {
    Sprite sprite = Cells(3, 3, 4);
    sprite.border = Vec4(4);
    Painter(recording_).PictureSliced(sprite, {{0, 0}, {64, 64}}, {}, 2);
    Picture picture = Draw(recording_);
    EXPECT_EQ(At(picture, 2, 2), 0x000000u);
    EXPECT_EQ(At(picture, 61, 2), 0xC80000u);
    EXPECT_EQ(At(picture, 32, 61), 0x64C800u);
    EXPECT_EQ(At(picture, 20, 20), 0x646400u);
    EXPECT_EQ(At(picture, 43, 43), 0x646400u);

    Painter(recording_).PictureTiled(Cells(2, 1, 8), {{0, 0}, {40, 8}});
    picture = Draw(recording_);
    EXPECT_EQ(At(picture, 4, 4), 0x000000u);
    EXPECT_EQ(At(picture, 28, 4), 0x640000u);
    EXPECT_EQ(At(picture, 36, 4), 0x000000u);
    EXPECT_EQ(At(picture, 41, 4), 0x0000FFu);
}

TEST_F(PaintTest, ClipsCutSoftlyAndTogether) {
    {
        Painter paint(recording_);
        paint.CutTo({{0, 16}, {64, 16}});
        paint.Area({{0, 0}, {64, 64}}, Red);
    }
    DisplayList list;
    list.Begin({64, 64});
    Placement placement = Placement::OnScreen({64, 64});
    placement.clip = Clip::To({{8, 0}, {48, 64}}, {16, 0});
    list.Add(recording_, placement);
    Picture picture = Draw(list);
    EXPECT_EQ(At(picture, 32, 15), 0x0000FFu);
    EXPECT_EQ(At(picture, 32, 16), 0xFF0000u);
    EXPECT_EQ(At(picture, 32, 32), 0x0000FFu);
    EXPECT_EQ(At(picture, 7, 20), 0x0000FFu);
    EXPECT_NEAR(picture.At(16, 20)[0], 255 * 8.5 / 16, 2);
}

TEST_F(PaintTest, AVeilHasHolesThatMayOverlap) {
    {
        Painter paint(recording_);
        paint.Area({{0, 0}, {64, 64}}, Green);
        paint.BeginVeil({{0, 0}, {64, 64}}, Red.WithAlpha(0.6f));
        paint.Box({{8, 8}, {20, 20}}, {.fill = Color{}});
        paint.Picture(Cells(1, 1, 8), {{16, 16}, {20, 20}});
        paint.EndVeil();
        paint.Area({{0, 60}, {64, 4}}, Blue);
    }
    for (float opacity : {1.0f, 0.5f}) {
        DisplayList list;
        list.Begin({64, 64});
        Placement placement = Placement::OnScreen({64, 64});
        placement.opacity = opacity;
        list.Add(recording_, placement);
        Picture picture = Draw(list);
        for (auto [x, y] : {std::pair{10, 10}, {20, 20}, {34, 34}})
            EXPECT_EQ(picture.At(x, y)[0], 0) << x << opacity;
        EXPECT_NEAR(picture.At(32, 10)[0], 255 * 0.6f * opacity, 2);
        for (int x = 0; x < 64; ++x) EXPECT_EQ(picture.At(x, 20)[3], 255);
    }
}

// Elements that don't overlap are drawn in another order than they were added. It must look the same, also
// after some of them have moved or changed.
TEST_F(PaintTest, BatchesLookAsIfEachElementWereDrawnByItself) {
    constexpr Vec2 Screen(400, 600);
    graphics_->SetSize(400, 600);
    Font font({{"700-latin.woff", 700, ContentFolder::BesideProgram().ReadBytes("fonts/700-latin.woff")}});
    Sprite sprite = Cells(2, 2, 8);
    Random random(7);

    struct Element {
        Recording recording;
        Placement placement;
    };
    auto change = [&](Element& element) {
        Painter paint(element.recording);
        Rect rect{{0, 0}, {random.Range(20.0f, 90.0f), random.Range(15.0f, 50.0f)}};
        Color color{random.Range(0.0f, 1.0f), random.Range(0.0f, 1.0f), random.Range(0.0f, 1.0f), 0.8f};
        if (random.Range(0, 3) > 0) paint.Box(rect, {.fill = color, .radius = 8});
        if (random.Range(0, 3) > 1) paint.Picture(sprite, rect);
        auto text = font.Layout(std::to_string(random.Range(0, 20000)), {.size = 20});
        paint.Text(*text, rect, {.outline = color, .outlineWidth = 2});
    };
    auto move = [&](Element& element, float by) {
        element.placement.place.at += Vec2(random.Range(-by, by), random.Range(-by, by));
    };
    std::vector<Element> elements(150);
    for (Element& element : elements) {
        change(element);
        element.placement = Placement::OnScreen(Screen);
        element.placement.place.at = Vec2(200, 300);
        move(element, 320);
        element.placement.roams = random.Range(0, 20) == 0;
    }
    DisplayList together;
    auto build = [&] {
        together.Begin(Screen);
        for (const Element& element : elements) together.Add(element.recording, element.placement);
    };
    auto drawOneByOne = [&] {
        std::vector<DisplayList> lists(elements.size());
        std::vector<DisplayList*> order;
        for (size_t i = 0; i < elements.size(); ++i) {
            lists[i].Begin(Screen);
            lists[i].Add(elements[i].recording, elements[i].placement);
            order.push_back(&lists[i]);
        }
        return Draw(order);
    };
    build();
    EXPECT_EQ(Draw(together).rgba, drawOneByOne().rgba);
    EXPECT_LT(together.BatchCount(), 200u);  // of some 350

    int updated = 0;
    for (int round = 0; round < 12; ++round) {
        for (int i = 0; i < 4; ++i) {
            auto index = static_cast<uint32_t>(random.Range(0, 150));
            if (i % 2 == 0) change(elements[index]);
            move(elements[index], 3);
            if (together.Update(index, elements[index].recording, elements[index].placement)) {
                ++updated;
            } else {
                build();
            }
        }
        ASSERT_EQ(Draw(together).rgba, drawOneByOne().rgba) << round;
    }
    EXPECT_GT(updated, 5);
}

}  // namespace
}  // namespace Engine
