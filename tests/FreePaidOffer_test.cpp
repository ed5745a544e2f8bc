// The ladder of free and paid gifts as players climb it, also when the game ends between paying and
// receiving. Its pictures stand beside the test program.
#include <gmock/gmock.h>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/economy/wallet/Wallet.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/PurchaseState.h"
#include "quarrow/shop/free_paid_offer/FreePaidOfferService.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace {

using namespace Infrastructure;
using Features::Economy::CurrencyType;
using Features::Economy::Wallet;
using Features::FreePaidOffer::FreePaidOfferService;

constexpr const char* Offers = R"({"datas": [
    {"id": "qw_free_paid_1", "group": "FreePaid", "price": 1}, {"id": "qw_free_paid_2", "group": "FreePaid", "price": 30},
    {"id": "qw_free_paid_3", "group": "FreePaid", "price": 1}]})";

// Six steps for all players; two for those who have spent 20.
std::string Ladders(int days) {
    std::string rewards;
    auto add = [&](int preset, const char* offer, int coins) {
        rewards += fmt::format(
            R"({}{{"presetId": {}, "InAppOfferId": "{}", "rewardJson": "{{\"currencyOfferRewards\":[{{\"currencyType\":\"Coins\",\"amount\":{}}}]}}"}})",
            rewards.empty() ? "" : ",", preset, offer, coins);
    };
    add(1, "none", 10);
    add(1, "qw_free_paid_1", 1000);
    add(1, "none", 20);
    add(1, "none", 30);
    add(1, "qw_free_paid_2", 5000);
    add(1, "none", 40);
    add(2, "none", 50);
    add(2, "qw_free_paid_3", 9000);
    return fmt::format(R"({{"feature": [{{"isFeatureEnabled": true, "unlockLevel": 2, "durationSec": {}}}],
        "presets": [{{"presetId": 1}}, {{"presetId": 2, "cumulativeSpentMin": 20}}], "rewards": [{}]}})",
                       days * 86400, rewards);
}

class FreePaidOfferTest : public testing::Test {
protected:
    // The clock begins on a Monday noon, a ladder on Wednesday.
    void Begin(int days = 7, const char* publisher = R"({"hasStore": true})") {
        game = std::make_unique<GameFixture>(
            1, TestLevel{.tables = {{"MainMenuUnlockConfig", R"({"datas": [{"unlockLevelNumber": 2}]})"},
                                    {"InAppConfig", Offers},
                                    {"FreePaidOfferConfig", Ladders(days)},
                                    {"PublisherSdk", publisher}}});
        game->UntilScene("2_game");
        game->WinLevel();
        game->UntilScene("1_meta");
        game->Run(1);
    }
    void Open() {
        game->Do("tap FreePaidOfferWidget");
        game->Do("until popup FreePaidOfferPopup");
        game->Run(1);
    }
    void CollectBought() {
        // The menu may have invited to the ladder meanwhile.
        if (game->Service<PopupService>().IsPopupOpened("FreePaidOfferPopup")) game->Do("tap Close");
        game->Do("until popup RewardApplyPopup");
        game->Run(5);
        game->Do("tap Collect");
        game->Do("until closed RewardApplyPopup");
        game->Run(2);
    }
    // The store has the money and tells of it, as after a start.
    void PayBefore(const char* product) {
        auto& store = game->Service<IPublisherSdk>();
        game->Await(store.PurchaseProduct({product, TNProductType::Consumable}, "", "", ""));
        store.OnNonConfirmedPurchaseReceived.Raise();
        game->Run(0.5f);
    }
    void SpendAway(int days) {
        game->Do("pause");
        game->Do("clock " + std::to_string(days * 86400));
        game->Do("resume");
        game->Run(2);  // the menu may start anew
    }
    void Tap(int step) {
        game->Do(fmt::format("tap \"Step {}\"", step));
        game->Run(0.3f);
    }
    void Shoot(const std::string& name) {
        game->Do("shot " + Engine::ContentFolder::BesideProgram().Root() + "/../gift-ladder-" + name +
                 ".png");
    }
    std::vector<std::string> ReportedSteps() {
        std::vector<std::string> steps;
        Engine::JsonValue events = game->Do("events");
        for (Engine::JsonNode event : Engine::JsonNode(events)) {
            if (event.Has("name") && event["name"].AsText() == "special_offer_reward_received")
                steps.push_back(event["extra1"].AsText());
        }
        return steps;
    }
    int Coins() { return game->Service<Wallet>().GetCount(CurrencyType::Coins); }
    FreePaidOfferService& Ladder() { return game->Service<FreePaidOfferService>(); }
    bool IsInMenu() {
        try {
            Open();
            game->Do("tap Close");
            game->Do("until closed FreePaidOfferPopup");
            return true;
        } catch (const CommandFailed&) {
            return false;
        }
    }

    std::unique_ptr<GameFixture> game;
};

TEST_F(FreePaidOfferTest, IsClimbedStepByStep) {
    Begin();
    const int before = Coins();
    Shoot("menu");
    Open();
    Shoot("first");
    Tap(3);
    Shoot("locked");
    EXPECT_EQ(Coins(), before);
    Tap(1);
    Tap(2);  // too early: it still arrives
    EXPECT_EQ(Coins(), before + 10);
    game->Run(0.4f);
    Shoot("moving");
    game->Run(2);
    Tap(2);
    game->Run(0.3f);  // the store's answer
    EXPECT_EQ(Coins(), before + 1010);
    CollectBought();
    Shoot("third");
    Tap(3);
    game->Run(3);
    Tap(4);
    game->Run(3);
    Shoot("fifth");
    Tap(5);
    CollectBought();
    Tap(6);
    game->Run(3);
    Shoot("end");
    EXPECT_EQ(Coins(), before + 10 + 1000 + 20 + 30 + 5000 + 40);
    const std::vector<std::string> reported = ReportedSteps();
    ASSERT_EQ(reported.size(), 6u);
    EXPECT_EQ(
        reported[4],
        R"({"rewardIndex":5,"skin_id":1,"reward_type":"iap","is_last_free_reward":0,"is_last_iap_reward":1})");
    game->Do("tap Close");
    game->Do("until closed FreePaidOfferPopup");
    EXPECT_FALSE(IsInMenu());
    for (const char* command : {"pause", "clock 10", "resume"}) game->Do(command);
    game->Run(1.1f);
    EXPECT_FALSE(IsInMenu()) << "the next one comes with the next week";

    // They have spent enough for another ladder by now.
    SpendAway(2);
    EXPECT_EQ(Ladder().Steps().size(), 2u);
    EXPECT_TRUE(IsInMenu());
}

TEST_F(FreePaidOfferTest, GivesWhatWasPaidForBeforeTheGameWasKilledOnce) {
    Begin();
    Open();
    Tap(1);
    game->Restart();
    game->UntilScene("1_meta");
    const int before = Coins();
    game->Restart(true);
    game->UntilScene("1_meta");
    PayBefore("qw_free_paid_1");
    CollectBought();
    EXPECT_EQ(Coins(), before + 1000);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 2);
    game->Restart(true);
    game->UntilScene("1_meta");
    game->Run(1);
    EXPECT_EQ(Coins(), before + 1000);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 2);

    // For a ladder that is over: the player has it, and loses no gift of the new one.
    SpendAway(2);
    game->Run(5);
    EXPECT_EQ(Ladder().CurrentSkin(), Features::FreePaidOffer::FreePaidOfferSkinType::SkinType_2)
        << "one new week, and not two";
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 0);
    PayBefore("qw_free_paid_1");
    CollectBought();
    EXPECT_EQ(Coins(), before + 2000);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 0);
}

TEST_F(FreePaidOfferTest, KeepsTheGiftsBehindABoughtStepWhenThePhonesDateIsWrong) {
    Begin();
    game->Run(5);  // the time server has answered
    Open();
    Tap(1);
    game->Run(3);
    Tap(2);
    CollectBought();
    game->Do("server refuse");
    SpendAway(9);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 2);
    game->Do("server up");
    SpendAway(-9);
    game->Run(10);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 2);
    game->Do("server refuse");
    SpendAway(9);
    game->Do("server up");
    SpendAway(1);  // and this time the date is right
    game->Run(10);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 0);
}

TEST_F(FreePaidOfferTest, BeginsAnewThoughAStepWasBoughtOnAWrongDate) {
    Begin();
    game->Do("server refuse");
    SpendAway(400);
    game->Run(5);  // until the servers have been asked
    Open();
    Tap(1);
    game->Run(3);
    Tap(2);
    CollectBought();
    game->Do("server up");
    SpendAway(-400);
    game->Run(10);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 2);
    SpendAway(7);
    game->Run(10);
    EXPECT_EQ(Ladder().CurrentOfferIdx(), 0);
}

TEST_F(FreePaidOfferTest, IsOfferedOnlyInItsDays) {
    Begin(3);
    EXPECT_FALSE(IsInMenu());
    SpendAway(2);
    Open();
    SpendAway(3);
    game->Do("until closed FreePaidOfferPopup");
    EXPECT_FALSE(IsInMenu());
}

// To stop it in a hurry, this is all that is published. Analysts are told of each look for a ladder.
TEST_F(FreePaidOfferTest, EndsWithItsSwitchAlone) {
    Begin();
    game->Do("until popup FreePaidOfferPopup");  // the menu invites to it
    game->Do("tap Close");
    game->Do("until closed FreePaidOfferPopup");
    game->UpdateRemoteTable("FreePaidOfferConfig", R"({"feature": [{"isFeatureEnabled": false}]})");
    game->StartLevel();
    game->UntilScene("2_game");
    game->WinLevel();
    game->UntilScene("1_meta");
    game->Run(2);
    EXPECT_THROW(game->Do("tap FreePaidOfferWidget"), CommandFailed);
    game->Restart();
    game->Do("events");
    game->UntilScene("1_meta");
    game->Run(1);
    EXPECT_FALSE(IsInMenu());
    EXPECT_THAT(Engine::ToJson(game->Do("events")), testing::HasSubstr("special_offer_available"));
}

TEST_F(FreePaidOfferTest, IsNotThereWithoutAStore) {
    Begin(7, "{}");
    EXPECT_FALSE(IsInMenu());
}

}  // namespace
