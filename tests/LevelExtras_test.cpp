#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/ui/Text.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/extra_collectables/CollectableCurrencyService.h"
#include "quarrow/gameplay/extra_collectables/ExtraCollectableHud.h"
#include "quarrow/gameplay/extra_items/ExtraItemsSpawner.h"
#include "quarrow/gameplay/extra_items/ObjectSpawnConfig.h"
#include "quarrow/gameplay/hole/CharacterManager.h"
#include "quarrow/gameplay/items/CollectableItem.h"
#include "quarrow/gameplay/items/ItemTemplates.h"
#include "quarrow/gameplay/level_creation/LevelCreateManager.h"
#include "quarrow/gameplay/session/LevelSessionData.h"
#include "quarrow/gameplay/target_markers/TargetMarkerService.h"
#include "quarrow/gameplay/target_markers/TargetMarkers.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"
#include "quarrow/words/LevelEvents.h"

namespace {

using namespace Features::Level;
using Features::Economy::CurrencyType;
using Features::Events::CollectItemEvent;
using Infrastructure::MainUIProvider;

// Plays the first level anew with these things scattered over it.
void Scatter(GameFixture& game, std::string_view rows) {
    game.UntilScene("2_game");
    game.Service<Infrastructure::ConfigProvider>().Get<ObjectSpawnConfig>().ReplaceData(
        fmt::format(R"({{"objectSpawnDatas": [{}]}})", rows));
    game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
    game.Run(1);
    game.UntilScene("2_game");
}

std::vector<Engine::Vec3> PlacesOf(const std::vector<CollectableItem*>& items) {
    std::vector<Engine::Vec3> places;
    for (const CollectableItem* item : items) {
        if (!item->IsCollected()) places.push_back(item->GetTransform().Position());
    }
    return places;
}

TEST(LevelExtras, CoinsAreCountedAndSurviveASnapshot) {
    GameFixture game;
    Scatter(game, R"({"collectableType": "Coin", "unlockLevel": 1, "count": 5, "yPosition": 2},
                     {"collectableType": "BonusClock", "unlockLevel": 2, "count": 3})");
    auto& spawner = game.Service<ExtraItemsSpawner>();
    auto& currency = game.Service<CollectableCurrencyService>();
    auto& hud = game.Service<MainUIProvider>().Hud().Part<ExtraCollectableHud>();
    auto shows = [&](std::string_view text) {
        auto texts = hud.TryGetSlot(CollectableType::Coin)->Object().FindAllBelow<Engine::Text>();
        return std::ranges::any_of(texts, [&](const Engine::Text* label) { return label->Value() == text; });
    };
    ASSERT_EQ(spawner.GetItems().size(), 5u);
    EXPECT_TRUE(shows("0/5"));

    for (int i = 0; i < 2; ++i) game.Service<CollectItemEvent>().Execute(spawner.GetItems()[i]);
    game.Run(2);
    EXPECT_EQ(currency.GetCollectedCount(CurrencyType::Coins), 2);
    EXPECT_EQ(currency.GetCollectedCount(CurrencyType::Life), 0);
    EXPECT_TRUE(shows("2/5"));

    LevelSessionData snapshot;
    spawner.SaveSessionState(snapshot);
    currency.SaveSessionState(snapshot);
    EXPECT_EQ(snapshot.collectedCurrency[CollectableType::Coin], std::pair(2, 5));
    auto& scope = Infrastructure::SceneScope::Running().back()->Services();
    auto resumed = scope.Make<ExtraItemsSpawner>();
    resumed->RestoreSessionState(snapshot);
    resumed->Initialize();
    EXPECT_EQ(PlacesOf(resumed->GetItems()), PlacesOf(spawner.GetItems()));
}

TEST(LevelExtras, EatenCoinsArePaidWithTheWin) {
    GameFixture game(
        1, {.tables = {{"LevelCompleteConfig", R"({"completeReward": [{"rewardCoinCount": 40}]})"}}});
    Scatter(game, R"({"collectableType": "Coin", "unlockLevel": 1, "count": 5, "yPosition": 2})");
    game.Do("stick 0 0");
    game.Run(0.1f);
    const auto coins = [&] {
        return game.Service<Features::Economy::Wallet>().GetCount(CurrencyType::Coins);
    };
    const int before = coins();
    for (int i = 0; i < 2; ++i)
        game.Service<CollectItemEvent>().Execute(game.Service<ExtraItemsSpawner>().GetItems()[i]);
    game.EatTasks();
    game.Do("until popup LevelCompletePopup 5");
    EXPECT_EQ(coins() - before, 42);
}

TEST(LevelExtras, AKindWithoutAModelStopsNothing) {
    GameFixture game;
    Engine::LogRecorder log;
    Scatter(game, R"({"collectableType": "None", "unlockLevel": 1, "count": 2},
                     {"collectableType": "Coin", "unlockLevel": 1, "count": 1})");
    EXPECT_EQ(game.Service<ExtraItemsSpawner>().GetItems().size(), 1u);
    EXPECT_TRUE(log.Contains("'None' is not spawned, as it has no model"));
}

TEST(LevelExtras, MarksWhatIsSeenAndPointsToWhatIsNot) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Run(1);
    Engine::Vec3 hole = game.Service<CharacterManager>().GetPosition();
    const auto& items = game.Service<Features::LevelConfiguration::LevelCreateManager>().GetItems();
    CollectableItem &near = *items.front(), &far = *items.back();
    near.SetPositionAndRotation(hole + Engine::Vec3(2, 0, 2), Engine::NoRotation);
    far.SetPositionAndRotation(hole + Engine::Vec3(40, 0, 0), Engine::NoRotation);

    auto& markers = game.Service<TargetMarkerService>();
    const TargetMarkersRoot& root = game.Service<MainUIProvider>().Part<TargetMarkersRoot>();
    markers.AddTarget(near, "strawberry");
    markers.AddTarget(far, "strawberry");
    game.Run(0.5f);
    auto shown = root.Object().FindAllBelow<PoolableTargetMarker>();
    auto pointers = root.Object().FindAllBelow<PoolableTargetIconPointer>();
    ASSERT_EQ(shown.size(), 1u);
    ASSERT_EQ(pointers.size(), 1u);
    Engine::Rect inside = root.Clamped().WorldRect();
    Engine::Vec3 at = pointers[0]->GetTransform().Position();
    EXPECT_NEAR(at.x, inside.Max().x, 0.01f);
    EXPECT_NEAR(std::clamp(at.y, inside.min.y, inside.Max().y), at.y, 0.01f);

    markers.MarkForRemove(near);
    far.Object().Destroy();
    game.Run(0.1f);
    EXPECT_TRUE(root.Object().FindAllBelow<PoolableTargetView>().empty());
}

}  // namespace
