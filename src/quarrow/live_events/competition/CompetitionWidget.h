// The race among the menu's side widgets: the time left, the player's place and how many rewards are new. A
// panel slides out of it to tell what the last level has changed.
#pragma once

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/toolkit/widgets/Widget.h"

namespace Engine {
class Text;
}
namespace Infrastructure {
class Sign;
namespace Pool {
class PoolService;
}
}  // namespace Infrastructure

namespace Features::Competition {

class CompetitionWidget final : public MainMenu::Widget {
public:
    struct Panel {
        Engine::SceneObject& mainRoot;
        Engine::Text& label;
    };
    CompetitionWidget(const Pieces& pieces, Infrastructure::Sign& placeSign, const Panel& panel)
        : Widget(pieces), placeSign_(placeSign), panel_(panel) {}
    void Construct(Infrastructure::TooltipService& tooltipService,
                   const Infrastructure::Pool::PoolService& pools) {
        Widget::Construct(tooltipService);
        pools_ = &pools;
    }

    struct Look {
        std::string place;
        int newRewardCount = 0;
        bool isLocked = false;
        bool isHighlighted = false;  // something waits to be opened
    };
    void Show(const Look& look);

    // What it says changes once it is out.
    static constexpr float PanelChangeTime = 0.95f;
    Engine::Task<> PlayPanelAsync(std::string text, std::string nextText, Engine::CancellationToken token);
    Engine::Vec2 PanelPosition() const { return panel_.mainRoot.GetTransform().Position(); }

private:
    Infrastructure::Sign& placeSign_;
    Panel panel_;
    const Infrastructure::Pool::PoolService* pools_ = nullptr;
    bool isHighlighted_ = false;
};

CompetitionWidget& BuildCompetitionWidget(Engine::SceneObject& widget);

}  // namespace Features::Competition
