#include "quarrow/backend_client/game_server/Client.h"

#include "engine/json/Json.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"
#include "quarrow/backend_client/model/Mail.h"

namespace Nakama {
namespace {

// Keeps a copy of the client, which may have gone when the session is renewed.
class NakamaSessionRefreshProvider final : public ISessionRefreshProvider {
public:
    explicit NakamaSessionRefreshProvider(Client client) : client_(std::move(client)) {}
    Engine::Task<> Refresh(Session& session) override {
        session = co_await client_.SessionRefreshAsync(session);
    }

private:
    Client client_;
};

}  // namespace

void Util::SetNakamaCommonParameters(RequestSettings& request, const Client& client,
                                     std::string_view jitterKey, const CallOptions& options) {
    request.serverInfo = ServerCredentials{client.scheme, client.host, client.port, client.serverKey};
    request.timeoutSeconds = client.timeoutSeconds;
    request.sessionRefreshProvider = std::make_shared<NakamaSessionRefreshProvider>(client);
    if (options.retryConfiguration) {
        request.retrySettings = std::make_shared<NakamaRetrySettings>(*options.retryConfiguration, jitterKey);
    }
}

Engine::Task<Session> Client::AuthenticateDeviceAsync(std::string id, Text username, bool create,
                                                      std::map<std::string, std::string> vars,
                                                      CallOptions options) const {
    Model::WebApiSession answer = co_await NakamaMethodExecutor::AuthenticateAsync(
        *this,
        {.authInfo = DeviceAuthInfo{std::move(id), std::move(vars)},
         .create = create,
         .username = std::move(username)},
        std::move(options));
    co_return Session(answer.token, answer.refreshToken, answer.created);
}

Engine::Task<Session> Client::SessionRefreshAsync(Session session, std::map<std::string, std::string> vars,
                                                  CallOptions options) const {
    constexpr Operation<RefreshSessionRequest> RefreshSession;
    Model::WebApiSession answer = co_await RefreshSession(
        *this, {.requestBody = {.token = session.refreshToken, .vars = std::move(vars)}}, std::move(options));
    session.Refresh(answer.token, answer.refreshToken);
    co_return session;
}

Engine::Task<ApiStorageObjects> Client::ReadStorageObjectsAsync(const Session& session,
                                                                std::vector<StorageObjectId> ids,
                                                                CallOptions options) const {
    return NakamaMethodExecutor::ReadStorageObjectsAsync(*this, session, {.requestBody = {std::move(ids)}},
                                                         std::move(options));
}

Engine::Task<ApiStorageObjectAcks> Client::WriteStorageObjectsAsync(const Session& session,
                                                                    std::vector<WriteStorageObject> objects,
                                                                    CallOptions options) const {
    return NakamaMethodExecutor::WriteStorageObjectsAsync(
        *this, session, {.requestBody = {std::move(objects)}}, std::move(options));
}

Engine::Task<ApiLeaderboardRecordList> Client::ListLeaderboardRecordsAroundOwnerAsync(
    const Session& session, std::string leaderboardId, std::string ownerId, int limit,
    CallOptions options) const {
    std::string player = session.userId, username = session.username;
    ApiLeaderboardRecordList list = co_await NakamaMethodExecutor::ListLeaderboardRecordsAroundOwnerAsync(
        *this, session,
        {.leaderboardId = std::move(leaderboardId), .userId = std::move(ownerId), .limit = limit},
        std::move(options));
    // The server may still show an older name of the player's own.
    for (auto* records : {&list.records, &list.ownerRecords}) {
        for (ApiLeaderboardRecord& record : *records) {
            if (record.ownerId == player) record.username = username;
        }
    }
    co_return list;
}

Engine::Task<ApiLeaderboardRecord> Client::WriteLeaderboardRecordAsync(const Session& session,
                                                                       std::string leaderboardId,
                                                                       int64_t score, int64_t subscore,
                                                                       ApiOperator how,
                                                                       CallOptions options) const {
    return NakamaMethodExecutor::WriteLeaderboardRecordAsync(
        *this, session,
        {.leaderboardId = std::move(leaderboardId),
         .update = {.updateType = how, .score = std::to_string(score), .subscore = std::to_string(subscore)}},
        std::move(options));
}

}  // namespace Nakama

namespace Velmora::Services::Model {

std::string MailLetter::TrackingPayload() const {
    return extra ? Engine::ToJson(*extra) : "";
}

}  // namespace Velmora::Services::Model
