// The game server in small. The real one cannot be reached from here, so the game talks to this: in process
// by default, through a loopback socket when several players or a test want a real connection (Listener.h).
//
// It speaks the same wire and is strict about it: server key, tokens, paths, escaping, compression and bodies
// are checked, and members that a route does not know are refused. A request is carried out whole or not at
// all. Beside the game's own routes it answers a connectivity check ("/connectivity") and
// time queries.
//
// A test tells it how to misbehave (Answer, RefuseName), moves its clock and reads what arrived. Command
// offers the same as lines of text, for a person or a script. Safe to call from several threads.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/net/LocalNetwork.h"

namespace StandIns {

// One of the server's own players, so that a player is never alone on a leaderboard.
struct Rival {
    std::string displayName;
    std::string avatarUrl;
};

// A leaderboard begins anew every period. Players who scored get a letter with the reward of their place.
struct LeaderboardRules {
    std::string name;
    double periodSeconds = 3 * 86400;
    int divisionSize = 50;
    // The reward record of the first place, the second and so on, as JSON text.
    std::vector<std::string> placeRewards;
    // In every division, each faster than the next; the first gathers about so many points in a whole period.
    std::vector<Rival> rivals = {};
    int64_t bestRivalScore = 4300;
};

struct NamedText {
    std::string name;
    std::string text;
};

struct LocalServerSettings {
    // What every request has to show. A client that names no others uses the same.
    std::string serverKey = "local-server-key";
    std::string appKey = "quarrow";
    // One SQLite file; without a name the data lives as long as the server.
    std::string file;
    std::vector<LeaderboardRules> leaderboards = {{"competition"}};
    // Free-form game configurations: an id and its JSON text.
    std::vector<NamedText> configurations;
    // A session lasts this long. The game never renews one while it runs.
    double sessionSeconds = 90 * 86400;
    // The same seed makes the same ids; 0 makes new ones each time.
    uint64_t seed = 0;
    // The device's clock when none is given.
    const Engine::DeviceClock* clock = nullptr;
};

// What the next requests to a route meet in place of, or beside, the route's own answer.
struct CommandedAnswer {
    std::string method;  // any when empty
    std::string path;    // a "*" at the end stands for everything that begins so
    int times = 1;       // -1 for ever
    int status = 0;      // 0 leaves the route's own answer, which is then carried out
    std::string body;
    double delaySeconds = 0;
    bool dropped = false;
    std::string encoding;  // "gzip" or "deflate"
    std::string location;  // where a redirect leads
};

// One player's realtime connection; it ends with the object.
class RealtimeSession {
public:
    virtual ~RealtimeSession() = default;
    virtual void Receive(std::string_view message) = 0;
};

class LocalServer {
public:
    explicit LocalServer(LocalServerSettings settings);
    ~LocalServer();

    Engine::LocalAnswer Handle(const Engine::HttpRequest& request);
    // The answer to a 48-byte time query, or nothing for anything else.
    std::string AnswerTimeQuery(std::string_view packet);

    // Null, with the reason in `refusal`, when the upgrade request is refused. `send` may be called from any
    // thread as long as the session lives.
    std::unique_ptr<RealtimeSession> Connect(const Engine::HttpRequest& upgrade,
                                             std::function<void(std::string)> send,
                                             Engine::LocalAnswer& refusal);

    void Answer(CommandedAnswer answer);
    // Display names that contain the word are stored as "***".
    void RefuseName(std::string word);
    // All that falls into that time happens: periods end and letters are written.
    void MoveClock(double seconds);
    Engine::DateTime UtcNow() const;
    // What arrived since the last call, oldest first; at most the last thousand.
    std::vector<Engine::HttpRequest> TakeRequests();

    // One command a line, answered with one line of JSON:
    //     clock SECONDS
    //     answer METHOD PATH [status N] [body JSON] [delay SECONDS] [drop] [gzip|deflate] [times N]
    //     refuse WORD
    //     log
    std::string Command(std::string_view line);

private:
    class Realtime;
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace StandIns
