#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>

#include <chrono>
#include <cstdio>

#include "GameFixture.h"
#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/backend_client/game_server/Client.h"
#include "quarrow/core/time/AppTimeTracker.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/time/TimeCyclesService.h"
#include "quarrow/core/utilities/InternetConnectChecker.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "stand_ins/game_server/Listener.h"

namespace {

using namespace Engine;
using Infrastructure::AppTimeTracker;
using Infrastructure::DateTimeService;
using Infrastructure::TimeCycleType;

std::vector<std::string> Texts(JsonNode list) {
    std::vector<std::string> texts;
    for (size_t i = 0; i < list.Size(); ++i) texts.push_back(list[i].AsText());
    return texts;
}

TEST(Driver, StateTellsWhatAPlayerSees) {
    GameFixture game;
    JsonValue booting = game.Do("state");
    EXPECT_TRUE(booting["hole"].IsNull());
    EXPECT_TRUE(booting["secondsLeft"].IsNull());

    game.UntilScene("2_game");
    game.Do("stick 0 -1");
    game.Run(1);
    game.Do("stick off");
    JsonValue state = game.Do("state");
    EXPECT_EQ(state["scene"].AsText(), "2_game");
    EXPECT_EQ(state["popups"].Size(), 0u);
    EXPECT_EQ(state["level"]["number"].AsInt(), 1);
    EXPECT_EQ(state["level"]["id"].AsText(), "test");
    EXPECT_LT(state["hole"]["position"][2].AsDouble(), -0.5);
    EXPECT_EQ(state["hole"]["size"].AsInt(), 1);
    EXPECT_NEAR(state["secondsLeft"].AsDouble(), 89, 0.2);
    EXPECT_EQ(state["tasks"]["StrawberrySmile"].AsInt(), 12);
    EXPECT_EQ(state["items"]["Bomb"].AsInt(), 2);
    EXPECT_FALSE(state["balances"]["Coins"].IsNull());
}

TEST(Driver, FindsPopupsAndTextsAndClosesWhatItOpened) {
    GameFixture game;
    game.UntilScene("2_game");
    EXPECT_THAT(game.Do("tap Settings")["hit"].AsText(), testing::EndsWith("/Settings"));
    game.Do("until popup SettingsPopup 2");
    game.Do("until text Settings 0");
    EXPECT_EQ(Texts(game.Do("state")["popups"]), std::vector<std::string>{"SettingsPopup"});
    EXPECT_THROW(game.Do("until closed SettingsPopup 1"), CommandFailed) << "it is still open";
    // The popup lies over the whole screen and takes the tap.
    EXPECT_THAT(game.Do("tap 20 940")["hit"].AsText(), testing::HasSubstr("SettingsPopup"));
    game.Do("tap Tray/Close");
    game.Do("until closed SettingsPopup 2");
    EXPECT_EQ(game.Do("state")["popups"].Size(), 0u);
}

TEST(Driver, PlaySaysSoWhenTheLevelIsLeft) {
    GameFixture game(1, {.seconds = 3});
    game.UntilScene("2_game");
    game.Do("stick 0 1");
    game.Run(0.1f);
    game.Do("stick off");
    game.Do("until popup ResurrectPopup");
    for (int cross = 0; cross < 2; ++cross) {
        game.Run(1);
        game.Do("tap Tray/Close");
    }
    game.Do("until popup PreBoostersPopup");
    game.Run(0.5f);
    game.Do("tap \"Try again\"");
    EXPECT_THAT([&] { game.Do("play"); },
                testing::ThrowsMessage<CommandFailed>(testing::HasSubstr("the level was left")));
}

TEST(Driver, AMalformedCommandChangesNothing) {
    GameFixture game;
    game.UntilScene("2_game");
    std::string before = ToJson(game.Do("state")) + ToJson(game.Do("frames 0"));
    for (const char* command : {"",
                                "frame 3",
                                "frames",
                                "frames -1",
                                "frames 1.5",
                                "frames nan",
                                "frames 1 2 3",
                                "frames 5 1e30",
                                "until popup",
                                "until pop SettingsPopup",
                                "until popup SettingsPopup -1",
                                "tap",
                                "tap NoSuchThing",
                                "drag 1 2 3",
                                "drag 1 2 3 x",
                                "stick 1",
                                "stick up 1",
                                "tree NoSuchThing",
                                "shot",
                                "shot /no/such/folder/a.png",
                                "server",
                                "server delay",
                                "server upside",
                                "store",
                                "store closed",
                                "clock soon",
                                "clock 1e99"}) {
        EXPECT_THROW(game.Do(command), CommandFailed) << command;
    }
    EXPECT_EQ(ToJson(game.Do("state")) + ToJson(game.Do("frames 0")), before);
}

TEST(Driver, TellsEachAnalyticsCallOnce) {
    GameFixture game;
    game.UntilScene("2_game");
    const JsonValue events = game.Do("events");
    int incomes = 0;
    for (Engine::JsonNode event : Engine::JsonNode(events))
        incomes += event["event"].AsText() == "SoftIncome";
    EXPECT_EQ(incomes, 1) << "a new player is given coins";
    EXPECT_EQ(game.Do("events").Size(), 0u);
}

TEST(Driver, TheClockMovesTrustedTimeAndNothingElse) {
    GameFixture game;
    game.UntilScene("2_game");
    auto [before, wasTrusted] = game.Service<DateTimeService>().TryGetServerTime();
    std::string state = ToJson(game.Do("state"));
    game.Do("clock 86400");
    EXPECT_EQ(ToJson(game.Do("state")), state);
    game.Run(1);
    auto [after, isTrusted] = game.Service<DateTimeService>().TryGetServerTime();
    EXPECT_TRUE(wasTrusted && isTrusted);
    EXPECT_NEAR(after - before, 86401, 1);
}

// What the real store promises, as purchases are tried out with this one.
TEST(Driver, TheStoreKeepsWhatWasPaidForUntilItIsConfirmed) {
    using namespace Infrastructure;
    GameFixture game(1, {.tables = {{"PublisherSdk", R"({"hasStore": true})"}}});
    game.UntilScene("2_game");
    auto store = [&]() -> IPublisherSdk& { return game.Service<IPublisherSdk>(); };
    auto buy = [&](const char* product, TNProductType type) {
        return game.Await(store().PurchaseProduct({product, type}, "", "", ""));
    };
    auto confirmed = buy("coins", TNProductType::Consumable);
    store().ConfirmPurchase(confirmed).Result();
    auto waiting = buy("coins", TNProductType::Consumable);
    game.Do("store pending");
    EXPECT_THROW(buy("crown", TNProductType::NonConsumable), TNBillingError);
    game.Do("store cancel");
    EXPECT_THROW(buy("box", TNProductType::Consumable), TNBillingError);
    EXPECT_EQ(Texts(game.Do("native")).back(), "purchaseProduct box");

    game.Reinstall();
    game.UntilScene("2_game");
    game.Run(2);  // the game from the cloud takes over
    auto kept = game.Await(store().GetNonConfirmedProducts());
    ASSERT_EQ(kept.size(), 1u) << "one is confirmed, one pending, one was never paid";
    EXPECT_EQ(kept[0].transactionId, waiting.transactionId);
    EXPECT_TRUE(game.Await(store().RestorePurchases()).empty());
    game.Do("store deliver");
    EXPECT_EQ(game.Await(store().GetNonConfirmedProducts()).size(), 2u);
    EXPECT_EQ(game.Await(store().RestorePurchases()), std::vector<std::string>{"crown"});
    EXPECT_THROW(buy("coins", TNProductType::Consumable), TNBillingError) << "the last one isn't confirmed";
    store().ConfirmPurchase(waiting).Result();
    EXPECT_NE(buy("coins", TNProductType::Consumable).transactionId, confirmed.transactionId);
}

TEST(Driver, TheGameStandsStillInTheBackground) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Do("stick 0 1");
    game.Run(0.5f);
    game.Do("pause");
    std::string state = ToJson(game.Do("state"));
    game.Game().Push({.kind = InputEvent::Kind::Uncovered});  // a window shows where the game stands
    game.Run(30);
    EXPECT_EQ(ToJson(game.Do("state")), state);
    game.Do("resume");
    EXPECT_NEAR(game.Game().Clock().UnscaledDelta(), 30, 0.1);
    EXPECT_EQ(game.Service<AppTimeTracker>().GetCurrentFocusedSessionSeconds(), 0) << "the player was away";
}

TEST(Driver, GivesCoinsOpensPopupsAndBeginsTheNextMonth) {
    GameFixture game;
    game.UntilScene("2_game");
    game.Do("coins 5000");
    game.Do("popup SettingsPopup");
    JsonValue state = game.Do("state");
    EXPECT_EQ(JsonNode(state)["balances"]["Coins"].AsInt(), 5000);
    EXPECT_EQ(JsonNode(state)["popups"][0].AsText(), "SettingsPopup");
    std::set<TimeCycleType> begun;
    Subscription counting = game.Service<Infrastructure::TimeCyclesService>().OnCycleReset.Subscribe(
        [&](TimeCycleType type) { begun.insert(type); });
    EXPECT_TRUE(JsonNode(game.Do("cycle Monthly"))["date"].AsText().starts_with("2026-02-01T00:00:0"));
    EXPECT_TRUE(begun.contains(TimeCycleType::Monthly));
    EXPECT_THROW(game.Do("popup NoSuchPopup"), CommandFailed);
}

// The program as it is started from a command line, and what it wrote.
struct Program {
    explicit Program(const std::string& arguments) {
        // No display, even where the tests themselves have one.
        std::string command = "env -u DISPLAY -u WAYLAND_DISPLAY -u SDL_VIDEODRIVER timeout 60 '" +
                              ContentFolder::BesideProgram().Root() + "/../quarrow' " + arguments +
                              " 2>&1 </dev/null";
        std::FILE* pipe = popen(command.c_str(), "r");
        for (int c; (c = std::fgetc(pipe)) != EOF;) output += static_cast<char>(c);
        status = WEXITSTATUS(pclose(pipe));
    }
    std::string output;
    int status = 0;
};

TEST(CommandLine, SaysInOneLineWhatIsWrong) {
    const std::string folder = testing::TempDir() + "/quarrow-command-line/data";
    for (const std::string& arguments : std::vector<std::string>{
             "--fast", "--seed", "--seed x", "--size 3", "--date soon", "--config /no/such/folder",
             "--server-address here", "--headless", "--data '" + folder + "'"}) {
        // Without a display there is no graphics driver for a window.
        Program program(arguments);
        EXPECT_EQ(program.status, 2) << arguments;
        EXPECT_EQ(std::ranges::count(program.output, '\n'), 1) << program.output;
    }
    for (const std::string& playable : {folder, std::string("/dev/null/nothing can be written there")})
        EXPECT_EQ(Program("--headless --drive --data '" + playable + "'").status, 0);
}

TEST(RunningServer, AGameFindsItsTimeAndItsFriendsThere) {
    StandIns::LocalServer server({.appKey = "qurrowa"});
    int port = StandIns::Listener(server).Port();
    StandIns::Listener listener(server, {.port = port, .timePort = port});
    GameFixture game(1, {}, StandIns::ServerAddress{"127.0.0.1", port});
    game.UntilScene("2_game");
    EXPECT_TRUE(game.Service<DateTimeService>().TryGetServerTime().isTrusted);
    auto connected = game.Service<Infrastructure::InternetConnectChecker>().Have({});
    GameServer::Client client{"https", "game.test", 443, StandIns::LocalServerSettings().serverKey};
    auto session = client.AuthenticateDeviceAsync("a device of its own");
    for (int i = 0; i < 100 && !(connected.IsDone() && session.IsDone()); ++i) game.Run(0.05f);
    EXPECT_TRUE(connected.IsDone() && connected.Result());
    ASSERT_TRUE(session.IsDone());
    EXPECT_FALSE(session.Result().authToken.empty());
}

TEST(RunningServer, HasTheNewestProgressOfAGameThatWasClosed) {
    StandIns::LocalServer server({.appKey = "qurrowa"});
    StandIns::Listener listener(server, {.timePort = -1});
    GameFixture game(1, {}, StandIns::ServerAddress{"127.0.0.1", listener.Port()});
    game.UntilScene("2_game");
    game.Run(0.5f);
    server.Answer({.method = "PUT", .path = "/v2/storage", .delaySeconds = 0.2});
    server.TakeRequests();
    const auto left = std::chrono::steady_clock::now();
    game.Game().Close();
    EXPECT_FALSE(game.Game().RunFrame(0));
    EXPECT_GE(std::chrono::steady_clock::now() - left, std::chrono::milliseconds(200));
    auto requests = server.TakeRequests();
    ASSERT_EQ(requests.size(), 1u);
    EXPECT_THAT(requests[0].url, testing::HasSubstr("/v2/storage?"));
}

}  // namespace
