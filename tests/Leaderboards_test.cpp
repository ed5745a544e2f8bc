#include <gtest/gtest.h>

#include "GameFixture.h"
#include "engine/json/Json.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/leaderboards/LeaderboardService.h"

namespace {

using namespace Features::Social;

class LeaderboardsTest : public testing::Test {
protected:
    LeaderboardsTest() {
        game.UntilScene("2_game");
        game.Run(0.5f);
    }
    template <class T>
    T Await(Engine::Task<T> task) {
        for (int i = 0; i < 600 && !task.IsDone(); ++i) game.Run(0.02f);
        return task.Result();
    }
    LeaderboardService& Leaderboards() { return game.Service<LeaderboardService>(); }
    bool Write(int64_t score) { return Await(Leaderboards().TryWriteRecordAsync(Name, score, {})); }
    // The player's points as the game shows them.
    int64_t Shown() {
        const LeaderboardRecords* page =
            Await(Leaderboards().ListLeaderboardRecordsAroundOwnerAsync(Name, 50, {}));
        return page ? std::ranges::find(page->records, 1, &LeaderboardRecord::isPlayer)->score : -1;
    }

    static constexpr const char* Name = "competition";
    GameFixture game;
};

TEST_F(LeaderboardsTest, LoseNoPointsOnTheWay) {
    EXPECT_EQ(Shown(), -1) << "the player has not joined yet";
    EXPECT_TRUE(Write(10));
    EXPECT_EQ(Shown(), 10);
    game.Game().Server()->Answer({.path = "/v2/leaderboard/*", .times = 2, .status = 503});
    EXPECT_TRUE(Write(5));
    EXPECT_TRUE(Write(7));
    EXPECT_EQ(Shown(), 22);
    game.Restart();
    game.UntilScene("2_game");
    game.Run(0.5f);
    EXPECT_EQ(Shown(), 22) << "the server's 10 and what is still here";

    // Two at the same time take the kept points along once.
    auto first = Leaderboards().TryWriteRecordAsync(Name, 1, {});
    auto second = Leaderboards().TryWriteRecordAsync(Name, 2, {});
    EXPECT_TRUE(Await(std::move(first)));
    EXPECT_TRUE(Await(std::move(second)));
    EXPECT_EQ(Shown(), 25);
    EXPECT_EQ(Await(Leaderboards().GetLeaderboardStateAsync(Name, {}))->unsentScore, 0);
    EXPECT_FALSE(Await(Leaderboards().TryWriteRecordAsync("no such leaderboard", 1, {})));
    game.Game().Server()->TakeRequests();
    EXPECT_FALSE(Await(Leaderboards().GetRewardAsync(" ", {})).isKnown);
    EXPECT_FALSE(Await(Leaderboards().TryWriteRecordAsync(" ", 1, {})));
    EXPECT_TRUE(game.Game().Server()->TakeRequests().empty()) << "a table may leave the name out";
}

TEST_F(LeaderboardsTest, PutWhoCameEarlierBeforeWhoHasAsManyPoints) {
    EXPECT_TRUE(Write(100000));
    const GameServer::Client& client = game.Service<SocialService>().Client();
    const GameServer::Session rival = Await(client.AuthenticateDeviceAsync("rival"));
    Await(GameServer::GameServerLeaderboardsExtensions::JoinLeaderboardAsync(client, rival,
                                                                             {.leaderboardName = Name}));
    Await(client.WriteLeaderboardRecordAsync(rival, Name, 100000, 1));
    const LeaderboardRecords* page =
        Await(Leaderboards().ListLeaderboardRecordsAroundOwnerAsync(Name, 50, {}));
    ASSERT_GE(page->records.size(), 2u);
    EXPECT_EQ(page->records[0].isPlayer, 1);
    EXPECT_EQ(page->records[1].score, 100000);
}

TEST_F(LeaderboardsTest, CountPointsOnceWhoseAnswerIsLost) {
    const StandIns::CommandedAnswer lost{
        .method = "POST", .path = "/v2/leaderboard/competition", .dropped = true};
    for (int i = 0; i < 3; ++i) {
        game.Game().Server()->Answer(lost);
        EXPECT_TRUE(Write(100));
    }
    EXPECT_TRUE(Write(1));
    EXPECT_EQ(Shown(), 301);
    // Killed while the answer was on its way.
    game.Game().Server()->Answer({.method = "POST", .path = lost.path, .delaySeconds = 9});
    auto writing = Leaderboards().TryWriteRecordAsync(Name, 20, {});
    game.Run(0.5f);
    game.Do("pause");
    {
        auto ended = std::move(writing);
    }
    game.Restart(true);
    game.UntilScene("2_game");
    game.Run(0.5f);
    EXPECT_EQ(Shown(), 321);
    EXPECT_EQ(Await(Leaderboards().GetLeaderboardStateAsync(Name, {}))->unsentScore, 0);
}

TEST_F(LeaderboardsTest, KeepPointsThatWaitForOthersToArrive) {
    EXPECT_TRUE(Write(10));
    auto write = [this](int64_t score) { return Leaderboards().TryWriteRecordAsync(Name, score, {}); };
    const StandIns::CommandedAnswer slow{
        .method = "POST", .path = "/v2/leaderboard/competition", .delaySeconds = 9};
    game.Game().Server()->Answer(slow);
    {
        const auto first = write(20), second = write(30);
        game.Run(0.5f);
        game.Do("pause");
    }
    game.Restart(true);
    game.UntilScene("2_game");
    game.Run(0.5f);
    EXPECT_EQ(Shown(), 60);

    // They are worth nothing in the next generation.
    game.Game().Server()->Answer(slow);
    auto first = write(40), second = write(50);
    game.Run(0.5f);
    game.Do("clock 259200");
    game.Do("pause");
    game.Do("resume");
    EXPECT_FALSE(Await(std::move(second)));
    EXPECT_TRUE(Write(1));
    EXPECT_EQ(Shown(), 1);
}

TEST_F(LeaderboardsTest, ReadARewardThatComesAsTextBesideABrokenLetter) {
    game.Game().Server()->Answer(
        {.path = "/api/qurrowa/v1/mails/list", .status = 200, .body = R"([{"id": "news", "expired_at": null},
                                      {"id": "letter", "code": -1020, "attachment":
                                      {"LBName": "competition", "Attachment": "{\"score\":9,\"place\":2}"}}])"});
    const auto answer = Await(Leaderboards().GetRewardAsync(Name, {}));
    ASSERT_TRUE(answer.reward);
    EXPECT_EQ(answer.reward->place, 2);
}

TEST_F(LeaderboardsTest, DeleteAClaimedLetterOnce) {
    game.Game().Server()->Answer({.path = "/api/qurrowa/v1/mails/list",
                                  .times = -1,
                                  .status = 200,
                                  .body = R"([{"id": "letter", "code": -1020, "claimed": true}])"});
    game.Game().Server()->TakeRequests();
    for (int i = 0; i < 3; ++i) {
        EXPECT_TRUE(Await(Leaderboards().GetRewardAsync(Name, {})).isKnown);
        game.Run(1);
    }
    EXPECT_EQ(
        std::ranges::count(game.Game().Server()->TakeRequests(), "DELETE", &Engine::HttpRequest::method), 1);
}

TEST_F(LeaderboardsTest, BringTheRewardOfThePlaceOnce) {
    EXPECT_FALSE(Await(Leaderboards().GetRewardAsync(Name, {})).reward);
    EXPECT_TRUE(Write(100000));
    game.Game().Server()->MoveClock(3 * 86400);
    auto answer = Await(Leaderboards().GetRewardAsync(Name, {}));
    ASSERT_TRUE(answer.reward);
    EXPECT_EQ(answer.reward->place, 1);
    EXPECT_EQ(answer.reward->score, 100000);
    EXPECT_EQ(Await(Leaderboards().ClaimReceivedRewardAsync(answer.reward->letterId, {})),
              LetterClaim::Taken);
    answer = Await(Leaderboards().GetRewardAsync(Name, {}));
    EXPECT_TRUE(answer.isKnown);
    EXPECT_FALSE(answer.reward);
}

}  // namespace
