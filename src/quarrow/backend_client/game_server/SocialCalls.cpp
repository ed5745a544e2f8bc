/*
 * Offers mail calls for a single letter on top of those for many, and compiles Operation for the
 * notification, friend, channel and mail requests. Each single-letter call wraps its id in a
 * request and returns the task of the call for many, so results and errors are the same for both.
 * A request that is missing from the list at the end fails to link where only Operation.h is
 * included.
 */
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace GameServer {

Engine::Task<> GameServerMailExtensions::ClaimLetterAsync(const Client& client, const Session& session,
                                                          std::string id, CallOptions options) {
    // The id is moved into a body that holds just this one letter; the session is passed beside
    // the request, not set in it.
    return ClaimLettersAsync(client, session, {.requestBody = {{std::move(id)}}}, std::move(options));
}
Engine::Task<> GameServerMailExtensions::DeleteLetterAsync(const Client& client, const Session& session,
                                                           std::string id, CallOptions options) {
    return DeleteLettersAsync(client, session, {.requestBody = {{std::move(id)}}}, std::move(options));
}
Engine::Task<> GameServerMailExtensions::ReadLetterAsync(const Client& client, const Session& session,
                                                         std::string id, CallOptions options) {
    return ReadLettersAsync(client, session, {.requestBody = {{std::move(id)}}}, std::move(options));
}

template struct Operation<GetNotificationsRequest>;
template struct Operation<DeleteNotificationsRequest>;
template struct Operation<AddFriendsRequest>;
template struct Operation<BlockFriendsRequest>;
template struct Operation<DeleteFriendsRequest>;
template struct Operation<GetFriendsRequest>;
template struct Operation<GetChannelMessagesRequest>;
template struct Operation<GetMailRequest>;
template struct Operation<ClaimLettersRequest>;
template struct Operation<DeleteLettersRequest>;
template struct Operation<ReadLettersRequest>;
template struct Operation<DevResetLettersRequest>;
template struct Operation<DeleteChannelMessageRequest>;
template struct Operation<BuildChannelRequest>;

}  // namespace GameServer
