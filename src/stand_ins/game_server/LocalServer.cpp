/*
 * Answers HTTP requests, realtime messages and time queries inside the process, from a database
 * and a table of routes. An HTTP request first meets the answers commanded for its path; otherwise
 * the leaderboards are settled, the path is matched, keys and token are checked, and the route's
 * handler runs in a transaction that is committed only when no field is left unread. Realtime
 * sessions share the same state and report to it as peers. One mutex guards that state: the public
 * methods and the sessions take it, and the methods of the state expect it to be held. Time comes
 * from a clock that can be moved, and a small text language steers clock, refused names and
 * commanded answers from outside.
 */
#include "stand_ins/game_server/LocalServer.h"

#include <chrono>
#include <deque>
#include <mutex>
#include <sstream>

#include "engine/base/Random.h"
#include "engine/net/Encoding.h"
#include "stand_ins/game_server/Route.h"
#include "stand_ins/game_server/Tokens.h"

namespace StandIns {
namespace {

// Holds for the body after decompression: 4 << 20 is 4194304 bytes.
constexpr size_t LongestBody = 4 << 20;
constexpr int DeepestJson = 64;
// The oldest request goes when one more than this has arrived, so a long run does not keep every
// body in memory.
constexpr size_t KeptRequests = 1000;

// IF NOT EXISTS lets the server open a file from an earlier run and go on with its rows. It also
// means that a column changed here does not reach a table that already exists. The declared type
// matters to the handlers: they use metadata from the JSON columns of giveaway and help_request as
// parsed values, without parsing it themselves.
constexpr const char* Schema = R"(
CREATE TABLE IF NOT EXISTS secret (name TEXT PRIMARY KEY, value TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS account (
    id TEXT PRIMARY KEY, username TEXT UNIQUE NOT NULL, display_name TEXT NOT NULL DEFAULT '',
    avatar_url TEXT NOT NULL DEFAULT '', lang_tag TEXT NOT NULL DEFAULT 'en', location TEXT NOT NULL DEFAULT '',
    timezone TEXT NOT NULL DEFAULT '', metadata TEXT NOT NULL DEFAULT '{}', rating INTEGER NOT NULL DEFAULT 0,
    level INTEGER NOT NULL DEFAULT 0, cheater BOOL NOT NULL DEFAULT 0, create_time TEXT NOT NULL, update_time TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS identity (
    type TEXT, id TEXT, user_id TEXT NOT NULL REFERENCES account ON DELETE CASCADE, secret TEXT, vars JSON,
    PRIMARY KEY (type, id));
CREATE TABLE IF NOT EXISTS ended_session (id TEXT PRIMARY KEY);
CREATE TABLE IF NOT EXISTS object (
    collection TEXT, key TEXT, user_id TEXT REFERENCES account ON DELETE CASCADE, value TEXT NOT NULL,
    version TEXT NOT NULL, permission_read INTEGER NOT NULL, permission_write INTEGER NOT NULL,
    create_time TEXT NOT NULL, update_time TEXT NOT NULL, PRIMARY KEY (user_id, collection, key));
CREATE TABLE IF NOT EXISTS entry (
    board TEXT, generation INTEGER, user_id TEXT REFERENCES account ON DELETE CASCADE, division INTEGER NOT NULL,
    score INTEGER NOT NULL DEFAULT 0, subscore INTEGER NOT NULL DEFAULT 0, num_score INTEGER NOT NULL DEFAULT 0,
    metadata JSON NOT NULL DEFAULT '{}', settled INTEGER NOT NULL DEFAULT 0, create_time TEXT NOT NULL,
    update_time TEXT NOT NULL, PRIMARY KEY (board, generation, user_id));
CREATE TABLE IF NOT EXISTS letter (
    id TEXT PRIMARY KEY, user_id TEXT NOT NULL REFERENCES account ON DELETE CASCADE, title TEXT NOT NULL,
    description TEXT NOT NULL, code INTEGER NOT NULL, attachment JSON NOT NULL, created_at TEXT NOT NULL,
    expired_at TEXT NOT NULL, read BOOL NOT NULL DEFAULT 0, claimed BOOL NOT NULL DEFAULT 0);
CREATE TABLE IF NOT EXISTS friend (
    user_id TEXT REFERENCES account ON DELETE CASCADE, other_id TEXT REFERENCES account ON DELETE CASCADE,
    state INTEGER NOT NULL, update_time TEXT NOT NULL, PRIMARY KEY (user_id, other_id));
CREATE TABLE IF NOT EXISTS notification (
    id TEXT PRIMARY KEY, user_id TEXT NOT NULL REFERENCES account ON DELETE CASCADE, code INTEGER NOT NULL,
    subject TEXT NOT NULL, content TEXT NOT NULL, sender_id TEXT NOT NULL, persistent BOOL NOT NULL DEFAULT 1,
    create_time TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS team (
    id TEXT PRIMARY KEY, creator_id TEXT NOT NULL, name TEXT UNIQUE NOT NULL, description TEXT NOT NULL DEFAULT '',
    avatar_url TEXT NOT NULL DEFAULT '', lang_tag TEXT NOT NULL DEFAULT 'en', open BOOL NOT NULL DEFAULT 1,
    max_count INTEGER NOT NULL DEFAULT 100, metadata TEXT NOT NULL DEFAULT '{}', filters JSON NOT NULL DEFAULT '{}',
    rating INTEGER NOT NULL DEFAULT 0, exp INTEGER NOT NULL DEFAULT 0, create_time TEXT NOT NULL,
    update_time TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS member (
    group_id TEXT REFERENCES team ON DELETE CASCADE, user_id TEXT REFERENCES account ON DELETE CASCADE,
    state INTEGER NOT NULL, join_time TEXT NOT NULL, PRIMARY KEY (group_id, user_id));
CREATE TABLE IF NOT EXISTS message (
    id TEXT PRIMARY KEY, channel_id TEXT NOT NULL, code INTEGER NOT NULL, sender_id TEXT NOT NULL,
    username TEXT NOT NULL, content TEXT NOT NULL, persistent BOOL NOT NULL DEFAULT 1, create_time TEXT NOT NULL,
    update_time TEXT NOT NULL);
CREATE TABLE IF NOT EXISTS giveaway (
    message_id TEXT PRIMARY KEY, group_id TEXT NOT NULL REFERENCES team ON DELETE CASCADE, user_id TEXT NOT NULL,
    metadata JSON NOT NULL, created_at TEXT NOT NULL, updated_at TEXT NOT NULL, is_closed BOOL NOT NULL DEFAULT 0);
CREATE TABLE IF NOT EXISTS help_request (
    user_id TEXT PRIMARY KEY REFERENCES account ON DELETE CASCADE, message_id TEXT NOT NULL, metadata JSON NOT NULL,
    created_at TEXT NOT NULL, updated_at TEXT NOT NULL, is_closed BOOL NOT NULL DEFAULT 0);
)";

// Serves HTTP bodies and realtime messages alike. The callback sees the depth while the text is
// being parsed, so nesting that is too deep ends the parse early. Malformed JSON becomes a 400,
// where the parser's own exception would end as a 500.
Json ParseBody(std::string_view text) {
    auto notTooDeep = [](int depth, Json::parse_event_t, Json&) {
        if (depth > DeepestJson) throw Refusal(400, "the body is nested too deeply");
        return true;
    };
    try {
        return Json::parse(text, notTooDeep);
    } catch (const Json::exception& error) {
        throw Refusal(400, fmt::format("the body is not JSON: {}", error.what()));
    }
}

// Each slash begins a part: /a/b gives a and b, and /a/ gives a and an empty part. A path that
// does not begin with a slash gives no parts at all.
std::vector<std::string> SplitPath(std::string_view path) {
    std::vector<std::string> parts;
    while (path.starts_with('/')) {
        path.remove_prefix(1);
        parts.emplace_back(path.substr(0, path.find('/')));
        path.remove_prefix(parts.back().size());
    }
    return parts;
}

// The values that the path has in the pattern's braces, or nothing when it is another path.
std::optional<std::vector<std::string>> MatchPath(std::string_view pattern,
                                                  const std::vector<std::string>& path) {
    // Braces stand for exactly one part, and the values come in the order of the pattern:
    // /api/{app}/v1/{service}/host on /api/x/v1/y/host gives x and y.
    auto expected = SplitPath(pattern);
    if (expected.size() != path.size()) return std::nullopt;
    std::vector<std::string> values;
    for (size_t i = 0; i < path.size(); ++i) {
        if (expected[i].starts_with('{')) {
            values.push_back(path[i]);
        } else if (expected[i] != path[i]) {
            return std::nullopt;
        }
    }
    return values;
}

// For messages that repeat what came, which need not be valid text.
std::string Dump(const Json& json) {
    // Replacing invalid bytes matters in the error answers: they are built inside catch blocks,
    // and the default handling would throw again there and leave the caller without an answer.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::string ErrorBody(int status, std::string_view message) {
    return Dump({{"error", message}, {"message", message}, {"code", status}});
}

std::string RequireHeader(const Engine::HttpRequest& request, std::string_view name) {
    if (auto* value = Engine::FindHeader(request.headers, name)) return *value;
    throw Refusal(400, fmt::format("the header \"{}\" is missing", name));
}

}  // namespace

// The state behind the server and its sessions. Nothing in it locks, so callers hold the mutex,
// which is not recursive. The order of the members counts: settings must come before data, whose
// constructor takes the file from them. The object must stay where it is, since settings.clock may
// point to deviceClock and randomBytes holds this.
struct LocalServer::State {
    explicit State(LocalServerSettings given) : settings(std::move(given)), data(settings.file) {
        if (settings.serverKey.empty() || settings.appKey.empty()) {
            throw std::invalid_argument("a game server needs a server key and an application key");
        }
        if (!settings.clock) settings.clock = &deviceClock;
        data.Script(Schema);
        // Only the first run on a file stores a key; later runs keep it, so session tokens handed
        // out before a restart can still be checked.
        data.Run("INSERT OR IGNORE INTO secret (name, value) VALUES ('sessions', ?)",
                 Engine::ToHex(Engine::RandomBytes(32)));
        // A later run on the same data goes on with other ids.
        data.Run(
            "INSERT INTO secret (name, value) VALUES ('runs', 0) ON CONFLICT DO UPDATE SET value = value + "
            "1");
        // The first run inserts 0 and each later one adds 1. The column is TEXT, so the number
        // comes back as text and has to be converted.
        int64_t runs = std::stoll(
            data.First("SELECT value FROM secret WHERE name = 'runs'")["value"].get<std::string>());
        // The same seed and the same run number give the same sequence again. With seed 5, run 0
        // starts from 5 and run 1 from 5 plus the constant, so a reopened file does not get the
        // ids it already holds.
        random = Engine::Random(settings.seed + static_cast<uint64_t>(runs) * 0x9e3779b97f4a7c15);
        sessionKey = data.First("SELECT value FROM secret WHERE name = 'sessions'")["value"];
        // The order here is the order in which Carry tries the routes.
        for (auto add : {AddAccountRoutes, AddStorageRoutes, AddLeaderboardRoutes, AddMailRoutes,
                         AddFriendRoutes, AddGroupRoutes, AddChatRoutes, AddLiveContentRoutes})
            add(routes);
        randomBytes = [this](size_t count) {
            // Seed 0 asks for real randomness. With another seed each byte is the lowest one of a
            // number from the seeded generator, so a run can be repeated.
            if (settings.seed == 0) return Engine::RandomBytes(count);
            std::string bytes;
            while (bytes.size() < count) bytes += static_cast<char>(random.Next());
            return bytes;
        };
    }

    Engine::DateTime Now() const { return settings.clock->UtcNow().AddSeconds(moved); }

    // Handle calls this before it carries out a request, and MoveClock after a jump, so that
    // handlers do not meet boards whose settling is already due.
    void Settle() {
        SettleLeaderboards(data, settings, Now(), [this] { return Engine::ToUuid(randomBytes(16)); });
    }

    CommandedAnswer TakeCommand(const Engine::HttpRequest& request, std::string_view path) {
        for (auto command = commands.begin(); command != commands.end(); ++command) {
            std::string_view wanted = command->path;
            bool begins = wanted.ends_with('*') && path.starts_with(wanted.substr(0, wanted.size() - 1));
            if (!begins && wanted != path) continue;
            if (!command->method.empty() && command->method != request.method) continue;
            // Copied before the count changes, because erasing the command ends the life of what
            // the iterator points to.
            CommandedAnswer answer = *command;
            // A count above 0 goes down with each use, and the command goes when it reaches 0:
            // with 2 it serves two requests. A command that starts at 0 is never used up.
            if (command->times > 0 && --command->times == 0) commands.erase(command);
            return answer;
        }
        return {};
    }

    // The time is read once for each call, so what a handler does with call.now refers to a single
    // moment.
    Call NewCall() { return {data, settings, refusedNames, randomBytes, peers, Now(), sessionKey}; }

    // The user to whom a session token belongs.
    std::string CheckToken(const std::string& token, Call& call) {
        call.token = token;
        // Qualified, because the member of the same name hides the free function. The conditions
        // below run in order: claims is only looked into when it is there, then the session must
        // not have been ended and the account must still exist.
        auto claims = StandIns::CheckToken(sessionKey, TokenKind::Session, token, call.now);
        bool valid = claims &&
                     data.First("SELECT id FROM ended_session WHERE id = ?", claims->id).is_null() &&
                     !data.First("SELECT id FROM account WHERE id = ?", claims->user).is_null();
        if (!valid) throw Refusal(401, "the session token is not valid");
        return claims->user;
    }

    // A missing header is a 400 and a wrong key a 401. Of the SDK version only the presence
    // counts. Connect uses this too, without the Accept header that CheckAccess asks for.
    void CheckKeys(const Engine::HttpRequest& request) {
        if (RequireHeader(request, "X-Serverkey") != settings.serverKey)
            throw Refusal(401, "wrong server key");
        if (RequireHeader(request, "X-Appkey") != settings.appKey)
            throw Refusal(401, "wrong application key");
        RequireHeader(request, "X-SDK-Version");
    }

    void CheckAccess(const Engine::HttpRequest& request, const Route& route, Call& call) {
        CheckKeys(request);
        if (RequireHeader(request, "Accept") != "application/json") throw Refusal(400, "only JSON is served");
        if (route.access == Access::ServerKey) return;
        std::string authorization = RequireHeader(request, "Authorization");
        if (route.access == Access::LogIn) {
            // Basic authorization with the server key as the name and an empty password: the key
            // abc gives abc: and so YWJjOg==.
            if (authorization != "Basic " + Engine::ToBase64(settings.serverKey + ":"))
                throw Refusal(401, "wrong server key");
        } else {
            if (!authorization.starts_with("Bearer ")) throw Refusal(401, "no session token");
            // Skips the 7 characters of "Bearer " with its space. Only this branch sets call.user.
            call.user = CheckToken(authorization.substr(7), call);
        }
    }

    // Checks the request and carries it out.
    void Carry(const Engine::HttpRequest& request, const Engine::UrlParts& url, const std::string& body,
               Engine::LocalAnswer& answer) {
        // Split before unescaping, so that an escaped slash stays inside its part and does not
        // begin a new one.
        auto path = SplitPath(url.path);
        for (std::string& part : path) {
            auto plain = Engine::UnescapeDataString(part);
            // Escaping the plain text again must give the same part, so each path has one
            // spelling: %41 is refused because A needs no escape. Empty parts are refused too, and
            // with them a slash at the end.
            bool sound = plain && !plain->empty() && *plain != "." && *plain != ".." &&
                         Engine::IsValidUtf8(*plain) && Engine::EscapeDataString(*plain) == part;
            if (!sound) throw Refusal(400, fmt::format("the path {} is not escaped properly", url.path));
            part = *plain;
        }

        const Route* route = nullptr;
        Call call = NewCall();
        bool otherMethod = false;
        for (const Route& candidate : routes) {
            auto values = MatchPath(candidate.path, path);
            if (!values) continue;
            if (candidate.method != request.method) {
                // Remembered so that a known path with the wrong method ends in 405 and an unknown
                // path in 404. The search goes on, since a later route may have the same path with
                // the right method.
                otherMethod = true;
                continue;
            }
            route = &candidate;
            call.path = *values;
            break;
        }
        if (!route)
            throw Refusal(otherMethod ? 405 : 404, fmt::format("no route {} {}", request.method, url.path));
        if (route->path.starts_with("/api/{app}")) {
            if (call.path[0] != settings.appKey) throw Refusal(403, "the path names another application");
            // Handlers count their path values from after {app}, so it has to go before they run.
            call.path.erase(call.path.begin());
        }

        CheckAccess(request, *route, call);
        call.query = Query(url.query);
        if (!body.empty()) call.body = Fields(ParseBody(body), "body");

        // Opened after the access checks and the parsing, so a request refused there begins no
        // transaction.
        Transaction transaction(data);
        Json result = route->handle(call);
        // Must come after the handler, which reads the fields, and before Commit: a field nobody
        // asked for throws here, and the handler's changes are then not committed.
        call.query.RefuseRest();
        call.body.RefuseRest();
        transaction.Commit();

        answer.status = 200;
        answer.headers = {{"Content-Type", "application/json"}};
        answer.body = call.plainText ? *call.plainText : result.dump();
        // Static content gets a tag made from its body, so it changes exactly when the body's hash
        // does. A client that sends the tag back in If-None-Match gets a 304 without the body; the
        // handler has still run, since the tag needs its result.
        if (route->path.find("/static/") != std::string_view::npos) {
            std::string tag = "\"" + Engine::ToHex(Engine::Md5(answer.body)) + "\"";
            answer.headers.push_back({"ETag", tag});
            const std::string* known = Engine::FindHeader(request.headers, "If-None-Match");
            if (known && *known == tag) {
                answer.status = 304;
                answer.body.clear();
            }
        }
    }

    std::mutex mutex;
    LocalServerSettings settings;
    Engine::SystemClock deviceClock;
    Database data;
    Engine::Random random;
    std::function<std::string(size_t)> randomBytes;
    std::string sessionKey;
    Routes routes;
    // Seconds added to the clock. They are not stored, so a new run starts again from the clock's
    // own time.
    double moved = 0;
    // Points into the living sessions. Each one enters itself when it is made and takes itself out
    // when it ends.
    std::vector<Peer*> peers;

    std::vector<CommandedAnswer> commands;
    std::vector<std::string> refusedNames;
    std::deque<Engine::HttpRequest> requests;
    std::deque<std::string> log;
};

LocalServer::LocalServer(LocalServerSettings settings)
    : state_(std::make_unique<State>(std::move(settings))) {}
LocalServer::~LocalServer() = default;

Engine::LocalAnswer LocalServer::Handle(const Engine::HttpRequest& request) {
    std::lock_guard lock(state_->mutex);
    Engine::LocalAnswer answer;
    auto url = Engine::SplitUrl(request.url);
    CommandedAnswer command;
    // A copy whose body is replaced by the decompressed one, so TakeRequests gives readable
    // bodies. A body that is refused stays as it came.
    Engine::HttpRequest arrived = request;

    try {
        if (!url) throw Refusal(400, "not an address: " + request.url);
        // Taken before the body is looked at, so a command counts as used even when the body is
        // then refused.
        command = state_->TakeCommand(request, url->path);
        if (!request.body.empty()) {
            const std::string* encoding = Engine::FindHeader(request.headers, "Content-Encoding");
            if (!encoding || *encoding != "gzip") throw Refusal(415, "bodies come compressed with gzip");
            try {
                arrived.body = Engine::Decompress(request.body, LongestBody);
            } catch (const std::runtime_error& error) {
                throw Refusal(400, fmt::format("the body is not readable: {}", error.what()));
            }
        }
        // A command without a status lets the request be carried out as usual; its delay, its drop
        // and its headers are applied afterwards. A dropped answer can therefore still have
        // changed the data.
        if (command.status != 0) {
            answer.status = command.status;
            answer.body = command.body;
        } else if (url->path == "/connectivity" || url->path == "/generate_204") {
            answer.status = 204;
        } else {
            // Outside the transaction that Carry opens, so what is settled stays even when the
            // request itself is refused.
            state_->Settle();
            state_->Carry(request, *url, arrived.body, answer);
        }
    } catch (const Refusal& refusal) {
        answer.status = refusal.status;
        answer.body = ErrorBody(refusal.status, refusal.what());
    } catch (const std::exception& error) {
        answer.status = 500;
        answer.body = ErrorBody(500, error.what());
    }

    answer.reason = Engine::ReasonPhrase(answer.status);
    answer.delaySeconds = command.delaySeconds;
    answer.dropped = command.dropped;
    if (!command.location.empty()) answer.headers.push_back({"Location", command.location});
    if (!command.encoding.empty()) {
        answer.headers.push_back({"Content-Encoding", command.encoding});
        // Both encodings start from gzip. A gzip result of 60 bytes gives a deflate body of 42,
        // taken from offset 10.
        answer.body = Engine::GzipCompress(answer.body);
        // Deflate is the same stream without the 10 bytes before and the 8 after it.
        if (command.encoding == "deflate") answer.body = answer.body.substr(10, answer.body.size() - 18);
    }
    // A dropped answer is logged with 0, as its status never reaches the client. For an address
    // that cannot be split the whole text stands in place of the path.
    state_->log.push_back(fmt::format("{} {} {}", request.method, url ? url->path : request.url,
                                      answer.dropped ? 0 : answer.status));
    state_->requests.push_back(std::move(arrived));
    if (state_->requests.size() > KeptRequests) state_->requests.pop_front();
    if (state_->log.size() > KeptRequests) state_->log.pop_front();
    return answer;
}

// One open socket. It keeps a reference to the server's state, so the server must outlive it, and
// its peer must not change its address while the list of peers holds it.
class LocalServer::Realtime final : public RealtimeSession {
public:
    Realtime(State& state, Peer peer) : state_(state), peer_(std::move(peer)) {
        // No lock here: Connect already holds the mutex while it makes the session, and locking it
        // again would block.
        state_.peers.push_back(&peer_);
    }
    ~Realtime() override {
        std::lock_guard lock(state_.mutex);
        // Out of the list first, so that what is sent while the channels are left does not go to
        // the peer that is ending. Since the lock is taken here, a session must not be destroyed
        // by a thread that holds the mutex.
        std::erase(state_.peers, &peer_);
        Call call = state_.NewCall();
        LeaveAllChannels(call, peer_);
    }

    void Receive(std::string_view message) override {
        std::lock_guard lock(state_.mutex);
        // Declared outside the try, so that an error answer can carry the cid of the message it
        // belongs to. It stays null when parsing fails before it is read.
        Json cid;
        try {
            Json envelope = ParseBody(message);
            if (!envelope.is_object()) throw Refusal(400, "an envelope is an object");
            if (envelope.contains("cid")) cid = envelope["cid"];
            if (!cid.is_null() && !cid.is_string()) throw Refusal(400, "the cid is not a text");
            Call call = state_.NewCall();
            call.user = peer_.user;
            Transaction transaction(state_.data);
            HandleRealtime(call, peer_, std::move(envelope));
            // Reached only when the whole message was handled; an exception skips it and is
            // answered below.
            transaction.Commit();
        } catch (const std::exception& error) {
            auto* refusal = dynamic_cast<const Refusal*>(&error);
            Json answer = {{"error",
                            {{"code", refusal ? refusal->status : 500},
                             {"message", error.what()},
                             {"context", Json::object()}}}};
            // Tested again because a cid that is not a text is itself one of the errors answered
            // here.
            if (cid.is_string()) answer["cid"] = cid;
            // Runs with the mutex held, so send must not call back into the server on the same
            // thread.
            peer_.send(Dump(answer));
        }
    }

private:
    State& state_;
    Peer peer_;
};

// Gives a session, or null with the reason in refusal, which stays untouched on success. The user
// comes from the token in the query, while the server's and the application's keys are still
// expected as headers.
std::unique_ptr<RealtimeSession> LocalServer::Connect(const Engine::HttpRequest& upgrade,
                                                      std::function<void(std::string)> send,
                                                      Engine::LocalAnswer& refusal) {
    std::lock_guard lock(state_->mutex);
    state_->log.push_back("GET /ws");
    try {
        auto url = Engine::SplitUrl(upgrade.url);
        if (!url || url->path != "/ws") throw Refusal(404, "the realtime socket is at /ws");
        state_->CheckKeys(upgrade);
        Query query(url->query);
        query.Text("lang");
        query.Text("status");
        Call call = state_->NewCall();
        std::string user = state_->CheckToken(query.RequiredText("token"), call);
        return std::make_unique<Realtime>(
            *state_, Peer{call.NewId(), user, PublicUser(call.data, user)["username"], {}, std::move(send)});
    } catch (const std::exception& error) {
        auto* refused = dynamic_cast<const Refusal*>(&error);
        refusal.status = refused ? refused->status : 500;
        refusal.reason = Engine::ReasonPhrase(refusal.status);
        refusal.body = ErrorBody(refusal.status, error.what());
        return nullptr;
    }
}

std::string LocalServer::AnswerTimeQuery(std::string_view packet) {
    // An NTP request has 48 bytes and mode 3, "client", in the lowest three bits. Other packets
    // get an empty answer.
    if (packet.size() != 48 || (packet[0] & 7) != 3) return {};
    // NTP counts its seconds from 1900, Unix time from 1970.
    constexpr double SecondsTo1970 = 2208988800.0;
    double seconds = UtcNow().UnixSeconds() + SecondsTo1970;
    std::string answer(48, '\0');
    // Bits 3 to 5 are the version: a request that begins with 0x23, version 4, is answered with
    // 0x24.
    answer[0] = static_cast<char>((packet[0] & 0x38) | 4);  // the asker's version, mode "server"
    answer[1] = 2;                                          // stratum
    // The seconds begin anew every 136 years.
    auto write = [&](size_t at, uint64_t value) {
        // Big-endian, highest byte first. The casts keep only the lower 32 bits.
        for (size_t i = 0; i < 4; ++i) answer[at + i] = static_cast<char>(value >> (24 - 8 * i));
    };
    // The times of reference, receipt and sending are all the same moment. Each is 4 bytes of
    // seconds and 4 of fraction in units of 1/2^32, so half a second becomes 2147483648.
    for (size_t at : {16, 32, 40}) {
        write(at, static_cast<uint64_t>(seconds));
        write(at + 4, static_cast<uint64_t>((seconds - std::floor(seconds)) * 4294967296.0));
    }
    // The asker's own sending time goes back as the origin time, by which a client matches the
    // answer to its question and works out the delay.
    std::copy_n(packet.begin() + 40, 8, answer.begin() + 24);
    return answer;
}

void LocalServer::Answer(CommandedAnswer answer) {
    std::lock_guard lock(state_->mutex);
    state_->commands.push_back(std::move(answer));
}

void LocalServer::RefuseName(std::string word) {
    std::lock_guard lock(state_->mutex);
    state_->refusedNames.push_back(std::move(word));
}

void LocalServer::MoveClock(double seconds) {
    std::lock_guard lock(state_->mutex);
    // Moves add up, so 3600 twice makes two hours. Settling under the same lock lets no request
    // see the new time with the boards still unsettled.
    state_->moved += seconds;
    state_->Settle();
}

Engine::DateTime LocalServer::UtcNow() const {
    // Takes the mutex, so code that already holds it uses the state's Now instead.
    std::lock_guard lock(state_->mutex);
    return state_->Now();
}

// Hands the kept requests over and forgets them, so the next call gives only later ones.
std::vector<Engine::HttpRequest> LocalServer::TakeRequests() {
    std::lock_guard lock(state_->mutex);
    std::vector<Engine::HttpRequest> requests(state_->requests.begin(), state_->requests.end());
    state_->requests.clear();
    return requests;
}

// Reads one line of words and answers in JSON. No lock is taken for the whole, because MoveClock,
// UtcNow, RefuseName and Answer each take it themselves; only the log is reached directly and
// locks here.
std::string LocalServer::Command(std::string_view line) {
    std::istringstream words{std::string(line)};
    std::string word;
    words >> word;
    auto fail = [&](std::string_view reason) { return Dump({{"ok", false}, {"error", reason}}); };
    if (word == "clock") {
        double seconds = 0;
        if (!(words >> seconds)) return fail("clock SECONDS");
        MoveClock(seconds);
        return Json{{"ok", true}, {"time", UtcNow().ToIso8601()}}.dump();
    }
    if (word == "refuse") {
        if (!(words >> word)) return fail("refuse WORD");
        RefuseName(word);
        return R"({"ok":true})";
    }
    if (word == "log") {
        std::lock_guard lock(state_->mutex);
        Json lines = Json::array();
        for (std::string& entry : state_->log) lines.push_back(std::move(entry));
        // The entries were moved out above, so the emptied texts have to go. Each line is thus
        // given once.
        state_->log.clear();
        return Dump(lines);
    }
    if (word == "answer") {
        CommandedAnswer answer;
        if (!(words >> answer.method >> answer.path)) return fail("answer METHOD PATH ...");
        while (words >> word) {
            if (word == "drop") {
                answer.dropped = true;
            } else if (word == "gzip" || word == "deflate") {
                answer.encoding = word;
            } else if (word == "status") {
                words >> answer.status;
            } else if (word == "delay") {
                words >> answer.delaySeconds;
            } else if (word == "times") {
                words >> answer.times;
            } else if (word == "body") {
                // A body ends at the first space, as each value is a single word, so JSON has to
                // be written without spaces.
                words >> answer.body;
            } else {
                return fail("unknown: " + word);
            }
            // Fails when the value after an option is absent or not a number where one is needed;
            // word still names that option.
            if (!words) return fail("incomplete: " + word);
        }
        Answer(std::move(answer));
        return R"({"ok":true})";
    }
    return fail("unknown command: " + word);
}

}  // namespace StandIns
