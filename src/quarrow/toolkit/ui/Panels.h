// What a screen's parts stand on: trays with their title, cards, rows, lists.
//
//     Tray& tray = AddTray(content, {.size = {900, 1170}, .title = "Settings"});
//     ScrollView& list = AddBoardList(tray);
//     Row& music = AddRow(list.Content().Object(), {.picture = "music", .text = "Music"});
#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "quarrow/toolkit/style/Parts.h"
#include "quarrow/toolkit/ui/Buttons.h"

namespace Infrastructure {

// The honey-coloured tray of a popup, with its ribbon over the upper edge. Each time it comes, the ribbon
// drops into place and what stands on the tray pops up, one after another.
class Tray final : public Engine::Component {
public:
    struct Pieces {
        Engine::Text* title = nullptr;
        GameButton* close = nullptr;
        GameButton* info = nullptr;
    };
    explicit Tray(const Pieces& pieces) : title_(pieces.title), close_(pieces.close), info_(pieces.info) {}

    // Throw when the tray was made without them.
    Engine::Text& Title() const { return *title_; }
    // Of the ribbon.
    void SetTone(Tone tone) const;
    GameButton& Close() const { return *close_; }
    GameButton& Info() const { return *info_; }

    // For a popup whose parts come in a way of their own.
    void SkipEntrance() const { entrance_.Complete(false); }
    void OnEnabled() override;
    void OnDisabled() override { SkipEntrance(); }

private:
    BroTweenSafe entrance_;
    Engine::Ref<Engine::Text> title_;
    Engine::Ref<GameButton> close_, info_;
};

struct TraySpec {
    // With a height of 0 the tray holds what is added to it in a column, and is as high as that; see
    // AddGroup.
    Engine::Vec2 size{900, 0};
    std::string title;
    Tone tone = Tone::Purple;
    bool hasTitle = true;
    bool hasClose = true;
    bool hasInfo = false;
};
Tray& AddTray(Engine::SceneObject& parent, const TraySpec& spec);
// The largest tray, for a live event's page. A banner leaves room for it and its ribbon.
Tray& AddBoard(Engine::SceneObject& parent, Tone tone = Tone::Purple);
// What it says, in as many lines as that needs.
Engine::Text& AddDescription(const Tray& tray);
// A line of several parts in such a tray, as high as the tallest.
Engine::SceneObject& AddGroup(const Tray& tray, float spacing = Style::CardGap);
// The ribbon alone. Its centre belongs on the upper edge of what it names.
Engine::Text& AddTitle(Engine::SceneObject& parent, std::string text, Tone tone = Tone::Purple);

class Card final : public Engine::Graphic {
public:
    explicit Card(Style::CardKind kind) : kind_(kind) {}
    void SetKind(Style::CardKind kind) {
        kind_ = kind;
        Repaint();
    }
    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override {
        Style::Card(painter, rect, kind_);
    }

private:
    Style::CardKind kind_;
};
Card& AddCard(Engine::SceneObject& parent, Engine::Vec2 size, Style::CardKind kind = Style::CardKind::Plain);

// A card of a list: a picture on the left, a text, and room on the right for what the row is about.
class Row final : public Engine::Component {
public:
    Row(Icon* icon, Engine::Text& label) : icon_(icon), label_(label) {}
    Icon& Picture() const { return *icon_; }
    Engine::Text& Label() const { return *label_; }

private:
    Engine::Ref<Icon> icon_;
    Engine::Ref<Engine::Text> label_;
};
struct RowSpec {
    std::string picture;
    std::string text;
    Engine::Vec2 size{788, 120};
    float roomOnTheRight = 200;
};
Row& AddRow(Engine::SceneObject& parent, const RowSpec& spec);

// A speech bubble. Its tail stands at a point along one of its sides, in the bubble's own space.
class Bubble final : public Engine::Graphic {
public:
    explicit Bubble(Style::TooltipKind kind) : kind_(kind) {}
    void SetTail(Style::TailSide side, float at);
    // Hidden, it keeps its place.
    void SetTailActive(bool isActive);
    void Paint(Engine::Painter& painter, const Engine::Rect& rect) const override;

private:
    Style::TooltipKind kind_;
    Style::TailSide side_ = Style::TailSide::None;
    float tailAt_ = 0;
    bool isTailActive_ = true;
};

// The cream inside of a tray, as a window that scrolls its Content().
constexpr Engine::Edges BoardMargins{56, 56, 100, 44};
Engine::ScrollView& AddBoardWindow(const Tray& tray, const Engine::Edges& margins = BoardMargins);
// The same for a column of rows that arranges itself. Add the rows to its Content().
Engine::ScrollView& AddBoardList(const Tray& tray, const Engine::Edges& margins = BoardMargins);

}  // namespace Infrastructure
