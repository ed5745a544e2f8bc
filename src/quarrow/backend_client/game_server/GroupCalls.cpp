/*
 * Adds two exclusive variants on top of the general group calls and compiles the Operation
 * template for the group requests. Both variants only prepare the arguments and leave the exchange
 * with the server to another call. The one that adds a single user also turns an error reported
 * for that user into an exception.
 */
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace GameServer {

Engine::Task<Model::Group> GameServerGroupsExtentions::CreateGroupExclusivelyAsync(const Client& client,
                                                                                   const Session& session,
                                                                                   CreateGroupRequest request,
                                                                                   CallOptions options) {
    // Set on the function's own copy, whatever the caller had put there, and before the request is
    // moved on.
    request.requestBody.exclusive = true;
    return CreateGroupExAsync(client, session, std::move(request), std::move(options));
}

Engine::Task<> GameServerGroupsExtentions::AddGroupUserExclusivelyAsync(const Client& client,
                                                                        const Session& session,
                                                                        std::string groupId,
                                                                        std::string userId,
                                                                        CallOptions options) {
    // A list of one user. The user's id is copied rather than moved, since the lookup after the
    // wait needs it again; the group's id is not needed any more.
    auto errors = co_await AddGroupUsersExclusivelyAsync(
        client, session, {.id = std::move(groupId), .requestBody = {{userId}}}, std::move(options));
    // The answer maps user ids to errors. With "u1" asked for, an entry under "u1" is thrown as a
    // VMRException, and an empty map means success.
    if (auto refused = errors.find(userId); refused != errors.end())
        throw Velmora::Services::Exceptions::VMRException(refused->second);
}

// Each line makes the compiler emit Operation's members for one request type in this source file.
// A type may be instantiated explicitly only once in the whole program, so it must not be listed
// in a second source file.
template struct Operation<GameServerCreateGroupRequest>;
template struct Operation<GameServerUpdateGroupRequest>;
template struct Operation<DeleteGroupRequest>;
template struct Operation<JoinGroupRequest>;
template struct Operation<LeaveGroupRequest>;
template struct Operation<AddGroupUsersRequest>;
template struct Operation<BanGroupUsersRequest>;
template struct Operation<GameServerKickGroupUsersRequest>;
template struct Operation<GameServerPromoteGroupUsersRequest>;
template struct Operation<GameServerDemoteGroupUsersRequest>;
template struct Operation<GameServerGetGroupsRequest>;
template struct Operation<GameServerGetGroupUsersRequest>;
template struct Operation<GameServerGetUserGroupsRequest>;
template struct Operation<GetGroupsRequest>;
template struct Operation<GetSuitableGroupsRequest>;
template struct Operation<CreateGroupRequest>;
template struct Operation<UpdateGroupExRequest>;
template struct Operation<WriteGroupMetadataRequest>;
template struct Operation<JoinGroupExclusiveRequest>;
template struct Operation<GetGroupUsersRequest>;
template struct Operation<AddGroupUsersExclusiveRequest>;
template struct Operation<PromoteGroupUsersRequest>;
template struct Operation<DemoteGroupUsersRequest>;
template struct Operation<GetUserGroupsRequest>;
template struct Operation<TransferSuperadminRightsRequest>;
template struct Operation<KickGroupUsersRequest>;
template struct Operation<ChangeUserGroupRequest>;
template struct Operation<LeaveGroupExclusiveRequest>;
template struct Operation<UpdateGroupExperienceRequest>;

}  // namespace GameServer
