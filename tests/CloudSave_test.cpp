#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/platform/Files.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/economy/ads/Advertisement.h"
#include "quarrow/economy/ads/AdvertisementState.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/recommendations/RecommendationState.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace {

using Features::Level::LevelService;
using namespace Infrastructure::PurchaseSystem;

class CloudSaveTest : public testing::Test {
protected:
    CloudSaveTest() { game.UntilScene("2_game"); }
    int Level() { return game.Service<LevelService>().CurrentLevelNumber(); }
    // Without playing them; the next one is loaded.
    void Win(int levels) {
        for (int i = 0; i < levels; ++i) {
            game.Service<LevelService>().ScheduleIncrement();
            auto applied = game.Service<LevelService>().ApplyScheduledAsync({});
            game.Run(0.1f);
            applied.Result();
        }
        game.Service<Infrastructure::SceneLoadController>().LoadGameScene();
        game.Run(2);
    }
    void ReinstallWithoutConnection() {
        game.Reinstall();
        game.Game().Server()->Answer({.path = "/v2/account/authenticate/device", .dropped = true});
        game.UntilScene("2_game");
    }

    int Coins() {
        return game.Service<Features::Economy::Wallet>().GetCount(Features::Economy::CurrencyType::Coins);
    }

    GameFixture game{1, {.tables = {{"PublisherSdk", R"({"hasStore": true})"}}}};
};

TEST_F(CloudSaveTest, BringsTheGameBackToADeviceThatLostIt) {
    Win(6);
    using Features::Economy::CurrencyType;
    game.Service<Features::Economy::Wallet>().Increase(CurrencyType::Coins, 77, {});
    int coins = game.Service<Features::Economy::Wallet>().GetCount(CurrencyType::Coins);
    // What was paid for lies in two parts of its own.
    using Infrastructure::AdvertisementState, Infrastructure::PurchaseSystem::PurchaseState;
    auto progress = [this]() -> Infrastructure::Progress& {
        return game.Service<Infrastructure::SaveStorage>().GetProgress();
    };
    progress().advertisementState.Open<AdvertisementState>().isPremium = true;
    progress().purchaseState.Open<PurchaseState>().cumulativeSpendedUsd = 5;
    game.Reinstall();
    game.Run(3);
    EXPECT_EQ(Level(), 7);
    EXPECT_EQ(game.Service<Features::Economy::Wallet>().GetCount(CurrencyType::Coins), coins);
    EXPECT_TRUE(progress().advertisementState.Open<AdvertisementState>().isPremium);
    EXPECT_EQ(progress().purchaseState.Open<PurchaseState>().cumulativeSpendedUsd, 5);
    game.Game().GetWorld().CheckTree();
}

// One lost answer, and the player does nothing but look.
TEST_F(CloudSaveTest, IsAskedUntilItAnswers) {
    Win(6);
    for (const char* path : {"/v2/account/authenticate/device", "/v2/storage"}) {
        SCOPED_TRACE(path);
        game.Reinstall();
        game.Game().Server()->Answer({.path = path, .dropped = true});
        game.UntilScene("2_game");
        EXPECT_EQ(Level(), 1);
        game.Run(10);
        EXPECT_EQ(Level(), 7);
    }
}

// It logs players in and takes nothing else from them.
TEST_F(CloudSaveTest, AServerThatRefusesEachSessionIsAskedWithPauses) {
    game.Reinstall();
    game.Game().Server()->Answer({.path = "/v2/account/*", .times = -1});
    game.Game().Server()->Answer({.path = "/*", .times = -1, .status = 401});
    game.UntilScene("2_game");
    game.Service<PurchaseManager>().InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Yourself, "");
    Win(1);
    game.Do("pause");
    game.Do("resume");
    game.Run(600);
    EXPECT_LT(game.Game().Server()->TakeRequests().size(), 150u);
}

TEST_F(CloudSaveTest, ALateRefusalOfAnOldSessionLeavesTheNewOne) {
    game.Run(1);
    auto& cloud = game.Service<Features::Social::CloudSaveService>();
    game.Game().Server()->Answer({.path = "/v2/storage", .status = 401, .delaySeconds = 3});
    game.Game().Server()->Answer({.path = "/v2/storage", .status = 401});
    auto slow = cloud.UploadServerProgressAsync(), quick = cloud.UploadServerProgressAsync();
    auto token = [this] { return game.Service<Features::Social::SocialService>().Session()->authToken; };
    const std::string old = token();
    game.Run(2);
    const std::string fresh = token();
    EXPECT_NE(fresh, old);
    game.Run(3);
    EXPECT_FALSE(slow.Result());
    EXPECT_EQ(token(), fresh);
}

// The copy that the phone itself has sent is no other game.
TEST_F(CloudSaveTest, APlayerWithOnePhoneIsNeverAsked) {
    game.Reinstall(true);
    game.Do("server delay 2");
    game.UntilScene("2_game");
    Win(6);
    game.Do("pause");
    game.Do("resume");
    game.Run(20);
    game.Restart(true);
    game.UntilScene("2_game");
    game.Run(5);
    Win(1);
    EXPECT_FALSE(game.Do("state")["popups"].Size());
}

TEST_F(CloudSaveTest, AsksWhichGameToKeepWhenBothWerePlayed) {
    Win(6);
    for (const auto& [button, level] : {std::pair{"KeepCloud", 7}, {"KeepHere", 2}}) {
        SCOPED_TRACE(button);
        ReinstallWithoutConnection();
        game.Run(1);
        EXPECT_EQ(Level(), 1) << "a game without a server is a game";
        game.Do("stick 0 1");
        game.Run(1);
        game.Do("stick off");
        Win(1);
        game.Do("until popup CloudSavePopup");
        game.Run(1);
        game.Do(std::string("tap ") + button);
        game.Run(3);
        EXPECT_EQ(Level(), level);
        game.Restart();
        game.Run(3);
        EXPECT_EQ(Level(), level);
        EXPECT_THROW(game.Do("tap KeepHere"), CommandFailed) << "it is settled";
    }
    game.Reinstall();
    game.Run(3);
    EXPECT_EQ(Level(), 2) << "the cloud holds the chosen game";
}

// What waits in the store belongs to the player's own game, which the cloud has yet to tell of.
TEST_F(CloudSaveTest, GivesWhatWasPaidForToTheGameThatComesBack) {
    const int atFirst = Coins();
    Win(6);
    game.Do("pause");
    game.Do("resume");
    game.Run(1);
    const int before = Coins();
    game.Do("store pending");
    game.Service<PurchaseManager>().InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Yourself, "");
    game.Run(1);
    game.Do("store deliver");
    ReinstallWithoutConnection();
    game.Run(1);
    EXPECT_EQ(Coins(), atFirst) << "given to a game that is about to go";
    game.Run(10);
    EXPECT_EQ(Level(), 7);
    EXPECT_GT(Coins(), before);
    const int after = Coins();
    game.Restart(true);
    game.Run(10);
    EXPECT_EQ(Coins(), after);
}

// With either game the other one's purchases come along, once.
TEST_F(CloudSaveTest, LeavesNothingBehindThatWasPaidFor) {
    auto buy = [this](OfferId id) {
        const int before = Coins();
        game.Service<PurchaseManager>().InitiatePurchase(id, OpeningMethod::Yourself, "");
        game.Run(1);
        return Coins() - before;
    };
    Win(6);
    const int bought = buy(OfferId::qw_coins_gold_1);
    EXPECT_GT(bought, 0);
    for (const char* button : {"KeepCloud", "KeepHere"}) {
        SCOPED_TRACE(button);
        const int inTheCloud = Coins();
        ReinstallWithoutConnection();
        game.Run(1);
        buy(OfferId::qw_no_ads);
        EXPECT_EQ(buy(OfferId::qw_coins_gold_1), bought);
        const int here = Coins();
        Win(1);
        game.Do("until popup CloudSavePopup");
        game.Run(1);
        game.Do(std::string("tap ") + button);
        game.Run(5);
        // Kept here, it gets all that was ever bought in the cloud's: once before, and once in the first
        // round.
        EXPECT_EQ(Coins(), button == std::string("KeepCloud") ? inTheCloud + bought : here + 2 * bought);
        EXPECT_TRUE(game.Service<Infrastructure::Advertisement>().IsPremium());
        const int after = Coins();
        game.Restart();
        game.Run(5);
        EXPECT_EQ(Coins(), after);
    }
}

// The wallet lay in the part that is damaged, so what was bought is given anew.
TEST_F(CloudSaveTest, BringsBackWhatItCanWhenThePartWithTheLevelsIsDamaged) {
    using namespace Features::Social;
    Win(6);
    const int before = Coins();
    game.Service<PurchaseManager>().InitiatePurchase(OfferId::qw_coins_gold_1, OpeningMethod::Yourself, "");
    game.Run(2);
    const int bought = Coins() - before;
    EXPECT_GT(bought, 0);
    auto& progress = game.Service<Infrastructure::SaveStorage>().GetProgress();
    progress.recommendationState.Open<Features::Recommendations::RecommendationState>()
        .noAdsRecommendationShown = true;
    game.Do("pause");
    game.Do("resume");
    game.Run(1);
    auto& social = game.Service<SocialService>();
    game.Await(social.Client().WriteStorageObjectsAsync(
        *social.Session(), {{.collection = "game", .key = "all", .value = R"({"levelIdx": "six"})"}}));
    game.Reinstall(true);
    game.UntilScene("2_game");
    const int atFirst = Coins();
    game.Run(5);
    EXPECT_EQ(Level(), 1);
    EXPECT_EQ(Coins(), atFirst + bought);
    auto& back = game.Service<Infrastructure::SaveStorage>().GetProgress();
    EXPECT_TRUE(back.recommendationState.Open<Features::Recommendations::RecommendationState>()
                    .noAdsRecommendationShown);
}

// On the server every session ends some day.
TEST_F(CloudSaveTest, GoesOnWhenTheSessionIsOver) {
    game.Game().Server()->MoveClock(200 * 86400.0);
    Win(6);
    for (int i = 0; i < 2; ++i) {
        game.Do("pause");
        game.Do("resume");
        game.Run(2);
    }
    game.Reinstall();
    game.Run(3);
    EXPECT_EQ(Level(), 7);
}

// A part that neither the file nor its backup holds in a form that this build knows.
TEST_F(CloudSaveTest, HasAPartThatCanBeReadNowhereElse) {
    using Features::Recommendations::RecommendationState;
    using namespace Infrastructure;
    auto progress = [this]() -> Progress& { return game.Service<SaveStorage>().GetProgress(); };
    Win(6);
    progress().recommendationState.Open<RecommendationState>().noAdsRecommendationShown = true;
    game.Do("pause");
    std::string text = ProgressToJson(progress());
    const size_t value = text.find("true", text.find("noAdsRecommendationShown"));
    ASSERT_NE(value, std::string::npos);
    text.replace(value, 4, "[1]");
    JsonFileSaveLoader loader(game.Service<Engine::Files>(), game.Service<SaveStorage::Settings>().seed);
    for (int i = 0; i < 2; ++i) loader.Save("main.json", text, true);
    game.Restart(true);
    game.Run(1);
    game.Do("pause");  // sends nothing that would replace what the cloud has
    game.Do("resume");
    game.Run(5);
    EXPECT_EQ(Level(), 7);
    EXPECT_TRUE(progress().recommendationState.Open<RecommendationState>().noAdsRecommendationShown);
}

TEST_F(CloudSaveTest, AResetIsNotUndoneByWhatHappensMeanwhile) {
    Win(6);
    game.Do("pause");
    game.Do("resume");
    // The server takes its time, and then can't delete the copy.
    game.Game().Server()->Answer({.path = "/api/*", .status = 500, .delaySeconds = 2});
    game.Service<Infrastructure::SaveStorage>().ResetProgress();
    game.Run(0.5f);
    game.Do("pause");
    game.Do("resume");
    game.Run(10);
    EXPECT_EQ(Level(), 1);
    game.Restart();
    game.Run(10);
    EXPECT_EQ(Level(), 1);
}

}  // namespace
