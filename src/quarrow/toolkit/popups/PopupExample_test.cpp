// How a popup is written: a view class, a layout function, and one line where its feature is listed.
#include <gtest/gtest.h>

#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;

// ---- GiftPopup.h and GiftPopup.cpp: what the popup does.

class GiftPopup final : public PopupBase {
public:
    struct Pieces {
        Ref<Text> amount;
        Ref<GameButton> claim;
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
    Tray& tray = AddTray(AddPopupContent(popup), {.size = {900, 900}, .title = "A gift"});
    GiftPopup::Pieces pieces;
    pieces.amount = AddText(tray.Object(), {}, {.size = Style::TitleText});
    Place(*pieces.amount).Size(600, 120);
    GameButton& claim = AddButton(tray.Object(), {.size = Style::L, .width = 520, .text = "Claim"});
    Place(claim).In(Spot::Bottom, {0, 84});
    claim.Object().SetName("Claim");
    pieces.claim = claim;
    return popup.Add<GiftPopup>(pieces);
}

// ---- In the game: `game.Template(BuildGiftPopup);` in the feature's function, and where the gift comes
// `co_await popups.OpenAsync<GiftPopup>()`.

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
