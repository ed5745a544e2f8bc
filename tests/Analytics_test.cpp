// What analysts read of a player's first minutes. Their reports know each event by these very words.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "GameFixture.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/timer/LevelTimeManager.h"
#include "quarrow/shop/ShopController.h"
#include "quarrow/social/account/AnalyticsContextCreator.h"

namespace {

using Features::Boosters::BoosterType;
using Features::Economy::CurrencyType;
using Infrastructure::PurchaseSystem::OfferId;
using Infrastructure::PurchaseSystem::OpeningMethod;

// "SoftIncome level_complete": the call and its words. Of a level's long extra only its kind.
std::vector<std::string> EventsOf(GameFixture& game) {
    std::vector<std::string> told;
    const Engine::JsonValue events = game.Do("events");
    for (Engine::JsonNode event : Engine::JsonNode(events)) {
        std::string line;
        for (Engine::JsonNode value : event) {
            if (!value.IsText()) continue;  // amounts are the designers'
            std::string text = value.AsText();
            if (size_t kind = text.find("\"type\":\""); text.starts_with('{') && kind != text.npos) {
                text = text.substr(kind + 8, text.find('"', kind + 8) - kind - 8);
            } else if (text.starts_with('{')) {
                continue;
            }
            if (!text.empty()) line += (line.empty() ? "" : " ") + text;
        }
        told.push_back(std::move(line));
    }
    return told;
}

TEST(Analytics, KnowsEachEventOfASessionByItsName) {
    GameFixture game(1, {.tables = {{"PublisherSdk", R"({"hasAds": true, "hasStore": true})"},
                                    {"LevelCompleteConfig",
                                     R"({"completeReward": [{"rewardCoinCount": 40, "adsMultiplier": 2}]})"},
                                    {"ResurrectConfig", R"({"currencyResurrectDatas": [
                                         {"loseReason": "Timer", "currency": "Coins", "price": 150,
                                          "resurrectAddedSeconds": 20}]})"},
                                    {"ResurrectOfferConfig", "{}"}}});
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_THAT(EventsOf(game),
                testing::UnorderedElementsAre("Event tn_version_engine", "Event tn_smart_flow",
                                              "SoftIncome welcome bonus", "Event special_offer_available",
                                              "ApplicationLoaded", "Event cross_config []"));
    auto& wallet = game.Service<Features::Economy::Wallet>();
    wallet.Set(CurrencyType::Coins, 2000, "test");

    // A won level with a bought booster and an advertisement.
    auto& boosters = game.Service<Features::Boosters::BoostersManager>();
    boosters.OpenBoosterBuyPopup(*boosters.FindModel(BoosterType::TimeFreeze));
    game.Do("until popup BoosterBuyPopup");
    game.Do("tap Buy");
    game.Do("until closed BoosterBuyPopup");
    game.Do("stick 0 0");
    game.Run(0.1f);
    game.EatTasks();
    game.Do("until popup LevelCompletePopup");
    game.Run(1);
    game.Do("ads rewarded");
    game.Do("tap RewardAdsButton/Button");
    game.Run(1);
    game.UntilScene("2_game");
    EXPECT_THAT(EventsOf(game),
                testing::ElementsAre("SoftOutcome booster_buy_TimeFreeze", "LevelStarted test original",
                                     "SoftIncome level_complete", "LevelCompleted test original",
                                     "RewardedOffer ad_rewarded_level_complete_multi",
                                     "Click LevelCompletePopup RewardAdsButton",
                                     "SoftIncome level_complete_multiply", "Event special_offer_available"));

    // One that is lost in spite of a second chance. Coins for an advertisement, and the life is bought back.
    auto& clock = game.Service<Features::Level::LevelTimeManager>();
    game.Do("stick 0 0");
    game.Run(clock.SecondsLeft() + 0.5f);
    game.Do("until popup ResurrectPopup");
    game.Run(1);
    game.Do("tap BuyButton");
    game.Run(23);
    game.Do("ads rewarded");
    game.Service<Features::ShopUi::ShopController>().ExecuteBuyAttempt(OfferId::qw_rewarded_coins,
                                                                       OpeningMethod::Yourself, "test");
    game.Run(1);
    game.Service<Features::Economy::LifeController>().TryBuyLife();
    EXPECT_THAT(EventsOf(game),
                testing::ElementsAre("LevelStarted test original", "SoftOutcome resurrect",
                                     "LevelFailed test original", "SoftOutcome health_outcome",
                                     "Event health_outcome health_outcome",
                                     "Click ShopPopup qw_rewarded_coins", "SoftIncome qw_rewarded_coins",
                                     "SoftOutcome health_buy", "SoftIncome health_income_by_coin",
                                     "Event health_income health_income_by_coin"));
}

// The device has the same account as before, however long the log-in takes.
TEST(Analytics, KnowsThePlayerWhileTheDeviceLogsIn) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Run(1);
    auto context = [&game]() -> auto& { return game.Service<Features::Social::AnalyticsContextCreator>(); };
    const std::string player = context().GetMainContext();
    EXPECT_THAT(player, testing::Not(testing::HasSubstr("Not Connected")));
    game.Restart();
    game.Do("server delay 2");
    game.UntilScene("2_game");
    EXPECT_EQ(context().GetMainContext(), player);
    game.Restart();
    game.Do("server refuse");
    game.UntilScene("2_game");
    game.Run(1);
    EXPECT_THAT(context().GetMainContext(), testing::HasSubstr("Not Connected"));
}

}  // namespace
