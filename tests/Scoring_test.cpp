// The points of won levels fly into the menu's widgets. scoring.png beside the test program shows them on
// their way.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "quarrow/main_menu/widgets/WidgetManager.h"
#include "quarrow/season_competition/scoring/ScoringVisualizeService.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"

namespace {

using namespace Features::MainMenu;
using namespace Features::Scoring;

class ScoringTest : public testing::Test {
protected:
    ScoringTest() {
        game.UntilScene("1_meta");
        game.Run(1);
        auto& assets = game.Service<Infrastructure::AssetCatalogue>();
        assets.Add("TestPass", {"TestPass", +[](Engine::SceneObject& widget) -> Widget& {
                                    return widget.Add<Widget>(Widget::LayOut(widget, "pass"));
                                }});
        heard = Scoring().OnComplete.Subscribe([this](ScoringFeature feature) { landed.push_back(feature); });
    }
    ScoringVisualizeService& Scoring() { return game.Service<ScoringVisualizeService>(); }
    void Bring(WidgetId id, std::string text) {
        auto& widgets = game.Service<WidgetManager>();
        widgets.GetOrAddWidgetAsync({id, "TestPass", std::move(text)}, {}).Result();
        widgets.ShowWidgets();
    }

    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"}}}};
    std::vector<ScoringFeature> landed;
    Engine::Subscription heard;
};

TEST_F(ScoringTest, FliesWhatWasScheduledAndTellsWhenItHasLanded) {
    Bring(WidgetId::SeasonPass, "12d");
    Bring(WidgetId::Competition, "3d");
    Scoring().Schedule(ScoringFeature::SeasonPass, 37);
    Scoring().Schedule(ScoringFeature::Competition, 4);
    EXPECT_TRUE(Scoring().IsScheduled(ScoringFeature::SeasonPass));
    Engine::Task<> all = Scoring().ExecuteScheduledAsync({});
    game.Run(1);
    game.Do("until text +37");
    game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../scoring.png");
    EXPECT_FALSE(Scoring().IsScheduled(ScoringFeature::SeasonPass));
    EXPECT_TRUE(landed.empty());
    game.Run(2);
    EXPECT_EQ(landed, (std::vector{ScoringFeature::Competition, ScoringFeature::SeasonPass}));
    EXPECT_TRUE(all.IsDone());
}

}  // namespace
