// The game-server client that the game holds: where the server is, and its calls. Every call takes the
// client, the player's session and, by name, what the call is about; it comes back with the record that the
// server sent.
//
//     GameServer::Client client{"https", host, 443, serverKey};
//     GameServer::Session session = co_await client.AuthenticateDeviceAsync(deviceId);
//     auto stored = co_await client.ReadStorageObjectsAsync(session, {{.collection = "game", .key = "all"}});
//
// The calls that the game makes most are members of the client; all others are listed in Calls.h. They fail
// with ApiResponseException for an error status, Engine::NetworkError without a connection,
// Engine::OperationCancelled when time runs out or the token is cancelled. VelmoraServices has to be
// initialized before.
#pragma once

#include <map>
#include <string>

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/backend_client/base/ApiResponseException.h"
#include "quarrow/backend_client/base/Session.h"
#include "quarrow/backend_client/game_server/Retry.h"
#include "quarrow/backend_client/model/Account.h"
#include "quarrow/backend_client/model/Group.h"
#include "quarrow/backend_client/model/Leaderboard.h"

namespace GameServer {

// The game sees the server's records as they are.
namespace Model = Velmora::Services::Model;
using Model::Text;
using Velmora::Services::Session;
using ApiUser = Model::User;
using ApiUsers = Model::UserCollection;
using ApiStorageObject = Model::StorageObject;
using ApiStorageObjects = Model::StorageObjectCollection;
using ApiStorageObjectAcks = Model::StorageObjectUpdateAcknowledgements;
using ApiLeaderboardRecord = Model::LeaderboardRecord;
using ApiLeaderboardRecordList = Model::GetLeaderboardRecordsResult;
using ApiOperator = Model::LeaderboardRecordUpdateType;
using ApiChannelMessage = Model::ChannelMessage;
using StorageObjectId = Model::StorageObjectIdentifier;
using WriteStorageObject = Model::StorageObjectUpdate;

// How a call is made, beside what it says.
struct CallOptions {
    CallOptions(Engine::CancellationToken canceller = {},
                const RetryConfiguration* retryConfiguration = nullptr)
        : canceller(std::move(canceller)), retryConfiguration(retryConfiguration) {}
    Engine::CancellationToken canceller;
    const RetryConfiguration* retryConfiguration;
};

struct Client {
    std::string scheme;
    std::string host;
    int port = 443;
    std::string serverKey;
    float timeoutSeconds = 15;

    // Logs the device in and, unless told otherwise, makes its account the first time. The id alone opens the
    // account.
    Engine::Task<Session> AuthenticateDeviceAsync(std::string id, Text username = {}, bool create = true,
                                                  std::map<std::string, std::string> vars = {},
                                                  CallOptions options = {}) const;
    // The session with new tokens. Warns when the server lets sessions end too soon to be of use.
    Engine::Task<Session> SessionRefreshAsync(Session session, std::map<std::string, std::string> vars = {},
                                              CallOptions options = {}) const;

    // Those of them that exist.
    Engine::Task<ApiUsers> GetUsersAsync(const Session& session, std::vector<std::string> ids,
                                         std::vector<std::string> usernames = {},
                                         std::vector<std::string> facebookIds = {},
                                         CallOptions options = {}) const;

    Engine::Task<ApiStorageObjects> ReadStorageObjectsAsync(const Session& session,
                                                            std::vector<StorageObjectId> ids,
                                                            CallOptions options = {}) const;
    Engine::Task<ApiStorageObjectAcks> WriteStorageObjectsAsync(const Session& session,
                                                                std::vector<WriteStorageObject> objects,
                                                                CallOptions options = {}) const;
    // The scores next to the owner's, best first. An earlier generation is named by when it ended, in Unix
    // seconds.
    Engine::Task<ApiLeaderboardRecordList> ListLeaderboardRecordsAroundOwnerAsync(
        const Session& session, std::string leaderboardId, std::string ownerId, int limit,
        std::optional<int64_t> expiry = {}, std::string cursor = {}, CallOptions options = {}) const;
    // The metadata is a JSON text.
    Engine::Task<ApiLeaderboardRecord> WriteLeaderboardRecordAsync(
        const Session& session, std::string leaderboardId, int64_t score, int64_t subscore = 0,
        ApiOperator how = ApiOperator::NO_OVERRIDE, Text metadata = {}, CallOptions options = {}) const;
};

}  // namespace GameServer
