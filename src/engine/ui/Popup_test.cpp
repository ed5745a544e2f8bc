// How a popup is written: a layout function of shared pieces, each a few lines. Draws it to popup.png beside
// the test program, to be looked at.
#include <gtest/gtest.h>

#include <fstream>

#include "engine/ui/CutoutOverlay.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/TestScreen.h"
#include "engine/ui/Text.h"

namespace Engine {
namespace {

constexpr Color Ink = Color::Rgb(0x2C1B66);
constexpr Color Leaf = Color::Rgb(0x1C6E1B);

// ---- Pieces that all popups share.

Text& Label(SceneObject& parent, std::string text, float size) {
    return parent.AddChild("Label").Add<Text>(std::move(text), TextStyle{.size = size},
                                              TextLook{.fill = Ink});
}

SceneObject& Tray(SceneObject& parent, Vec2 size) {
    SceneObject& tray = Place(parent.AddChild("Tray")).Size(size);
    tray.Add<Shape>([](Painter& paint, const Rect& rect) {
        paint.Shadow(rect, 76, {.down = 20, .blur = 56, .color = Color::Rgb(0x1B1F5C, 0.5f)});
        paint.Box(rect, {.fill = {Color::Rgb(0xFFE3A6), Color::Rgb(0xF8C069)}, .radius = 76, .line = 6});
        paint.Box({Vec2(26), rect.size - 52.0f}, {.fill = Color::Rgb(0xFFF6E3), .radius = 54});
    });
    return tray;
}

Button& GreenButton(SceneObject& parent, std::string name, std::string label) {
    SceneObject& object = parent.AddChild(std::move(name));
    Button& button = object.Add<Button>();
    object.Add<Shape>([&button](Painter& paint, const Rect& rect) {
        Fill face{Color::Rgb(0xA5EC52), Color::Rgb(0x4FC62E)};
        paint.Box(rect, {.fill = Color::Rgb(0x2C9420), .radius = 50});
        paint.Box({{0, 0}, rect.size - Vec2(0, 12)},
                  {.fill = button.IsPressed() ? face.Turned() : face, .radius = 50});
    });
    Place(object.AddChild("Label"))
        .Fill()
        .Add<Text>(std::move(label), TextStyle{.size = 58},
                   TextLook{.outline = Leaf, .outlineWidth = 5, .drop = 3});
    return button;
}

// ---- One popup.

struct GiftPopupParts {
    Ref<Button> claim;
    Ref<ScrollView> list;
};

GiftPopupParts LayOutGiftPopup(SceneObject& popup, int gifts) {
    GiftPopupParts parts;
    SceneObject& tray = Tray(popup, {900, 1100});
    Place(Label(tray, "Your gifts", 84).Object()).FillTop(120, {0, 0, 40, 0});
    parts.claim = GreenButton(tray, "Claim", "Claim");
    Place(parts.claim->Object()).Size(520, 172).In(Spot::Bottom, {0, 84});

    SceneObject& window = Place(tray.AddChild("Window")).Fill({56, 56, 180, 300});
    parts.list = AddScrollList(window, {.padding = Edges(0, 24), .spacing = 18, .stretch = true});
    window.Get<RectMask>().SetSoftness({0, 40});
    for (int i = 1; i <= gifts; ++i) {
        SceneObject& row =
            Place(parts.list->Content().Object().AddChild(fmt::format("Row{}", i))).Size(0, 150);
        row.Add<Shape>([](Painter& paint, const Rect& rect) {
            paint.Box(rect, {.fill = Color{}, .radius = 40, .line = 4, .lineColor = Color::Rgb(0xF0D3A0)});
        });
        row.Add<HorizontalLayout>(
            Arrangement{.padding = Edges(30, 10), .spacing = 20, .alignX = AlignX::Left});
        Label(row, fmt::format("Gift number <color=#36C839>{}</color>", i), 44);
    }
    return parts;
}

class PopupTest : public testing::Test, protected TestScreen {
protected:
    void SaveBeside(const Picture& picture, const char* name) {
        std::string folder = ContentFolder::BesideProgram().Root() + "/../";
        std::vector<uint8_t> png = EncodePng(picture);
        std::ofstream(folder + name, std::ios::binary)
            .write(reinterpret_cast<const char*>(png.data()), static_cast<std::streamsize>(png.size()));
    }
    static int Brightness(const Picture& picture, Vec2 at) {
        const uint8_t* pixel =
            picture.At(static_cast<int>(at.x), picture.height - 1 - static_cast<int>(at.y));
        return (pixel[0] + pixel[1] + pixel[2]) / 3;
    }
};

TEST_F(PopupTest, IsLaidOutDrawnAndTapped) {
    SceneObject& popup = Place(canvas.AddChild("GiftPopup")).Fill();
    GiftPopupParts parts = LayOutGiftPopup(popup, 8);
    int claims = 0;
    Subscription subscription = parts.claim->OnClick.Subscribe([&] { ++claims; });
    Frame();
    EXPECT_NEAR(parts.list->Content().Size().y, 8 * 150 + 7 * 18 + 48, 0.1f);
    Tap(parts.claim->Object());
    EXPECT_EQ(claims, 1);

    // A tutorial points at the button.
    CutoutOverlay& veil =
        Place(canvas.AddChild("Veil")).Fill().Add<CutoutOverlay>(Color::Rgb(0x1A1150, 0.62f));
    SceneObject& hole = Place(veil.Object().AddChild("Hole")).Size(parts.claim->GetRectTransform().Size());
    hole.GetTransform().SetPosition(Vec3(parts.claim->GetRectTransform().WorldRect().Center(), 0));
    hole.Add<CutoutHole>(veil).CopyShape(*parts.claim->TargetGraphic());
    Frame();
    Picture picture = Draw();
    SaveBeside(picture, "popup.png");

    Vec2 center = hole.Rectangle().WorldRect().Center();
    EXPECT_GT(Brightness(picture, center + Vec2(220, 0)), 130);  // the button shows
    EXPECT_LT(Brightness(picture, center + Vec2(300, 0)), 130);  // the tray beside it is veiled
    EXPECT_LT(Brightness(picture, center + Vec2(258, 70)),
              130);  // and so is the corner that the button rounds off
}

}  // namespace
}  // namespace Engine
