// What fills the whole screen: the pages of the menu, its tabs, and the button that starts a level.
//
//     Page& shop = AddPage(screen, {.title = "Shop", .hasCoins = true});       cards go into shop.Content()
//     PlayButton& play = AddPlayButton(menu);
//     play.SetDifficulty(Tone::Orange, "hard", "Hard");
#pragma once

#include "quarrow/toolkit/ui/Meters.h"

namespace Infrastructure {

// Table tiles below a coloured head with the title.
class Page final : public Engine::Component {
public:
    struct Pieces {
        Engine::SceneObject& content;
        Engine::Text& title;
        Counter* coins = nullptr;
        GameButton* close = nullptr;
    };
    explicit Page(const Pieces& pieces);

    // Under the head, down to the screen's foot.
    Engine::SceneObject& Content() const { return *content_; }
    Engine::Text& Title() const { return *title_; }
    Counter& Coins() const { return *coins_; }
    GameButton& Close() const { return *close_; }

private:
    Engine::Ref<Engine::SceneObject> content_;
    Engine::Ref<Engine::Text> title_;
    Engine::Ref<Counter> coins_;
    Engine::Ref<GameButton> close_;
};
struct PageSpec {
    std::string title;
    bool hasCoins = false;
    bool hasClose = false;
};
Page& AddPage(Engine::SceneObject& parent, const PageSpec& spec);

// The tabs at the foot of the menu; one is chosen and stands higher.
class BottomTabs final : public Engine::Component {
public:
    Engine::Event<int> OnChosen;

    struct Tab {
        std::string picture;
        std::string name;
        bool isInHole = false;  // as the play tab's is
    };
    int Chosen() const { return chosen_; }
    void Choose(int index);
    // Red news on a tab; an empty text takes them away.
    void SetNews(int index, std::string text);
    CustomButton& ButtonOf(int index) const { return *tabs_.at(static_cast<size_t>(index)).button; }

private:
    friend BottomTabs& AddBottomTabs(Engine::SceneObject& parent, const std::vector<Tab>& tabs, int chosen);
    struct Parts {
        Engine::Ref<CustomButton> button;
        Engine::Ref<Engine::SceneObject> plate, picture, label;
        Engine::Ref<Sign> news;
    };
    void Show();

    std::vector<Parts> tabs_;
    Engine::Subscriptions clicks_;
    int chosen_ = 0;
};
BottomTabs& AddBottomTabs(Engine::SceneObject& parent, const std::vector<BottomTabs::Tab>& tabs, int chosen);

// The largest button of the game. Its colour warns of hard levels, a flame tells of a winning streak.
class PlayButton final : public Engine::Component {
public:
    PlayButton(GameButton& button, Sign& difficulty) : button_(button), difficulty_(difficulty) {}

    GameButton& Button() const { return *button_; }
    void SetText(std::string text) { button_->SetText(std::move(text)); }
    // A level of no special difficulty has neither picture nor name.
    void SetDifficulty(Tone tone, std::string picture = {}, std::string name = {});
    // "x3"; empty without a streak.
    void SetStreak(std::string factor);

private:
    Engine::Ref<GameButton> button_;
    Engine::Ref<Sign> difficulty_;
    Engine::Ref<Engine::SceneObject> glow_, flame_;
};
PlayButton& AddPlayButton(Engine::SceneObject& parent, float width = 740);

}  // namespace Infrastructure
