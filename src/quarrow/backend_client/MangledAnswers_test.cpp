// A server, or a proxy before it, may answer anything: every call then ends in one of its own errors.
#include "engine/base/Random.h"
#include "engine/net/Encoding.h"
#include "quarrow/backend_client/BackendFixture.h"
#include "quarrow/backend_client/base/Errors.h"

namespace Velmora::Services {
namespace {

using namespace GameServer;

// Adds to the fixture a generator with a fixed start, so that a failure can be met again, and the
// ways of spoiling an answer that it picks from.
class MangledAnswers : public BackendTest {
protected:
    // Does to the answer what a broken server, a proxy or a bad line may do.
    void Mangle(Engine::LocalAnswer& answer) {
        std::string& body = answer.body;
        // Range leaves out its upper bound, so the + 1 admits the place behind the last byte: a
        // body of 10 bytes gives 0 to 10. The size is read at each call, which keeps the place
        // valid after the body has grown or shrunk.
        auto anywhere = [&] {
            return static_cast<size_t>(random.Range(0, static_cast<int>(body.size()) + 1));
        };
        switch (random.Range(0, 6)) {
            case 0:
                body.resize(anywhere());
                break;
            case 1:
                ReplaceValue(body);
                break;
            case 2:
                // Up to 199,999 opening brackets in a row test how the reader copes with very deep
                // nesting.
                body.insert(anywhere(), std::string(static_cast<size_t>(random.Range(1, 200'000)),
                                                    random.Range(0, 2) ? '[' : '{'));
                break;
            case 3:
                for (int i = random.Range(1, 8); i > 0; --i)
                    body.insert(anywhere(), 1, static_cast<char>(random.Next()));
                break;
            case 4:
                // The body is always packed as gzip, so the header is wrong whenever it says
                // deflate. The cut comes after the packing and therefore hits the packed bytes.
                answer.headers.push_back({"Content-Encoding", random.Range(0, 2) ? "gzip" : "deflate"});
                body = Engine::GzipCompress(body);
                body.resize(anywhere());
                break;
            default:
                // Here the body stays plain and only the header claims that it is packed.
                answer.headers.push_back({"Content-Encoding", random.Range(0, 2) ? "gzip" : "br"});
                break;
        }
    }
    void ReplaceValue(std::string& body) {
        static const char* const Values[] = {"null",        "1e999",     "-99999999999999999999",
                                             "2147483648",  "\"x\"",     "\"\"",
                                             "[]",          "{}",        "true",
                                             "[null]",      "{\"a\":1}", "\"\xff\"",
                                             "\"\\ud800\"", "0.5",       "\"9999-99-99T00:00:00Z\""};
        std::vector<size_t> colons;
        for (size_t i = 0; i < body.size(); ++i) {
            // A colon right behind a quote ends a member's name; those inside a time such as 10:30
            // follow a digit and don't count. Names in JSON that is itself stored as a string end
            // in a quote too, so their values can be hit as well.
            if (body[i] == ':' && body[i - 1] == '"') colons.push_back(i);
        }
        if (colons.empty()) return;
        size_t begin = colons[static_cast<size_t>(random.Range(0, static_cast<int>(colons.size())))] + 1;
        // The value is taken to end at the first comma or closing bracket, which cuts nested ones
        // apart: with null, {"a":{"b":1,"c":2}} becomes {"a":null,"c":2}}, with one brace too
        // many.
        size_t end = std::min(body.find_first_of(",}]", begin), body.size());
        body.replace(begin, end - begin, Values[random.Range(0, static_cast<int>(std::size(Values)))]);
    }

    Engine::Random random{20261222};
};

TEST_F(MangledAnswers, EndInTheErrorsOfTheClient) {
    bool mangles = false;
    // The line passes requests to the fixture's server and sees mangles by reference, so the
    // preparations below run over a sound line until the flag is set.
    Engine::LocalNetwork line([&](const auto& request) {
        Engine::LocalAnswer answer = server.Handle(request);
        if (mangles) Mangle(answer);
        return answer;
    });
    VelmoraServices::Instance().Initialize({.appKey = settings.appKey, .deviceId = "d", .network = &line});
    Session session = LogIn();
    Await(client.WriteStorageObjectsAsync(session,
                                          {{.collection = "game", .key = "all", .value = R"({"coins":5})"}}));
    Await(GameServerLeaderboardsExtensions::JoinLeaderboardAsync(client, session,
                                                                 {.leaderboardName = "weekly"}));
    Await(client.WriteLeaderboardRecordAsync(session, "weekly", 30));
    // A week later the first competition is over, which leaves a letter to fetch. Joining and
    // scoring again fills the new one, so that the calls below have something to read.
    server.MoveClock(7 * 86400);
    Await(GameServerLeaderboardsExtensions::JoinLeaderboardAsync(client, session,
                                                                 {.leaderboardName = "weekly"}));
    Await(client.WriteLeaderboardRecordAsync(session, "weekly", 30));

    // What the calls return is dropped; only the way they end counts.
    std::vector<std::function<void()>> calls = {
        [&] { LogIn(); },
        [&] { Await(GameServerMethodExecutor::GetUsersAsync(client, session, {.ids = {session.userId}})); },
        [&] { Await(client.ReadStorageObjectsAsync(session, {{.collection = "game", .key = "all"}})); },
        [&] { Await(client.ListLeaderboardRecordsAroundOwnerAsync(session, "weekly", session.userId, 10)); },
        [&] {
            Await(GameServerLeaderboardsExtensions::GetLeaderboardStateAsync(client, session,
                                                                             {.leaderboardName = "weekly"}));
        },
        [&] { Await(GameServerMailExtensions::FetchLettersAsync(client, session, {.versions = {1}})); },
        [&] { Await(GameServerAccountExtensions::GetAccountExAsync(client, session)); },
    };
    mangles = true;
    int read = 0, unreadable = 0, incomplete = 0, unpackable = 0;
    for (int i = 0; i < 10'000; ++i) {
        try {
            // The seven calls take turns, so 10,000 rounds give each at least 1428.
            calls[static_cast<size_t>(i) % calls.size()]();
            ++read;
        } catch (const Engine::JsonError&) {
            ++unreadable;
        } catch (const Exceptions::VMRException&) {
            ++incomplete;
        } catch (const Engine::NetworkError&) {
            ++unpackable;
        }  // anything else fails the test
    }
    EXPECT_GT(unreadable, 4000);
    // Two of the six kinds of damage concern packing, about 3333 in 10,000, so the bound leaves
    // ample room.
    EXPECT_GT(unpackable, 2000);
    EXPECT_GT(incomplete, 0);
    EXPECT_GT(read, 0) << "an unknown member is passed over";
}

}  // namespace
}  // namespace Velmora::Services
