/*
 * Drives a whole server in process: every request is built as the wire wants it, handed to Handle
 * and judged by its status and JSON. Player does the groundwork by logging in a device, keeping
 * the token and id it gets, and signing later requests with them. Each test makes a manual clock
 * first and then the server that points to it, so time passes only when a test says so. Behaviour
 * across requests is checked by acting as one player and reading as the same or another.
 */
#include "stand_ins/game_server/LocalServer.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <nlohmann/json.hpp>

#include "engine/net/Encoding.h"

namespace StandIns {
namespace {

using Json = nlohmann::ordered_json;

// Requests carry absolute URLs, so each target is appended to this. Nothing is looked up or
// connected, as Handle is called directly.
constexpr const char* Base = "https://game.test:443";

// The settings keep a pointer to the clock, so the clock has to outlive the server; the tests
// declare it first for that reason.
LocalServerSettings TestSettings(const Engine::DeviceClock& clock) {
    LocalServerSettings settings;
    settings.serverKey = "test-server-key";
    settings.appKey = "test-app";
    // A week of 604,800 seconds, divisions of two and rewards for two places: small enough that a
    // third player already needs a second division.
    settings.leaderboards = {
        {"weekly", 7 * 86400, 2, {R"({"containerId":"gold"})", R"({"containerId":"silver"})"}}};
    settings.clock = &clock;
    settings.seed = 7;
    return settings;
}

// A player on the wire: builds requests as the server wants them.
struct Player {
    LocalServer& server;
    std::string token;
    std::string id;

    // Logs in at once, so a Player always has a session. The account id is not in the answer but
    // in the token, whose middle part, between the dots, is base64 of a JSON object.
    explicit Player(LocalServer& server, const std::string& device = "device-1") : server(server) {
        Json session = Send(LogIn(device));
        token = session["token"];
        std::string payload = token.substr(token.find('.') + 1);
        payload = payload.substr(0, payload.find('.'));
        // Tokens leave out the base64 padding. Rounding up to a multiple of four puts it back: 10
        // characters become 12, with two "=" added.
        payload.resize((payload.size() + 3) / 4 * 4, '=');
        id = Json::parse(*Engine::FromBase64(payload))["uid"];
    }

    // There is no token yet, so this one request shows the server key instead: basic
    // authentication with the key as user name and an empty password.
    static Engine::HttpRequest LogIn(const std::string& device) {
        Engine::HttpRequest request =
            Build("POST", "/v2/account/authenticate/device?create=true", Json{{"id", device}}.dump());
        request.headers.push_back({"Authorization", "Basic " + Engine::ToBase64("test-server-key:")});
        return request;
    }
    // Carries the keys but no Authorization, which LogIn and Request each add in their own form.
    static Engine::HttpRequest Build(const std::string& method, const std::string& target,
                                     const std::string& body = "") {
        Engine::HttpRequest request{method,
                                    Base + target,
                                    {{"Accept", "application/json"},
                                     {"X-Serverkey", "test-server-key"},
                                     {"X-Appkey", "test-app"},
                                     {"X-SDK-Version", "1.1.53"}}};
        // A body has to be compressed and say so, or it is refused with 415. Without a body
        // neither is sent.
        if (!body.empty()) {
            request.body = Engine::GzipCompress(body);
            request.headers.push_back({"Content-Encoding", "gzip"});
        }
        return request;
    }
    // Reads the token at the time of the call, so a test that replaces it changes the requests
    // built afterwards.
    Engine::HttpRequest Request(const std::string& method, const std::string& target,
                                const std::string& body = "") const {
        Engine::HttpRequest request = Build(method, target, body);
        request.headers.push_back({"Authorization", "Bearer " + token});
        return request;
    }
    // For requests that must succeed. A wrong status is recorded with the server's own words and
    // the test goes on; a body that is no JSON throws and ends it.
    Json Send(const Engine::HttpRequest& request) {
        Engine::LocalAnswer answer = server.Handle(request);
        EXPECT_EQ(answer.status, 200) << request.method << " " << request.url << ": " << answer.body;
        return Json::parse(answer.body);
    }
    Json Send(const std::string& method, const std::string& target, const std::string& body = "") {
        return Send(Request(method, target, body));
    }
    // For requests whose refusal is the point: the status comes back unjudged and the body is
    // dropped.
    int Status(const std::string& method, const std::string& target, const std::string& body = "") {
        return server.Handle(Request(method, target, body)).status;
    }
};

// The level in the query is not decoration: a write stores it with the user, and the first test
// reads 12 back.
constexpr const char* WriteTarget =
    "/v2/storage?device_id=d&app_key=test-app&build_version=1&level=12&ptime=0";
// The value is JSON wrapped in a text, hence the escaped quotes; it has to come back as the same
// text.
constexpr const char* GameObject =
    R"({"objects":[{"collection":"game","key":"all","value":"{\"a\":1}","permission_read":1,"permission_write":1}]})";
// Names no user, so it means the object of whoever asks.
constexpr const char* GameId = R"({"object_ids":[{"collection":"game","key":"all"}]})";

TEST(LocalServer, KeepsAPlayersObjectsAndReadsThemBack) {
    Engine::ManualClock clock;
    LocalServer server(TestSettings(clock));
    Player player(server), stranger(server, "device-2");

    Json ack = player.Send("PUT", WriteTarget, GameObject)["acks"][0];
    Json read = player.Send("POST", "/v2/storage", GameId)["objects"][0];
    EXPECT_EQ(read["value"], R"({"a":1})");
    EXPECT_EQ(read["version"], ack["version"]);
    EXPECT_EQ(player.Send("GET", "/v2/user?ids=" + player.id)["users"][0]["level"], 12);

    // The extra braces make a list with one object in it. Unlike GameId it names an owner, so the
    // stranger asks for the player's object and not for one of their own.
    std::string foreign =
        Json{{"object_ids", {{{"collection", "game"}, {"key", "all"}, {"user_id", player.id}}}}}.dump();
    // An object one may not read is left out of a successful answer, just like one that does not
    // exist.
    EXPECT_TRUE(stranger.Send("POST", "/v2/storage", foreign)["objects"].empty())
        << "only its owner may read this object";

    // This route deletes all but the listed objects. A missing list must therefore be refused and
    // leave the object alone, while the empty list further down means that nothing is kept.
    EXPECT_EQ(player.Status("DELETE", "/api/test-app/v1/storage/except", "{}"), 400);
    EXPECT_EQ(player.Send("POST", "/v2/storage", GameId)["objects"].size(), 1u);
    player.Send("DELETE", "/api/test-app/v1/storage/except", R"({"storages":[]})");
    EXPECT_TRUE(player.Send("POST", "/v2/storage", GameId)["objects"].empty());
}

TEST(LocalServer, RefusesWhatAStrictServerWould) {
    Engine::ManualClock clock;
    LocalServer server(TestSettings(clock));
    Player player(server);
    // Starts from a good request and applies one change, so the status can be blamed on that
    // change alone.
    auto status = [&](auto change) {
        Engine::HttpRequest request = player.Request("POST", "/v2/storage", GameId);
        change(request);
        return server.Handle(request).status;
    };
    // Replaces a header, or removes it when the value is empty. The inner function copies name and
    // value because it runs after this one has returned.
    auto setHeader = [](std::string name, std::string value) {
        return [=](Engine::HttpRequest& request) {
            std::erase_if(request.headers, [&](auto& header) { return header.name == name; });
            if (!value.empty()) request.headers.push_back({name, value});
        };
    };
    // The unchanged request has to pass, or the refusals below would prove nothing.
    EXPECT_EQ(status([](auto&) {}), 200);
    EXPECT_EQ(status(setHeader("X-Serverkey", "other")), 401);
    // A token that does not hold is 401; no Authorization at all is a malformed request, 400.
    EXPECT_EQ(status(setHeader("Authorization", "Bearer " + player.token + "x")), 401);
    EXPECT_EQ(status(setHeader("Authorization", "")), 400);
    EXPECT_EQ(status(setHeader("Content-Encoding", "")), 415);
    EXPECT_EQ(status([](auto& request) { request.body = "not gzip"; }), 400);
    // Properly compressed but cut off, so it is the JSON reader that has to refuse.
    EXPECT_EQ(status([](auto& request) { request.body = Engine::GzipCompress("{\"object_ids\":["); }), 400);
    // A hundred thousand open brackets: nesting this deep must end in a refusal and not in an
    // exhausted stack.
    EXPECT_EQ(status([](auto& request) { request.body = Engine::GzipCompress(std::string(100'000, '[')); }),
              400);
    // 64 MiB of blanks, which compress to a small body and grow only when unpacked.
    EXPECT_EQ(status([](auto& request) { request.body = Engine::GzipCompress(std::string(64 << 20, ' ')); }),
              400);
    EXPECT_EQ(
        status([](auto& request) { request.body = Engine::GzipCompress(R"({"object_ids":[],"x":1})"); }),
        400);

    // Malformed paths and queries give 400, a well-formed path that leads nowhere 404, a known
    // path with the wrong method 405 and another app's name 403. The last target is escaped
    // correctly and reads "' OR 1=1"; it has to be taken as a plain name that no leaderboard
    // bears.
    struct {
        const char* method;
        const char* target;
        int status;
    } targets[] = {
        {"GET", "/v2/leaderboard/..%2fstorage",
         400},  // escapes are written in capitals, and only where needed
        {"GET", "/v2/leaderboard/../storage", 400},
        {"GET", "/v2//storage", 400},
        {"GET", "/v2/storage/a b", 400},
        {"GET", "/v2/user?ids=a b", 400},
        {"GET", "/v2/user?name=a", 400},
        {"GET", "/v2/nothing", 404},
        {"PATCH", "/v2/storage", 405},
        {"GET", "/api/other-app/v1/mails/list", 403},
        {"GET", "/v2/leaderboard/%27%20OR%201%3D1", 404},
    };
    for (auto& [method, target, expected] : targets)
        EXPECT_EQ(player.Status(method, target), expected) << target;

    // What a proxy sends, and what is no text.
    EXPECT_EQ(server.Handle({"GET", "http://serverhttp://a/"}).status, 400);
    EXPECT_EQ(player.Status("GET", "/v2/\xff"), 400);
    EXPECT_EQ(player.Status("POST", "/v2/storage", "\xff"), 400);
    // The log now holds requests with bytes that are not UTF-8, and must still come out as valid
    // JSON.
    EXPECT_TRUE(Json::accept(server.Command("log")));
}

TEST(LocalServer, CarriesARequestOutWholeOrNotAtAll) {
    Engine::ManualClock clock;
    LocalServer server(TestSettings(clock));
    Player player(server);
    // The good object, despite its name, goes first in the list, so it would already be written
    // when the bad one is met.
    std::string second = Json::parse(GameObject)["objects"][0].dump();
    // The object with key "b" differs from the good one in its value, a list where the other has
    // an object. Doubled braces are literal ones to fmt.
    std::string broken = fmt::format(
        R"({{"objects":[{},{{"collection":"game","key":"b","value":"[]","permission_read":1,"permission_write":1}}]}})",
        second);
    EXPECT_EQ(player.Status("PUT", WriteTarget, broken), 400);
    EXPECT_TRUE(player.Send("POST", "/v2/storage", GameId)["objects"].empty());
}

TEST(LocalServer, EndsLeaderboardPeriodsWhenTheClockMoves) {
    Engine::ManualClock clock;
    LocalServer server(TestSettings(clock));
    Player ann(server, "ann"), bob(server, "bob"), cid(server, "cid");
    const std::string State = "/api/test-app/v1/leaderboards/weekly/owner_state",
                      Join = "/api/test-app/v1/leaderboards/weekly/join";
    // Score and subscore travel as text, and come back as text too.
    auto score = [](int points, int subscore = 0) {
        return fmt::format(R"({{"operator":"NO_OVERRIDE","score":"{}","subscore":"{}"}})", points, subscore);
    };

    EXPECT_EQ(ann.Status("POST", "/v2/leaderboard/weekly", score(1)), 403) << "a score needs joining first";
    // The order matters: ann and bob fill the first division of two, and cid opens the next.
    for (Player* player : {&ann, &bob, &cid}) player->Send("POST", Join);
    // Joining twice in one period is answered with 500.
    EXPECT_EQ(ann.Status("POST", Join), 500);
    ann.Send("POST", "/v2/leaderboard/weekly", score(30));
    bob.Send("POST", "/v2/leaderboard/weekly", score(9));
    EXPECT_EQ(ann.Send("POST", "/v2/leaderboard/weekly", score(40))["score"], "70") << "scores are added";

    Json records = bob.Send("GET", "/v2/leaderboard/weekly/owner/" + bob.id + "?limit=10")["records"];
    ASSERT_EQ(records.size(), 2u) << "a division holds two players; the third has one of their own";
    EXPECT_EQ(records[0]["owner_id"], ann.id);
    EXPECT_EQ(records[1]["rank"], "2");

    int64_t generation = ann.Send("GET", State)["generation"];
    // Exactly one period long, so it crosses one boundary wherever in the week the clock stood,
    // and the generation grows by one.
    server.MoveClock(7 * 86400);
    EXPECT_EQ(ann.Send("GET", State)["generation"], generation + 1);
    Json letters = bob.Send("GET", "/api/test-app/v1/mails/list?versions=1");
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(letters[0]["code"], -1020);
    // Bob's 9 points against ann's 70 give place 2 and with it the second reward, silver.
    EXPECT_EQ(
        letters[0]["attachment"],
        Json::parse(
            R"({"LBName":"weekly","Attachment":{"score":9,"place":2,"rewards":{"containerId":"silver"}}})"));
    EXPECT_TRUE(cid.Send("GET", "/api/test-app/v1/mails/list?versions=1").empty())
        << "who never scored has no place";

    // This is bob's letter. Ann's claim succeeds without touching it, since the mail statements
    // match the reader as well as the id.
    std::string ids = Json{{"ids", {letters[0]["id"]}}}.dump();
    ann.Send("PUT", "/api/test-app/v1/mails/claimed", ids);
    EXPECT_EQ(bob.Send("GET", "/api/test-app/v1/mails/list?versions=1")[0]["claimed"], false);
    bob.Send("PUT", "/api/test-app/v1/mails/claimed", ids);
    EXPECT_EQ(bob.Send("GET", "/api/test-app/v1/mails/list?versions=1")[0]["claimed"], true);

    // The new period starts without members, so both have to join again before they can score.
    for (Player* player : {&ann, &bob}) player->Send("POST", Join);
    // Both stand at 5 and differ in subscore, 1 against 2. Bob is expected first although ann
    // posted before him.
    ann.Send("POST", "/v2/leaderboard/weekly", score(5, 1));
    bob.Send("POST", "/v2/leaderboard/weekly", score(5, 2));
    records = ann.Send("GET", "/v2/leaderboard/weekly/owner/" + ann.id + "?limit=10")["records"];
    EXPECT_EQ(records[0]["owner_id"], bob.id) << "of equals the one who came earlier";
}

TEST(LocalServer, LetsRivalsRaceAlong) {
    Engine::ManualClock clock;
    LocalServerSettings settings = TestSettings(clock);
    settings.leaderboards[0].rivals = {{"Leo", "{}"}, {"Mei", "{}"}};
    // Two rivals and ann make three places, so the two rewards get an empty third. Rivals come on
    // top of the division size of two.
    settings.leaderboards[0].placeRewards.resize(3, "{}");
    LocalServer server(settings);
    Player ann(server, "ann");
    ann.Send("POST", "/api/test-app/v1/leaderboards/weekly/join");
    ann.Send("POST", "/v2/leaderboard/weekly", R"({"operator":"NO_OVERRIDE","score":"100","subscore":"0"})");
    // Tells ann by her id, as her display name is the server's choice. The page is kept in a
    // variable so that the loop does not run over a destroyed temporary.
    auto standing = [&] {
        std::vector<std::string> names;
        const Json page = ann.Send("GET", "/v2/leaderboard/weekly?limit=10");
        for (const Json& record : page["records"])
            names.push_back(record["owner_id"] == ann.id ? "ann" : record["display_name"].get<std::string>());
        return names;
    };
    // Early in the period the rivals have gathered less than ann's 100 points.
    EXPECT_EQ(standing(), (std::vector<std::string>{"ann", "Leo", "Mei"}));
    // Periods are counted from the Unix epoch, so the remainder is the time already gone: 1,000
    // seconds into the week leave 603,800.
    const double left = 7 * 86400 - std::fmod(server.UtcNow().UnixSeconds(), 7 * 86400);
    // A minute before the end the rivals have nearly all their points and have passed ann, who
    // stood still.
    server.MoveClock(left - 60);
    EXPECT_EQ(standing(), (std::vector<std::string>{"Leo", "Mei", "ann"}));
    // Steps from 60 seconds before the boundary to 60 after it, which ends the period and writes
    // the letter.
    server.MoveClock(120);
    const Json letters = ann.Send("GET", "/api/test-app/v1/mails/list?versions=1");
    ASSERT_EQ(letters.size(), 1u);
    EXPECT_EQ(letters[0]["attachment"]["Attachment"]["place"], 3);
}

TEST(LocalServer, MisbehavesWhenTold) {
    Engine::ManualClock clock;
    LocalServer server(TestSettings(clock));
    Player player(server);
    // Used up after two requests; the third below gets the route's own answer again.
    EXPECT_EQ(server.Command("answer POST /v2/storage status 503 times 2"), R"({"ok":true})");
    EXPECT_EQ(server.Command("answer GET /api/* delay 2.5 drop"), R"({"ok":true})");
    EXPECT_EQ(player.Status("POST", "/v2/storage", GameId), 503);
    EXPECT_EQ(player.Status("POST", "/v2/storage", GameId), 503);
    EXPECT_EQ(player.Status("POST", "/v2/storage", GameId), 200);
    // Calls Handle itself because the delay and the drop are members of the answer, which Send and
    // Status do not pass on.
    Engine::LocalAnswer dropped =
        server.Handle(player.Request("GET", "/api/test-app/v1/mails/list?versions=1"));
    EXPECT_TRUE(dropped.dropped);
    EXPECT_EQ(dropped.delaySeconds, 2.5);

    server.RefuseName("rude");
    EXPECT_EQ(player.Send("PUT", "/api/test-app/v1/user/profile",
                          R"({"display_name":"a rude name"})")["display_name"],
              "***");
    for (const char* encoding : {"gzip", "deflate"}) {
        // No method means any, and status 0 keeps the route's own answer, so only the packing
        // changes. It serves one request, hence a new one in each round.
        server.Answer({.path = "/v2/account", .encoding = encoding});
        Engine::LocalAnswer packed = server.Handle(player.Request("GET", "/v2/account"));
        EXPECT_EQ(Json::parse(Engine::Decompress(packed.body))["user"]["id"], player.id);
    }
}

TEST(LocalServer, SessionsOutliveARestartButNotTheirTime) {
    // The process id keeps test runs at the same time from sharing a database.
    std::string file = testing::TempDir() + "game_server_" + std::to_string(::getpid()) + ".db";
    Engine::ManualClock clock;
    LocalServerSettings settings = TestSettings(clock);
    settings.file = file;
    std::string token;
    {
        // The inner block ends the first server before the second opens the same file.
        LocalServer server(settings);
        token = Player(server).token;
    }
    LocalServer server(settings);
    Player player(server, "device-2");
    // The old token replaces the one just issued, so the checks below rest on what the file kept
    // from the first server.
    player.token = token;
    EXPECT_EQ(player.Status("GET", "/v2/account"), 200);
    // One second past the session's life. The device's clock is moved here, not the server's.
    clock.Advance(settings.sessionSeconds + 1);
    EXPECT_EQ(player.Status("GET", "/v2/account"), 401);
    // SQLite may leave a log and a shared-memory file beside the database; removing one that is
    // not there does no harm.
    for (const char* end : {"", "-wal", "-shm"}) ::unlink((file + end).c_str());
}

TEST(LocalServer, TellsTheTime) {
    Engine::ManualClock clock(Engine::DateTime(2024, 1, 1));
    LocalServer server(TestSettings(clock));
    std::string question(48, '\0');
    // In an NTP packet the low three bits are the mode: 3 for a client here, 4 for a server in the
    // answer's 0x1c. The version bits stay the same.
    question[0] = 0x1b;
    std::string answer = server.AnswerTimeQuery(question);
    ASSERT_EQ(answer.size(), 48u);
    EXPECT_EQ(answer[0], 0x1c);
    // The last eight bytes are the time of sending: e93c7f00 is the 3,913,056,000 whole seconds,
    // and the other four bytes are the fraction, zero here.
    EXPECT_EQ(Engine::ToHex(answer.substr(40)), "e93c7f0000000000") << "3,913,056,000 s after 1900";
    EXPECT_EQ(server.AnswerTimeQuery("hello"), "");
}

}  // namespace
}  // namespace StandIns
