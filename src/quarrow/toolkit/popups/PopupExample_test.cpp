// How a popup is written: a view class, a layout function, and one line in its feature.
#include <gtest/gtest.h>

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/style/Parts.h"

namespace Infrastructure {
namespace {

using namespace Engine;

// ---- GiftPopup.h and GiftPopup.cpp: what the popup does.

class GiftPopup final : public PopupBase {
public:
    struct Pieces {
        Ref<Text> amount;
        Ref<Button> claim;
    };
    explicit GiftPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    Event<> OnClaim;
    void Show(int coins) { pieces_.amount->SetText(std::to_string(coins)); }

private:
    void OnInitialize() override {
        claimClick_ = pieces_.claim->OnClick.Subscribe([this] {
            OnClaim.Raise();
            Close();
        });
    }
    void OnDeinitialize() override { claimClick_.Dispose(); }

    Pieces pieces_;
    Subscription claimClick_;
};

// ---- GiftPopupLayout.cpp: what it looks like.

GiftPopup& BuildGiftPopup(SceneObject& popup) {
    SceneObject& tray = Place(AddPopupContent(popup).AddChild("Tray")).Size(900, 900);
    tray.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Tray(paint, rect); });

    SceneObject& close =
        Place(tray.AddChild("Close")).Size(Style::RoundButton).On(Spot::TopRight, {-30, -20});
    close.Add<PopupCloseButton>();
    auto& closeButton = close.Add<Button>();
    close.Add<Shape>([&closeButton](Painter& paint, const Rect& rect) {
        Style::Button(paint, rect,
                      {.tone = Style::Tone::Red, .isPressed = closeButton.IsPressed(), .isRound = true});
    });

    GiftPopup::Pieces pieces;
    pieces.amount = Place(tray.AddChild("Amount")).Size(600, 120).Add<Text>("", TextStyle{.size = 92});
    SceneObject& claim = Place(tray.AddChild("Claim")).Size(520, Style::L.height).In(Spot::Bottom, {0, 84});
    pieces.claim = claim.Add<Button>();
    claim.Add<Shape>([](Painter& paint, const Rect& rect) { Style::Button(paint, rect, {}); });
    return popup.Add<GiftPopup>(pieces);
}

// ---- In the game: `assets->Add(BuildGiftPopup);`, and where the gift comes: `co_await
// popups.OpenAsync<GiftPopup>()`.

struct PopupExampleTest : testing::Test, PopupFixture {};

TEST_F(PopupExampleTest, AGiftIsClaimed) {
    assets.Add(BuildGiftPopup);
    auto& popup = Open<GiftPopup>();
    popup.Show(250);
    int claims = 0;
    Subscription claimed = popup.OnClaim.Subscribe([&] { ++claims; });
    Pass(0.5f);

    Tap(*popup.Object().FindChild("Content/Tray/Claim"));
    EXPECT_EQ(claims, 1);
    Pass(0.5f);
    EXPECT_FALSE(popup.IsOpened());
    EXPECT_FALSE(popup.Object().IsActive());
}

}  // namespace
}  // namespace Infrastructure
