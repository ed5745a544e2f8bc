// The calls that the game makes, from end to end.
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/net/Internet.h"
#include "quarrow/backend_client/BackendFixture.h"
#include "stand_ins/game_server/Listener.h"

namespace Velmora::Services {
namespace {

using namespace GameServer;
using namespace testing;

// Plays one short game and returns what the server gave back as a single string, so that the test
// compares everything at once. Both parameters are taken by value because the coroutine outlives
// the full expression that calls it, and the caller passes temporaries.
Engine::Task<std::string> Play(Client client, std::string device) {
    Session session = co_await client.AuthenticateDeviceAsync(device);
    co_await client.WriteStorageObjectsAsync(
        session, {{.collection = "game", .key = "all", .value = R"({"coins":5})"}});
    auto stored = co_await client.ReadStorageObjectsAsync(session, {{.collection = "game", .key = "all"}});
    co_await GameServerLeaderboardsExtensions::JoinLeaderboardAsync(client, session,
                                                                    {.leaderboardName = "competition"});
    auto record = co_await client.WriteLeaderboardRecordAsync(session, "competition", 30);
    auto letters = co_await GameServerMailExtensions::FetchLettersAsync(client, session, {.versions = {1}});
    // at(0) throws when the object just written doesn't come back, so a lost write ends the task
    // with an error.
    co_return fmt::format("{} {} {}", stored.objects.at(0).value, record.score, letters.items.size());
}

TEST_F(BackendTest, TenLinesPlayAgainstAServerProcess) {
    // Two pipes join the processes: port carries the listener's port number to the test, and life
    // tells the server when to stop. Nothing is ever written to life; its closing is the signal.
    int port[2], life[2];
    ASSERT_TRUE(::pipe(port) == 0 && ::pipe(life) == 0);
    pid_t process = ::fork();
    if (process == 0) {
        ::close(life[1]);
        {
            // The inner block lets the listener and the server be destroyed before _exit, which
            // runs no destructors of its own. _exit also keeps the child from returning into the
            // test framework and running the remaining tests a second time.
            StandIns::LocalServer other{StandIns::LocalServerSettings{}};
            StandIns::Listener listener(other);
            int number = listener.Port();
            char end;
            // The read blocks until the last write end of life is closed. That is why the child
            // has closed its own copy of life[1]: with it open, the end of the pipe would never
            // come.
            if (::write(port[1], &number, sizeof number) == sizeof number) (void)!::read(life[0], &end, 1);
        }
        ::_exit(0);
    }
    int number = 0;
    // Waits until the child is listening, since the number is sent only after the listener exists.
    ASSERT_EQ(::read(port[0], &number, sizeof number), static_cast<ssize_t>(sizeof number));

    Engine::Internet internet;
    VelmoraServices::Instance().Initialize(
        {.appKey = settings.appKey, .deviceId = "device-id", .network = &internet});
    auto task = Play({"http", "127.0.0.1", number, settings.serverKey}, "device-id");
    // The answers come from another process and need real time, hence the sleep beside each Frame.
    // With 5000 rounds of at least 1 ms, a call that hangs is given up after five seconds or a
    // little more.
    for (int i = 0; i < 5000 && !task.IsDone(); ++i) {
        Frame(0.001f);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    // Result is asked only of a finished task; otherwise the word "hangs" makes the comparison
    // fail. The expected text is the stored value, the score of 30 and no letters.
    EXPECT_EQ(task.IsDone() ? task.Result() : "hangs", R"({"coins":5} 30 0)");
    // The chain uses internet, a local of this test, so it has to go first.
    VelmoraServices::Instance().Shutdown();
    // Closing life[1] releases the child from its read. Waiting for the child before this would
    // block both processes for good.
    for (int end : {port[0], port[1], life[0], life[1]}) ::close(end);
    ::waitpid(process, nullptr, 0);
}

TEST_F(BackendTest, TheSameDeviceIsTheSamePlayer) {
    Start();
    Session first = LogIn(), again = LogIn(), other = LogIn("another device");
    EXPECT_TRUE(first.created);
    EXPECT_FALSE(again.created);
    EXPECT_EQ(first.userId, again.userId);
    EXPECT_NE(first.userId, other.userId);
    // With false as the last argument, a device that has no account is refused instead of getting
    // a new one.
    EXPECT_THROW(Await(client.AuthenticateDeviceAsync("unknown", {}, false)), ApiResponseException);
}

TEST_F(BackendTest, SessionsThatEndTooSoonAreReported) {
    auto log = std::make_shared<RecordingLogger>();
    Start(log);
    Session session = LogIn();
    Await(client.SessionRefreshAsync(session));
    // "expiry_sec" is part of both setting names checked below, so this one line rules out either
    // warning for an ordinary session.
    EXPECT_THAT(log->text, Not(HasSubstr("expiry_sec")));
    // Shortens the client's own copy of the session to 60 s, the figure that the warning then
    // quotes.
    session.expireTime = session.createTime.AddSeconds(60);
    Await(client.SessionRefreshAsync(session));
    EXPECT_THAT(log->text, HasSubstr("lasts only 60 s: raise the server's --session.token_expiry_sec"));
    EXPECT_THAT(log->text, Not(HasSubstr("refresh_token_expiry_sec")));
}

TEST_F(BackendTest, AProfileChangesOnlyWhatIsNamed) {
    Start();
    Session session = LogIn();
    using GameServerAccountExtensions::UpdateAccountExAsync;
    Await(UpdateAccountExAsync(client, session,
                               {.requestBody = {.avatarUrl = R"({"a":1})", .username = session.username}}));
    // An empty name is still a named value: it clears displayName, while avatarUrl, which isn't
    // mentioned, keeps the value from the call before.
    auto user = Await(UpdateAccountExAsync(client, session, {.requestBody = {.displayName = ""}}));
    EXPECT_EQ(user.displayName, "");
    EXPECT_EQ(user.avatarUrl, R"({"a":1})");
    server.RefuseName("rude");
    EXPECT_EQ(
        Await(UpdateAccountExAsync(client, session, {.requestBody = {.displayName = "rude"}})).displayName,
        "***");
    // An id that nobody has is left out of the answer and is no error, so two ids give one user.
    auto users = Await(client.GetUsersAsync(session, {session.userId, "nobody"})).users;
    ASSERT_EQ(users.size(), 1u);
    EXPECT_EQ(users[0].username, session.username);
}

TEST_F(BackendTest, AWriteTellsWhoWroteWhenItWasMade) {
    Start();
    Session session = LogIn();
    WriteStorageObjectsRequest request{.requestBody = {{{.collection = "c", .key = "k", .value = "{}"}}}};
    // The request was built while the level was still 12, and the URL below says level=12: the
    // level belongs to the moment of making, not of sending.
    level = 13;
    // Empties the record of earlier requests, so that at(0) below is the write itself.
    server.TakeRequests();
    Await(GameServerMethodExecutor::WriteStorageObjectsAsync(client, session, request));
    EXPECT_THAT(
        server.TakeRequests().at(0).url,
        EndsWith("/v2/storage?device_id=device-id&app_key=quarrow&build_version=1.2&level=12&ptime=0"));
    // With nothing to spare, the list is sent empty rather than left out.
    Await(GameServerStorageExtensions::DeleteAllStorageExceptAsync(client, session));
    EXPECT_EQ(server.TakeRequests().at(0).body, R"({"storages":[]})");
}

TEST_F(BackendTest, ACompetitionEndsWithALetter) {
    Start();
    Session session = LogIn(), rival = LogIn("rival");
    using namespace GameServerLeaderboardsExtensions;
    for (auto& player : {session, rival})
        Await(JoinLeaderboardAsync(client, player, {.leaderboardName = "weekly"}));
    try {
        Await(JoinLeaderboardAsync(client, session, {.leaderboardName = "weekly"}));
        FAIL();
    } catch (const ApiResponseException& error) {
        EXPECT_EQ(error.StatusCode(), 500) << "how a player learns that they have joined already";
    }
    Await(client.WriteLeaderboardRecordAsync(session, "weekly", 30));
    // Scores add up on this board: 30 and then 12 give 42.
    EXPECT_EQ(Await(client.WriteLeaderboardRecordAsync(session, "weekly", 12)).score, 42);
    Await(client.WriteLeaderboardRecordAsync(rival, "weekly", 7));
    auto list = Await(client.ListLeaderboardRecordsAroundOwnerAsync(session, "weekly", session.userId, 10));
    ASSERT_EQ(list.records.size(), 2u);
    EXPECT_EQ(list.records[0].rank, 1);
    EXPECT_EQ(list.records[1].username, rival.username);

    auto state = Await(GetLeaderboardStateAsync(client, session, {.leaderboardName = "weekly"}));
    EXPECT_EQ(state.runningState, Model::LeaderboardRunningState::Run);
    EXPECT_EQ(state.nextTick - state.previousTick, 7 * 86400);
    // One whole period of 604800 s ends the running competition, so the generation goes up by one
    // and the letters are sent.
    server.MoveClock(7 * 86400);
    EXPECT_EQ(Await(GetLeaderboardStateAsync(client, session, {.leaderboardName = "weekly"})).generation,
              state.generation + 1);

    using namespace GameServerMailExtensions;
    auto inbox = Await(FetchLettersAsync(client, session, {.versions = {1}, .forceLocale = false}));
    ASSERT_EQ(inbox.items.size(), 1u);
    EXPECT_EQ(inbox.items[0].attachment["Attachment"]["score"].AsInt(), 42);
    // The hash stays the same while the inbox does. Claiming the letter below changes it, though
    // the number of letters is still one.
    EXPECT_EQ(inbox.hash, Await(FetchLettersAsync(client, session, {.versions = {1}})).hash);
    Await(ClaimLetterAsync(client, session, inbox.items[0].id));
    auto claimed = Await(FetchLettersAsync(client, session, {.versions = {1}}));
    EXPECT_TRUE(claimed.items[0].claimed);
    EXPECT_NE(claimed.hash, inbox.hash);
    Await(DeleteLetterAsync(client, session, inbox.items[0].id));
    EXPECT_TRUE(Await(FetchLettersAsync(client, session, {.versions = {1}})).items.empty());
}

}  // namespace
}  // namespace Velmora::Services
