// The pages of the menu, which fill the screen, and the button that starts a level.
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
