// A board whose tray holds a ranking: a list of numbered rows on a test screen.
#pragma once

#include "quarrow/toolkit/lists/ScrollElementList.h"
#include "quarrow/toolkit/ui/TestStage.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Infrastructure {

class RankRow final : public ScrollElement<int> {
public:
    RankRow(int place, CustomButton& button) : ScrollElement(place) {
        click_ = button.OnClick.Subscribe([this] { HandleClick(); });
    }

private:
    Engine::Subscription click_;
};

struct ListFixture : TestStage {
    static constexpr float RowHeight = 120, Gap = Style::RowGap;

    explicit ListFixture(int count) {
        for (int i = 0; i < count; ++i) AddRank(i);
        list.RefreshVerticalLayout();
    }
    RankRow& AddRank(int place, int index = -1) {
        Row& row = AddRow(list.ElementsRoot(),
                          {.picture = "competition", .text = "Player " + std::to_string(place + 1)});
        CustomButton& button = row.Object().Add<CustomButton>();
        Engine::Place(
            AddCounter(row.Object(),
                       {.picture = "coin", .text = std::to_string(9000 - place), .width = 220, .height = 64}))
            .In(Engine::Spot::Right, {-30, 0});
        RankRow& rank = row.Object().Add<RankRow>(place, button);
        list.AddElement(rank, index);
        return rank;
    }

    Tray& tray = AddTray(canvas, {.size = {1000, 1670}, .title = "Ranking", .tone = Tone::Orange});
    ScrollElementList<int>& list =
        AddScrollElementList<int>(AddBoardWindow(tray), {.padding = Engine::Edges(8, 24), .spacing = Gap});
};

}  // namespace Infrastructure
