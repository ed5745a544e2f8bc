#include <gtest/gtest.h>

#include "engine/ui/Selectable.h"
#include "quarrow/toolkit/popups/InfoPopupBase.h"
#include "quarrow/toolkit/popups/PopupFixture.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {
namespace {

using namespace Engine;

class TreasurePopup final : public InfoPopupBase {
public:
    TreasurePopup(Tray& tray, Text& coins, std::vector<RectTransform*> players)
        : tray(tray), coins(coins), players(std::move(players)) {}

    Tray& tray;
    Text& coins;
    std::vector<RectTransform*> players;

private:
    void Tell(InfoStory& story) override {
        story.DropIn(players);
        story.Wait(1);
        story.PopIn(coins.Object());
        story.Count(coins, 0, 250);
    }
};

TreasurePopup& BuildTreasurePopup(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.size = {900, 700}});
    std::vector<RectTransform*> players;
    for (float x : {-200.0f, 0.0f, 200.0f}) {
        Icon& player = AddIcon(tray.Object(), "coin", 150);
        Place(player).On(Spot::Middle, {x, 100});
        players.push_back(&player.GetRectTransform());
    }
    Text& coins = AddText(tray.Object(), "");
    Place(coins).Size(400, 80).On(Spot::Middle, {0, -100});
    return popup.Add<TreasurePopup>(tray, coins, players);
}

struct InfoPopupTest : testing::Test, PopupFixture {};

TEST_F(InfoPopupTest, TellsItsStoryAtEachOpeningAndClosesOnceThereWasTimeToRead) {
    assets.Add(BuildTreasurePopup);
    auto& popup = Open<TreasurePopup>();
    Pass(0.5f);
    EXPECT_EQ(popup.coins.Value(), "0");
    popup.Close();  // in the middle of the story
    Pass(1);

    for (int opening = 0; opening < 2; ++opening) {
        popup.Open();
        EXPECT_EQ(popup.coins.Value(), "0");
        Pass(0.9f);
        EXPECT_EQ(popup.coins.GetTransform().LocalScale(), Vec3(0)) << "its turn has not come";
        Pass(0.7f);
        EXPECT_GT(std::stoi(popup.coins.Value()), 0);
        Tap(popup.tray.Close().Object());
        EXPECT_TRUE(popup.IsOpened());
        Pass(0.5f);
        EXPECT_EQ(popup.coins.Value(), "250");
        for (const RectTransform* player : popup.players) {
            EXPECT_EQ(player->AnchoredPosition().y, 100);
            EXPECT_EQ(player->LocalScale(), Vec3(1));
        }
        Tap(popup.tray.Close().Object());
        EXPECT_FALSE(popup.IsOpened());
    }
}

}  // namespace
}  // namespace Infrastructure
