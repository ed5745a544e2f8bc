#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/lives/LifeConfiguration.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/menu/BottomPanelBase.h"
#include "quarrow/journey/menu/MenuTable.h"
#include "quarrow/journey/menu/StartLevelButtonView.h"
#include "quarrow/live_events/reward_track/RewardTrackHud.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"
#include "quarrow/toolkit/main_ui/MainUICanvasHandler.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/tooltips/TooltipService.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Economy;
using namespace Features::MainMenu;

// A player who won the first level, after which the menu is open.
class MenuTest : public testing::Test {
protected:
    MenuTest() {
        game.UntilScene("2_game");
        game.WinLevel();
        game.UntilScene("1_meta");
        game.Service<Infrastructure::ConfigProvider>().Get<LifeConfiguration>().ReplaceData(
            R"({"defaultMaxCount": 5, "lifePriceCoin": 100})");
    }
    void StartLevel() {
        game.Do("tap \"Play level 2\"");
        game.Do("until popup PreBoostersPopup");
        game.Run(1);
        game.Do("tap Play");
    }
    void LoseLives(int count) {
        for (int i = 0; i < count; ++i) Lives().LoseLife();
    }
    BottomPanelBase& Panel() {
        return game.Service<Infrastructure::MainUIProvider>().Part<BottomPanelBase>();
    }
    LifeController& Lives() { return game.Service<LifeController>(); }

    GameFixture game{1, {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"}}}};
};

TEST_F(MenuTest, LeadsIntoTheNextLevelAndALevelLeadsBack) {
    StartLevel();
    game.UntilScene("2_game");
    EXPECT_THROW(game.Do("tap \"Play level 2\""), CommandFailed);
    game.Do("stick 0 0");
    game.Run(0.5f);
    game.Do("tap Settings");
    game.Do("until popup SettingsPopup");
    game.Do("tap Leave");
    game.Do("until popup QuitLevelPopup");
    game.Do("tap Leave");
    game.Run(1);
    game.Do("tap Leave");
    game.Do("until popup PreBoostersPopup");
    game.Do("tap Close");
    game.UntilScene("1_meta");
    EXPECT_EQ(Lives().LifeAmount(), 4);
    game.Do("until text \"Play level 2\"");
    game.Game().GetWorld().CheckTree();
}

TEST_F(MenuTest, NothingCoversWhatLiesOnItsTable) {
    auto& ui = game.Service<Infrastructure::MainUIProvider>();
    const auto& table = ui.Part<MenuTable>();
    auto& bar = ui.Hud().Part<Features::RewardTrack::RewardTrackHudProgress>();
    const auto& button = ui.Hud().Part<StartLevelButtonView>();
    const std::string picture = Engine::ContentFolder::BesideProgram().Root() + "/../menu-covered.png";
    for (const float banner : {0.0f, 200.0f}) {
        for (const bool hasBar : {false, true}) {
            ui.Part<Infrastructure::MainUICanvasHandler>().SetBanner(banner > 0, banner);
            bar.Object().SetActive(hasBar);
            game.Run(0.1f);
            game.Do("shot " + picture);
            const Engine::Rect above = bar.GetRectTransform().WorldRect();
            const float top = hasBar ? above.min.y : above.Max().y,
                        bottom = button.GetRectTransform().WorldRect().Max().y;
            for (const auto& thing : table.world.Props()) {
                const float place = table.view.camera.WorldToScreen(thing.center).y;
                if (thing.radius > 0) EXPECT_TRUE(bottom < place && place < top) << banner << hasBar;
            }
        }
    }
}

TEST_F(MenuTest, OffersLivesToAPlayerWithoutAny) {
    game.Service<Wallet>().Set(CurrencyType::Coins, 100, "test");
    LoseLives(5);
    game.Do("tap \"Play level 2\"");
    game.Do("until popup BuyLifePopup");
    game.Do("tap Refill");
    game.Do("until closed BuyLifePopup");
    EXPECT_EQ(Lives().LifeAmount(), 5);

    LoseLives(5);
    Lives().AddInfiniteLifeTime(10);
    StartLevel();
    game.UntilScene("2_game");
}

TEST_F(MenuTest, HasTabsThatFollowTheirScreens) {
    auto reported = [&] {
        std::string screens;
        const Engine::JsonValue events = game.Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event["event"].AsText() == "Screen") screens += event["screen"].AsText() + " ";
        }
        return screens;
    };
    EXPECT_EQ(reported(), "main_screen ");
    game.Do("tap button_team");
    game.Do("until popup TeamScreen");
    EXPECT_EQ(reported(), "team_screen ");
    EXPECT_TRUE(Panel().IsToggled("button_team"));
    game.Service<Infrastructure::PopupService>().CloseActivePopups();
    EXPECT_TRUE(Panel().IsToggled("button_play"));

    game.Do("tap button_team");
    game.Run(1);
    game.Do("tap button_play");
    game.Do("until closed TeamScreen");

    game.Do("tap button_team");
    game.Do("until popup TeamScreen");
    game.Service<Features::Events::StartLevelRequest>().Execute();
    game.Do("until popup PreBoostersPopup");
    game.Do("until closed TeamScreen");
    EXPECT_TRUE(Panel().IsToggled("button_play"));
}

// A popup may begin to open between press and release.
TEST_F(MenuTest, NoTooltipPointsAtWhatAPopupCovers) {
    using namespace Infrastructure;
    auto isShown = [this] {
        Tooltip* tooltip = game.Service<TooltipService>().TryGetTooltip(TooltipType::WhiteBlue);
        tooltip->Show("Here", Panel().Object().Rectangle());
        return tooltip->Object().IsActive();
    };
    EXPECT_TRUE(isShown());
    game.Do("popup SettingsPopup");
    EXPECT_FALSE(isShown());
}

TEST_F(MenuTest, AsksForARatingFromACertainLevelOn) {
    auto isAskedFrom = [&](int level) {
        game.UpdateRemoteTable("AdsConfig",
                               fmt::format(R"({{"datas": [{{"rateUsMinLvlNumber": {}}}]}})", level));
        game.Restart();
        game.UntilScene("1_meta");
        game.Run(1);
        return game.Service<Infrastructure::Advertisement>().IsRateAppPopupShown();
    };
    EXPECT_FALSE(isAskedFrom(3));
    EXPECT_TRUE(isAskedFrom(2));
    game.Do("tap button_team");
    game.Do("until popup TeamScreen");
}

// In the order of WidgetsConfig, not in that of the features.
TEST_F(MenuTest, ShowsTheWidgetsThatFeaturesBring) {
    auto build = [](Engine::SceneObject& widget) -> Widget& {
        return widget.Add<Widget>(Widget::LayOut(widget, "missions"));
    };
    game.Service<Infrastructure::AssetCatalogue>().Add("TestWidget", {"TestWidget", build});
    auto& widgets = game.Service<WidgetManager>();
    int taps = 0;
    auto bring = [&](WidgetId id, bool isUnlocked = true) {
        return widgets
            .GetOrAddWidgetAsync(
                {id, "TestWidget", std::string(Engine::EnumName(id)), [&] { ++taps; }, isUnlocked}, {})
            .Result();
    };
    Engine::Ref<Widget> missions = bring(WidgetId::Missions), pass = bring(WidgetId::SeasonPass),
                        locked = bring(WidgetId::Competition, false);
    EXPECT_EQ(bring(WidgetId::Missions), missions);
    EXPECT_FALSE(missions->Object().IsActive());
    widgets.ShowWidgets();
    game.Run(0.1f);
    EXPECT_FALSE(locked->Object().IsActive());
    auto heightOf = [](const Widget& widget) { return widget.GetRectTransform().WorldRect().Center().y; };
    EXPECT_GT(heightOf(*pass), heightOf(*missions));
    game.Do("tap Missions");
    game.Run(1);
    EXPECT_EQ(taps, 1);

    StartLevel();
    game.UntilScene("2_game");
    EXPECT_FALSE(missions->Object().IsActive());
    widgets.RecreateWidgetAsync({WidgetId::Missions, "TestWidget"}, {}).Result();
    game.Run(0.1f);
    EXPECT_FALSE(missions);
    EXPECT_FALSE(widgets.TryGetWidget(WidgetId::Missions)->Object().IsActive());
    EXPECT_TRUE(widgets.RemoveWidget(WidgetId::Missions));
    EXPECT_FALSE(widgets.RemoveWidget(WidgetId::Missions));
}

TEST(Menu, HasAShopWidgetWhereTheTabsAreSwitchedOff) {
    GameFixture game(1,
                     {.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 1}]})"},
                                 {"BottomPanelConfiguration", R"({"featureData": [{"isEnabled": false}]})"},
                                 {"PublisherSdk", R"({"hasAds": true, "hasStore": true})"}}});
    auto hasNews = [&] {
        const auto* widget = game.Service<WidgetManager>().TryGetWidget(WidgetId::Shop);
        return Engine::JsonNode(game.Do("tree " + widget->Object().Name())).ToJson().find("\"!\"") !=
               std::string::npos;
    };
    game.UntilScene("1_meta");
    game.Run(1);
    EXPECT_TRUE(hasNews()) << "free coins wait";
    game.Do("tap ShopWidget");
    game.Do("until popup ShopPopup");
    game.Run(1);
    game.Do("tap Close");
    game.Do("until closed ShopPopup");
    EXPECT_FALSE(hasNews());
    game.Do("pause");
    game.Do("clock 86400");
    game.Do("resume");
    game.Run(2);
    EXPECT_TRUE(hasNews()) << "a new day has begun";
}

}  // namespace
