#include "engine/ui/Layout.h"

#include <gtest/gtest.h>

#include "engine/ui/Image.h"
#include "engine/ui/TestScreen.h"
#include "engine/ui/Text.h"
#include "engine/ui/TypewriterText.h"

namespace Engine {
namespace {

// Left edge and width of each.
using Spans = std::vector<std::pair<float, float>>;

class LayoutTest : public testing::Test, protected TestScreen {
protected:
    SceneObject& Box(SceneObject& parent, Vec2 size) { return Place(parent.AddChild("Box")).Size(size); }
    Spans Columns(const SceneObject& row) {
        Spans columns;
        float left = row.Rectangle().WorldRect().min.x;
        for (SceneObject* child : row.Children()) {
            if (!child->ActiveSelf()) continue;
            Rect rect = child->Rectangle().WorldRect();
            columns.emplace_back(std::round(rect.min.x - left), std::round(rect.size.x));
        }
        return columns;
    }
};

TEST_F(LayoutTest, ARowSharesItsWidth) {
    using Sizes = LayoutElement::Sizes;
    Sizes kept{.preferred = {100, -1}};
    Sizes grows{.preferred = {100, -1}, .flexible = {1, -1}};
    Sizes growsTwice{.preferred = {0, -1}, .flexible = {2, -1}};
    Sizes growsALittle{.preferred = {100, -1}, .flexible = {1, -1}, .max = {120, 1000}};
    Sizes shrinks{.min = {20, -1}, .preferred = {300, -1}};
    struct Case {
        const char* what;
        std::vector<Sizes> children;
        Spans columns;
    };
    const Case cases[] = {
        {"centred", {kept, kept}, {{95, 100}, {205, 100}}},
        {"one takes the rest", {kept, grows}, {{0, 100}, {110, 290}}},
        {"by shares", {grows, growsTwice}, {{0, 197}, {207, 193}}},
        {"up to a maximum", {growsALittle, grows}, {{0, 120}, {130, 270}}},
        {"too narrow", {shrinks, kept, shrinks}, {{0, 164}, {174, 52}, {236, 164}}},
    };
    for (const Case& each : cases) {
        SceneObject& row = Box(canvas, {400, 100});
        row.Add<HorizontalLayout>(Arrangement{.spacing = 10});
        for (const Sizes& sizes : each.children) Box(row, {50, 50}).Add<LayoutElement>(sizes);
        Frame();
        EXPECT_EQ(Columns(row), each.columns) << each.what;
    }
}

TEST_F(LayoutTest, AColumnFollowsItsTextsAndChildren) {
    SceneObject& column = Place(canvas.AddChild("Column")).Size(400, 10).In(Spot::Top);
    column.Add<VerticalLayout>(Arrangement{.padding = 20, .spacing = 10, .stretch = true});
    column.Add<ContentSizeFitter>(false, true);
    Text& text = column.AddChild("Text").Add<Text>("Short", TextStyle{.size = 50});
    SceneObject& box = Box(column, {50, 100});
    SceneObject& aside = Box(column, {70, 70});
    aside.Add<LayoutElement>().SetIgnoresLayout(true);
    Frame();
    float line = text.PreferredHeight(360);
    EXPECT_NEAR(column.Rectangle().Size().y, 40 + line + 10 + 100, 0.1f);
    EXPECT_EQ(box.Rectangle().Size().x, 360);

    text.SetText("Something that is much too long for a single line");
    Frame();
    EXPECT_NEAR(column.Rectangle().Size().y, 150 + text.PreferredHeight(360), 0.1f);
    EXPECT_GT(text.PreferredHeight(360), line * 1.9f);
    EXPECT_EQ(text.GetRectTransform().Size(), Vec2(360, text.PreferredHeight(360)));
    box.SetActive(false);
    text.SetText("Short");
    Frame();
    EXPECT_NEAR(column.Rectangle().Size().y, 40 + line, 0.1f);
    box.SetActive(true);
    box.Rectangle().SetHeight(30);
    Frame();
    EXPECT_NEAR(column.Rectangle().Size().y, 80 + line, 0.1f);
    // It grows as far as it is let.
    column.Add<LayoutElement>(LayoutElement::Sizes{.max = {1000, 100}});
    Frame();
    EXPECT_EQ(column.Rectangle().Size().y, 100);
}

TEST_F(LayoutTest, AGridFillsRows) {
    SceneObject& grid = Box(canvas, {350, 10});
    grid.Add<GridLayout>(Vec2(100, 80),
                         Arrangement{.spacing = 10, .alignX = AlignX::Left, .alignY = AlignY::Top});
    grid.Add<ContentSizeFitter>(false, true);
    for (int i = 0; i < 4; ++i) Box(grid, {5, 5});
    Frame();
    EXPECT_EQ(Columns(grid), (Spans{{0, 100}, {110, 100}, {220, 100}, {0, 100}}));
    EXPECT_EQ(grid.Rectangle().Size(), Vec2(350, 170));
}

// Popups are laid out before they are shown.
TEST_F(LayoutTest, LayoutNowWorksOnWhatIsSwitchedOff) {
    SceneObject& popup = Place(canvas.AddInactiveChild("Popup")).Size(500);
    SceneObject& plain = Place(popup.AddChild("Plain")).Fill(50);
    SceneObject& row = Place(plain.AddChild("Row")).Fill();
    row.Add<HorizontalLayout>(Arrangement{.stretch = true});
    Box(row, {10, 10}).Add<LayoutElement>(LayoutElement::Sizes{.flexible = {1, 1}});
    LayoutNow(popup);
    EXPECT_EQ(Columns(row), (Spans{{0, 400}}));
    popup.Rectangle().SetWidth(600);
    popup.SetActive(true);
    Frame();
    EXPECT_EQ(Columns(row), (Spans{{0, 500}}));
}

TEST_F(LayoutTest, ACanvasFitsEveryScreen) {
    struct Case {
        Vec2 screen;
        Vec2 size;
    };
    for (auto [screen, size] : {Case{{1080, 1920}, {1080, 1920}}, Case{{540, 1170}, {1080, 2340}},
                                Case{{1536, 2048}, {1440, 1920}}}) {
        ui.SetScreen(screen, {{0, 0}, screen});
        EXPECT_LT(glm::distance(canvas.Rectangle().Size(), size), 0.01f) << screen.x;
        EXPECT_LT(glm::distance(canvas.Rectangle().WorldRect().Max(), screen), 0.01f) << screen.x;
        EXPECT_LT(glm::length(canvas.Rectangle().WorldRect().min), 0.01f) << screen.x;
    }
}

TEST_F(LayoutTest, ATypewriterTellsWhenAllIsShown) {
    SceneObject& object = canvas.AddChild("Header");
    Text& text = object.Add<Text>("Hello");
    TypewriterText& typewriter = object.Add<TypewriterText>(10.0f);
    Frame();
    for (auto [content, frames] : {std::pair("Hello", 5), std::pair("", 1)}) {
        text.SetText(content);
        typewriter.StartShowingText();
        int shown = 0;
        Subscription subscription = typewriter.OnTextShown.Subscribe([&] { ++shown; });
        clock.SetTimeScale(0);
        for (int i = 1; i < frames; ++i) {
            Frame(0.1f);
            EXPECT_EQ(text.MaxVisibleCharacters(), i);
        }
        EXPECT_EQ(shown, 0);
        Frame(0.1f);
        Frame(0.1f);
        EXPECT_EQ(shown, 1) << '"' << content << '"';
    }
}

}  // namespace
}  // namespace Engine
