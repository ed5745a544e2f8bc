// The points of won levels fly into the menu's widgets. scoring.png beside the test program shows them on
// their way.
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/ui/Text.h"
#include "quarrow/live_events/scoring/ScoringViews.h"
#include "quarrow/live_events/scoring/ScoringVisualizeService.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace {

using namespace Features::MainMenu;
using namespace Features::Scoring;

class ScoringTest : public testing::Test {
protected:
    ScoringTest() {
        game.UntilScene("1_meta");
        game.Run(1);
        auto build = +[](Engine::SceneObject& widget) -> Widget& {
            return widget.Add<Widget>(Widget::LayOut(widget, "pass"));
        };
        game.Service<Infrastructure::AssetCatalogue>().Add("TestPass", {"TestPass", build});
        heard = Scoring().OnComplete.Subscribe([this](ScoringFeature feature) { landed.push_back(feature); });
    }
    ScoringVisualizeService& Scoring() { return game.Service<ScoringVisualizeService>(); }
    void Bring(WidgetId id, std::string text) {
        auto& widgets = game.Service<WidgetManager>();
        widgets.GetOrAddWidgetAsync({id, "TestPass", std::move(text)}, {}).Result();
        widgets.ShowWidgets();
    }

    void Shoot(const std::string& name) {
        game.Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../" + name);
    }

    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"}}}};
    std::vector<ScoringFeature> landed;
    Engine::Subscription heard;
};

TEST_F(ScoringTest, FliesWhatWasScheduledAndTellsWhenItHasLanded) {
    Bring(WidgetId::SeasonPass, "12d");
    Bring(WidgetId::Competition, "3d");
    Scoring().Schedule(ScoringFeature::SeasonPass, 38, 2);
    Scoring().Schedule(ScoringFeature::Competition, 4, 2);
    Engine::Task<> all = Scoring().ExecuteScheduledAsync({});
    EXPECT_TRUE(Scoring().IsScheduled(ScoringFeature::SeasonPass));

    // What the level gave, and what the streak makes of it.
    game.Do("until text +19");
    game.Run(0.5f);
    Shoot("scoring.png");
    game.Do("until text +38");
    EXPECT_FALSE(Scoring().IsScheduled(ScoringFeature::SeasonPass));
    game.Run(1.5f);
    EXPECT_EQ(landed, (std::vector{ScoringFeature::Competition, ScoringFeature::SeasonPass}));
    EXPECT_TRUE(all.IsDone());
}

// Several levels were won before a menu had time to show their points: each widget tells what it gets in one sum.
TEST_F(ScoringTest, SeveralWinsBringOneSumToEachWidget) {
    Bring(WidgetId::SeasonPass, "12d");
    Bring(WidgetId::Competition, "3d");
    for (int win = 0; win < 7; ++win) {
        Scoring().Schedule(ScoringFeature::Competition, 10, 2);
        Scoring().Schedule(ScoringFeature::SeasonPass, 100, 2);
    }
    Engine::Task<> all = Scoring().ExecuteScheduledAsync({});
    game.Do("until text +350");
    game.Run(0.3f);
    Shoot("scoring-many.png");
    std::vector<const Engine::Text*> words;
    for (const auto* sum :
         game.Service<Infrastructure::MainUIProvider>().CountersRoot().FindAllBelow<ScoringTextView>())
        std::ranges::copy(sum->Object().FindAllBelow<Engine::Text>(), std::back_inserter(words));
    EXPECT_EQ(words.size(), 4u);
    for (const Engine::Text* one : words) {
        for (const Engine::Text* other : words) {
            const Engine::Vec2 apart(one->GetTransform().Position() - other->GetTransform().Position());
            // Half of each; a line is higher than its letters.
            const Engine::Vec2 both =
                (one->PreferredSize() + other->PreferredSize()) * Engine::Vec2(0.5f, 0.4f);
            const Engine::Vec2 room = both * one->GetTransform().Scale().x;
            EXPECT_TRUE(one == other || std::abs(apart.x) >= room.x || std::abs(apart.y) >= room.y)
                << one->Value() << " lies on " << other->Value();
        }
    }
    game.Run(4);
    EXPECT_TRUE(all.IsDone());
    EXPECT_EQ(landed.size(), 14u);
}

// The streak reached its top with the last of them.
TEST_F(ScoringTest, AFactorThatOnlySomeWinsHadIsNotShown) {
    Bring(WidgetId::SeasonPass, "12d");
    for (auto [points, factor] : {std::pair{10, 1}, {20, 1}, {80, 2}})
        Scoring().Schedule(ScoringFeature::SeasonPass, points, factor);
    Engine::Task<> all = Scoring().ExecuteScheduledAsync({});
    game.Do("until text +110 1");  // from the beginning
}

// Points wait for the next menu when the player leaves before they have begun to fly, and only then.
TEST_F(ScoringTest, KeepsThePointsOfAMenuThatWasLeftAtOnce) {
    Bring(WidgetId::SeasonPass, "12d");
    for (float seconds : {0.1f, 0.8f}) {
        Scoring().Schedule(ScoringFeature::SeasonPass, 5, 1);
        Engine::CancellationSource left;
        Engine::Task<> all = Scoring().ExecuteScheduledAsync(left.Token());
        game.Run(seconds);
        left.Cancel();
        game.Run(3);
        EXPECT_TRUE(all.IsDone());
        EXPECT_EQ(Scoring().IsScheduled(ScoringFeature::SeasonPass), seconds < 0.5f);
        EXPECT_TRUE(landed.empty());
    }
}

}  // namespace
