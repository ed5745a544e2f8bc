#include "quarrow/toolkit/ui/Pages.h"

#include "quarrow/toolkit/tweens/ButtonBounceContinuous.h"

namespace Infrastructure {

using namespace Engine;

Page::Page(const Pieces& pieces)
    : content_(pieces.content), title_(pieces.title), coins_(pieces.coins), close_(pieces.close) {}

Page& AddPage(SceneObject& parent, const PageSpec& spec) {
    constexpr float HeadHeight = 170, Beyond = 400;  // under a notch
    SceneObject& page = Place(parent.AddChild("Page")).Fill();
    Place(page.AddChild("Floor")).Fill({-Beyond, -Beyond, 0, -Beyond}).Add<Shape>(Style::TableFloor);
    SceneObject& content = Place(page.AddChild("Content")).Fill({0, 0, HeadHeight, 0});
    SceneObject& head = Place(page.AddChild("Head")).FillTop(HeadHeight);
    Place(head.AddChild("Back")).Fill({-Beyond, -Beyond, -Beyond, 0}).Add<Shape>(Style::PageHead);

    Text& title = AddText(head, spec.title,
                          {.size = 68,
                           .letters = Letters::White,
                           .color = Style::ColorsOf(Tone::Purple).outline,
                           .align = spec.hasCoins ? AlignX::Left : AlignX::Center});
    float right = spec.hasClose ? 160 : Style::ScreenEdge;
    Place(title).Fill({spec.hasCoins ? Style::ScreenEdge : 160, spec.hasCoins ? right + 320 : 160, 0, 6});
    Page::Pieces pieces{content, title};
    if (spec.hasCoins) {
        pieces.coins = &AddCounter(head, {.picture = "coin", .hasPlus = true});
        Place(*pieces.coins).In(Spot::Right, {-right, 3});
    }
    if (spec.hasClose) {
        pieces.close = &AddCloseButton(head);
        Place(*pieces.close).On(Spot::Right, {-92, 3});
    }
    return page.Add<Page>(pieces);
}

void PlayButton::SetDifficulty(Tone tone, std::string picture, std::string name) {
    button_->SetTone(tone);
    difficulty_->Object().SetActive(!name.empty());
    if (name.empty()) return;
    difficulty_->SetText("<sprite name=" + picture + "> " + name);
    difficulty_->Label().SetLook(Style::InkText(Style::ColorsOf(tone).outline));
}

void PlayButton::SetStreak(std::string factor) {
    if (!flame_ && factor.empty()) return;
    if (!flame_) {
        SceneObject& glow = Place(Object().AddChild("Glow")).Fill();
        glow.Add<Shape>(Style::StreakGlow).SetRaycastTarget(false);
        glow.SetAsFirstSibling();
        glow_ = glow;
        Icon& flame = AddIcon(Object(), "streak", 150);
        Place(flame).On(Spot::TopRight, {-24, -14});
        Text& text =
            AddText(flame.Object(), {},
                    {.size = 58, .letters = Letters::White, .color = Style::ColorsOf(Tone::Orange).outline});
        Place(text).FillBottom(90);
        flame_ = flame.Object();
    }
    glow_->SetActive(!factor.empty());
    flame_->SetActive(!factor.empty());
    flame_->FindBelow<Text>(true)->SetText(std::move(factor));
}

PlayButton& AddPlayButton(SceneObject& parent, float width) {
    SceneObject& object = Place(parent.AddChild("Play")).Size(width, Style::XL.height);
    GameButton& button = AddButton(object, {.size = Style::XL, .width = width});
    button.Object().Add<ButtonBounceContinuous>(object, ButtonBounceContinuous::Params{.betweenDelay = 2});
    Sign& difficulty = AddSign(object, {}, {76, 30, 200, Style::Tag}, {.size = 44});
    Place(difficulty).On(Spot::Top, {0, 4});
    difficulty.Object().SetActive(false);
    return object.Add<PlayButton>(button, difficulty);
}

}  // namespace Infrastructure
