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

namespace {

constexpr float TabsHeight = 182, ChosenWidth = 420, ChosenRise = 34;
constexpr float ChosenPicture = 150, OtherPicture = 112;

}  // namespace

void BottomTabs::Choose(int index) {
    if (chosen_ == index) return;
    chosen_ = index;
    Show();
    OnChosen.Raise(index);
}

void BottomTabs::Show() {
    auto count = static_cast<float>(tabs_.size());
    float width = GetRectTransform().Size().x, other = (width - ChosenWidth) / std::max(count - 1, 1.0f);
    float left = 0;
    for (int i = 0; i < static_cast<int>(tabs_.size()); ++i) {
        const Parts& tab = tabs_[static_cast<size_t>(i)];
        bool isChosen = i == chosen_;
        float own = isChosen ? ChosenWidth : other;
        Place(*tab.button)
            .Size(own, TabsHeight + (isChosen ? ChosenRise : 0))
            .In(Spot::BottomLeft, {left, 0});
        left += own;
        tab.plate->SetActive(isChosen);
        tab.label->SetActive(isChosen);
        float size = isChosen ? ChosenPicture : OtherPicture;
        Place(*tab.picture).On(Spot::Middle, {0, isChosen ? 50 : 0});
        tab.picture->GetTransform().SetLocalScale(size / OtherPicture);
    }
}

void BottomTabs::SetNews(int index, std::string text) {
    Parts& tab = tabs_.at(static_cast<size_t>(index));
    if (!tab.news) {
        if (text.empty()) return;
        tab.news = AddBadge(*tab.picture, BadgeKind::News);
        Place(*tab.news).On(Spot::TopRight, {-4, -8});
    }
    tab.news->Object().SetActive(!text.empty());
    tab.news->SetText(std::move(text));
}

BottomTabs& AddBottomTabs(SceneObject& parent, const std::vector<BottomTabs::Tab>& tabs, int chosen) {
    constexpr float Beyond = 400;
    SceneObject& object = Place(parent.AddChild("Tabs")).FillBottom(TabsHeight);
    Place(object.AddChild("Back")).Fill({-Beyond, -Beyond, 0, -Beyond}).Add<Shape>(Style::BottomTabs);
    auto& bottomTabs = object.Add<BottomTabs>();
    bottomTabs.chosen_ = chosen;
    for (const BottomTabs::Tab& tab : tabs) {
        SceneObject& own = object.AddChild(tab.name);
        own.Add<TapArea>();
        auto& button = own.Add<CustomButton>();
        button.SetScaleMod(ScaleMod::None);
        SceneObject& plate = Place(own.AddChild("Plate")).Fill();
        plate.Add<Shape>(Style::ChosenTab);
        SceneObject& picture = tab.isInHole ? AddHole(own, OtherPicture, tab.picture).Object()
                                            : AddIcon(own, tab.picture, OtherPicture).Object();
        Text& label =
            AddText(own, tab.name,
                    {.size = 50, .letters = Letters::White, .color = Style::ColorsOf(Tone::Yellow).outline});
        Place(label).FillBottom(60, {20, 20, 0, 20});
        int index = static_cast<int>(bottomTabs.tabs_.size());
        bottomTabs.tabs_.push_back({button, plate, picture, label.Object(), nullptr});
        bottomTabs.clicks_ += button.OnClick.Subscribe([&bottomTabs, index] { bottomTabs.Choose(index); });
    }
    bottomTabs.Show();
    return bottomTabs;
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
