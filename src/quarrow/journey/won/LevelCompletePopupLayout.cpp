#include "engine/ui/TypewriterText.h"
#include "quarrow/economy/ads/RewardAdsButton.h"
#include "quarrow/journey/won/LevelCompletePopup.h"
#include "quarrow/live_events/win_streak/TextKeys.h"
#include "quarrow/live_events/win_streak/WinStreakUIPanel.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Engine;
using namespace Infrastructure;

namespace {

struct Lying {
    Vec2 at;  // from the hole's middle
    float size;
};
// From the front to the back.
constexpr Lying Heap[] = {{{0, -10}, 200},  {{-105, -70}, 150}, {{100, -75}, 150}, {{-160, 45}, 140},
                          {{165, 50}, 150}, {{-70, 120}, 150},  {{85, 130}, 160},  {{0, -125}, 130}};

Text& AddFigure(SceneObject& card, const char* picture, float share, const TextSpec& spec) {
    SceneObject& half = Place(card.AddChild(picture)).Size(394, 150).On({share, 0.5f});
    Place(AddIcon(half, picture)).Size(104).On(Spot::Left, {76, 0});
    Text& text = AddText(half, {}, spec);
    Place(text).Fill({144, 10, 0, 0});
    return text;
}

}  // namespace

void ShowHeap(SceneObject& heap, const std::vector<std::string>& pictures) {
    for (size_t i = heap.Children().size(); i-- > 0;) heap.Children()[i]->Destroy();
    if (pictures.empty()) return;
    for (size_t i = std::size(Heap); i-- > 0;)
        Place(AddIcon(heap, pictures[i % pictures.size()], Heap[i].size)).On(Spot::Middle, Heap[i].at);
}

LevelCompletePopup::Pieces LevelCompletePopup::LayOut(SceneObject& popup) {
    constexpr float HoleSize = 430, HoleHeight = 145;
    Tray& tray = AddTray(AddPopupContent(popup), {.hasClose = false});
    SceneObject& prize = Place(tray.Object().AddChild("Prize")).Size(HoleSize).On(Spot::Top, {0, HoleHeight});
    prize.Add<LayoutElement>().SetIgnoresLayout(true);
    prize.SetAsFirstSibling();  // the ribbon lies over it
    AddHole(prize, HoleSize, {});
    SceneObject& heap = Place(prize.AddChild("Heap")).Size(HoleSize).On(Spot::Middle, {0, 40});
    Pieces pieces;
    pieces.tray = tray;
    pieces.heap = heap;
    pieces.prize = prize;
    pieces.header = tray.Title().Object().Add<TypewriterText>();

    SceneObject& card = AddCard(tray.Object(), {788, 150}).Object();
    pieces.coinsText = AddFigure(
        card, "coin", 0.25f, {.size = Style::TitleText, .letters = Letters::Coins, .align = AlignX::Left});
    pieces.timeTxt = AddFigure(card, "time-up", 0.75f, {.size = Style::HeadingText, .align = AlignX::Left});
    pieces.winStreakPanel =
        WinStreak::AddWinStreakUIPanel(tray.Object(), 788, LocKeys::WinStreak::BannerHeader);
    pieces.agreeBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.rewardAdsBtn = AddRewardAdsButton(tray);
    return pieces;
}

}  // namespace Features::Level
