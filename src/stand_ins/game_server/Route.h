// How the server's rooms (accounts, storage, leaderboards, ...) describe their endpoints. A room adds rows to
// the table of routes; a handler reads what it knows from the call and returns the answer's body. What it has
// not read is refused afterwards, and then nothing that it did remains.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/net/HttpMessage.h"
#include "stand_ins/game_server/Database.h"
#include "stand_ins/game_server/LocalServer.h"

namespace StandIns {

// A request that is answered with an error status.
class Refusal : public std::runtime_error {
public:
    Refusal(int status, const std::string& message) : std::runtime_error(message), status(status) {}
    int status;
};

class Query {
public:
    // Refuses all but "name=value" pairs with every reserved character escaped.
    explicit Query(std::string_view text);

    std::optional<std::string> Text(std::string_view name);
    std::string RequiredText(std::string_view name);
    std::optional<int64_t> Integer(std::string_view name);
    std::optional<bool> Flag(std::string_view name);
    std::vector<std::string> List(std::string_view name);
    void RefuseRest() const;

private:
    struct Pair {
        std::string name;
        std::string value;
        bool taken = false;
    };
    std::vector<Pair> pairs_;
};

// A JSON object of which each member is to be read. A member that is there has to be of the right kind.
class Fields {
public:
    Fields() = default;
    Fields(Json object, std::string where) : members_(std::move(object)), where_(std::move(where)) {}

    std::optional<std::string> Text(const char* name);
    std::string RequiredText(const char* name);
    std::optional<int64_t> Integer(const char* name);
    int64_t RequiredInteger(const char* name);
    std::optional<bool> Flag(const char* name);
    std::vector<std::string> Texts(const char* name);
    std::vector<int64_t> Integers(const char* name);
    // Any JSON object, or null.
    Json Object(const char* name);
    bool Has(const char* name) const { return members_.contains(name); }
    // Reads every object of a list that has to be there.
    void Each(const char* name, const std::function<void(Fields&)>& read);
    // All members, of any kind.
    Json TakeAll() { return std::exchange(members_, Json::object()); }
    void RefuseRest() const;

private:
    Json Take(const char* name, bool (Json::*isRight)() const noexcept, const char* kind);

    Json members_ = Json::object();
    std::string where_ = "body";
};

// A player who is connected in realtime, and the channels they have joined.
struct Peer {
    std::string id;
    std::string user;
    std::string username;
    std::vector<std::string> channels;
    std::function<void(std::string)> send;

    bool IsIn(const std::string& channel) const {
        return std::find(channels.begin(), channels.end(), channel) != channels.end();
    }
};

struct Call {
    Database& data;
    const LocalServerSettings& settings;
    const std::vector<std::string>& refusedNames;
    const std::function<std::string(size_t)>& randomBytes;
    const std::vector<Peer*>& peers;
    Engine::DateTime now;
    std::string serverKey;          // the one that signs sessions
    std::string user;               // who is logged in; empty on routes without a session
    std::string token;              // of that session
    std::vector<std::string> path;  // the values in the path, in order
    Query query{""};
    Fields body;
    // A text that is sent as it stands instead of the returned body.
    std::optional<std::string> plainText;

    std::string Now() const { return now.ToIso8601(); }
    std::string NewId() const;
};

enum class Access {
    ServerKey,  // the server key alone
    LogIn,      // basic authorisation with the server key as well
    Session,    // a player's session
};

struct Route {
    std::string_view method;
    // "/api/{app}/v1/mails/{id}": a part in braces takes any value. "{app}" has to be the application's key.
    std::string_view path;
    Access access;
    Json (*handle)(Call&);
};
using Routes = std::vector<Route>;

void AddAccountRoutes(Routes& routes);
void AddStorageRoutes(Routes& routes);
void AddLeaderboardRoutes(Routes& routes);
void AddMailRoutes(Routes& routes);
void AddFriendRoutes(Routes& routes);
void AddGroupRoutes(Routes& routes);
void AddChatRoutes(Routes& routes);
void AddLiveContentRoutes(Routes& routes);

// Closes the leaderboard periods that are over and writes the letters to those who placed.
void SettleLeaderboards(Database& data, const LocalServerSettings& settings, Engine::DateTime now,
                        const std::function<std::string()>& newId);

// Carries out one message that a peer sent over its realtime connection, and answers it.
void HandleRealtime(Call& call, Peer& peer, Json envelope);
// The peer's connection has ended: those who are left in its channels hear of it.
void LeaveAllChannels(Call& call, Peer& peer);
// News of a group, told to everyone in the group's channel; `code` says what kind.
void TellGroup(Call& call, const std::string& group, int code, const Json& content);
// Throws a Refusal unless the caller belongs to the group with at most that state: 0 its head, 1 admins, 2
// members.
void RequireGroupState(Call& call, const std::string& group, int state);

// The user as other players and the account's owner see it.
Json PublicUser(Database& data, const std::string& id);

// A text page mark that the server gives and takes back: how many rows to skip.
int64_t ReadCursor(const std::optional<std::string>& cursor);
std::string WriteCursor(int64_t skipped);
// Between 1 and 100.
int64_t ReadLimit(std::optional<int64_t> limit);

}  // namespace StandIns
