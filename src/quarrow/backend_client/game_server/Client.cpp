/*
 * Turns calls on the Client into request objects and hands them to an operation or to
 * GameServerMethodExecutor, whose result goes back to the caller. Login builds a Session from the
 * tokens in the answer, and refresh puts new tokens into an existing one.
 * SetGameServerCommonParameters gives a request the server's address, the timeout and a provider
 * that leads back into SessionRefreshAsync, so that a session can be renewed on behalf of a
 * request. The methods are const and store nothing in the client: sessions belong to the caller.
 */
#include "quarrow/backend_client/game_server/Client.h"

#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace GameServer {
namespace {

// Keeps a copy of the client, which may have gone when the session is renewed.
class GameServerSessionRefreshProvider final : public ISessionRefreshProvider {
public:
    explicit GameServerSessionRefreshProvider(Client client) : client_(std::move(client)) {}
    // The refresh works on a copy, and the assignment happens only after it has succeeded. If it
    // throws, the session passed in keeps its old tokens.
    Engine::Task<> Refresh(Session& session) override {
        session = co_await client_.SessionRefreshAsync(session);
    }

private:
    Client client_;
};

// A new session has to outlast at least a few calls.
void WarnOfShortLife(const Session& session) {
    // The flag is set from the login answer, so sessions without it are passed over in silence.
    if (!session.created) return;
    auto warn = [](const char* what, double seconds, double least, const char* option) {
        if (seconds >= least) return;
        Velmora::Services::Logging::LoggerFactory::GetServiceLogger(typeid(Client))
            ->LogWarning(fmt::format("{} lasts only {} s: raise the server's {}.", what, seconds, option));
    };
    // Both lengths are differences between the session's own times, so the local clock plays no
    // part. A life of 60 s is logged, one of exactly 70 s is not; for the right to renew, the
    // bound is 3700 s.
    warn("A session", session.expireTime - session.createTime, 70, "--session.token_expiry_sec");
    warn("The right to renew a session", session.refreshExpireTime - session.createTime, 3700,
         "--session.refresh_token_expiry_sec");
}

}  // namespace

void Util::SetGameServerCommonParameters(RequestSettings& request, const Client& client,
                                         std::string_view jitterKey, const CallOptions& options) {
    request.serverInfo = ServerCredentials{client.scheme, client.host, client.port, client.serverKey};
    request.timeoutSeconds = client.timeoutSeconds;
    request.sessionRefreshProvider = std::make_shared<GameServerSessionRefreshProvider>(client);
    // Without a configuration the request's retry settings stay as they were. The options hold a
    // plain pointer, so the configuration must still exist when this line reads it.
    if (options.retryConfiguration) {
        request.retrySettings =
            std::make_shared<GameServerRetrySettings>(*options.retryConfiguration, jitterKey);
    }
}

Engine::Task<Session> Client::AuthenticateDeviceAsync(std::string id, Text username, bool create,
                                                      std::map<std::string, std::string> vars,
                                                      CallOptions options) const {
    constexpr IdentityOperation<AuthenticateRequest, DeviceAuthInfo> AuthenticateDevice;
    Model::WebApiSession answer =
        co_await AuthenticateDevice(*this, {std::move(id), std::move(vars)},
                                    {.create = create, .username = std::move(username)}, std::move(options));
    // The created flag travels with the session and later decides whether WarnOfShortLife looks at
    // it.
    co_return Session(answer.token, answer.refreshToken, answer.created);
}

Engine::Task<Session> Client::SessionRefreshAsync(Session session, std::map<std::string, std::string> vars,
                                                  CallOptions options) const {
    // Has to come before the renewal: it judges the lifetimes of the session as it was handed in.
    WarnOfShortLife(session);
    constexpr Operation<RefreshSessionRequest> RefreshSession;
    Model::WebApiSession answer = co_await RefreshSession(
        *this, {.requestBody = {.token = session.refreshToken, .vars = std::move(vars)}}, std::move(options));
    // Changes the by-value copy, so the caller sees the new tokens only in the returned session
    // and has to store that one.
    session.Refresh(answer.token, answer.refreshToken);
    co_return session;
}

Engine::Task<ApiUsers> Client::GetUsersAsync(const Session& session, std::vector<std::string> ids,
                                             std::vector<std::string> usernames,
                                             std::vector<std::string> facebookIds,
                                             CallOptions options) const {
    // Hands the executor's task straight on rather than awaiting it. No coroutine frame here holds
    // the arguments, which is why they are moved into the request.
    return GameServerMethodExecutor::GetUsersAsync(
        *this, session,
        {.ids = std::move(ids), .usernames = std::move(usernames), .facebookIDs = std::move(facebookIds)},
        std::move(options));
}

Engine::Task<ApiStorageObjects> Client::ReadStorageObjectsAsync(const Session& session,
                                                                std::vector<StorageObjectId> ids,
                                                                CallOptions options) const {
    return GameServerMethodExecutor::ReadStorageObjectsAsync(
        *this, session, {.requestBody = {std::move(ids)}}, std::move(options));
}

Engine::Task<ApiStorageObjectAcks> Client::WriteStorageObjectsAsync(const Session& session,
                                                                    std::vector<WriteStorageObject> objects,
                                                                    CallOptions options) const {
    return GameServerMethodExecutor::WriteStorageObjectsAsync(
        *this, session, {.requestBody = {std::move(objects)}}, std::move(options));
}

Engine::Task<ApiLeaderboardRecordList> Client::ListLeaderboardRecordsAroundOwnerAsync(
    const Session& session, std::string leaderboardId, std::string ownerId, int limit,
    std::optional<int64_t> expiry, std::string cursor, CallOptions options) const {
    // Copied before the wait because session is a reference: the caller may change it while the
    // call is under way, and both values are needed afterwards.
    std::string player = session.userId, username = session.username;
    // A missing expiry is sent as an empty Text, while an expiry of 0 is a value and becomes "0".
    ApiLeaderboardRecordList list = co_await GameServerMethodExecutor::ListLeaderboardRecordsAroundOwnerAsync(
        *this, session,
        {.leaderboardId = std::move(leaderboardId),
         .userId = std::move(ownerId),
         .expiry = expiry ? Text(std::to_string(*expiry)) : Text(),
         .limit = limit,
         .cursor = std::move(cursor)},
        std::move(options));
    // The server may still show an older name of the player's own.
    for (auto* records : {&list.records, &list.ownerRecords}) {
        for (ApiLeaderboardRecord& record : *records) {
            // Compares with the session's player, not with the requested owner: a list around
            // somebody else leaves that owner's name as the server sent it.
            if (record.ownerId == player) record.username = username;
        }
    }
    co_return list;
}

Engine::Task<ApiLeaderboardRecord> Client::WriteLeaderboardRecordAsync(const Session& session,
                                                                       std::string leaderboardId,
                                                                       int64_t score, int64_t subscore,
                                                                       ApiOperator how, Text metadata,
                                                                       CallOptions options) const {
    // Both numbers travel as decimal text, which holds the full 64-bit range: a score of 1500
    // becomes "1500", and a subscore left out becomes "0".
    return GameServerMethodExecutor::WriteLeaderboardRecordAsync(
        *this, session,
        {.leaderboardId = std::move(leaderboardId),
         .update = {.updateType = how,
                    .metadata = std::move(metadata),
                    .score = std::to_string(score),
                    .subscore = std::to_string(subscore)}},
        std::move(options));
}

}  // namespace GameServer
