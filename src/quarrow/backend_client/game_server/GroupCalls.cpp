#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace Nakama {

Engine::Task<Model::Group> NakamaGroupsExtentions::CreateGroupExclusivelyAsync(const Client& client,
                                                                               const Session& session,
                                                                               CreateGroupRequest request,
                                                                               CallOptions options) {
    request.requestBody.exclusive = true;
    return CreateGroupExAsync(client, session, std::move(request), std::move(options));
}

Engine::Task<> NakamaGroupsExtentions::AddGroupUserExclusivelyAsync(const Client& client,
                                                                    const Session& session,
                                                                    std::string groupId, std::string userId,
                                                                    CallOptions options) {
    auto errors = co_await AddGroupUsersExclusivelyAsync(
        client, session, {.id = std::move(groupId), .requestBody = {{userId}}}, std::move(options));
    if (auto refused = errors.find(userId); refused != errors.end())
        throw Velmora::Services::Exceptions::VMRException(refused->second);
}

template struct Operation<NakamaCreateGroupRequest>;
template struct Operation<NakamaUpdateGroupRequest>;
template struct Operation<DeleteGroupRequest>;
template struct Operation<JoinGroupRequest>;
template struct Operation<LeaveGroupRequest>;
template struct Operation<AddGroupUsersRequest>;
template struct Operation<BanGroupUsersRequest>;
template struct Operation<NakamaKickGroupUsersRequest>;
template struct Operation<NakamaPromoteGroupUsersRequest>;
template struct Operation<NakamaDemoteGroupUsersRequest>;
template struct Operation<NakamaGetGroupsRequest>;
template struct Operation<NakamaGetGroupUsersRequest>;
template struct Operation<NakamaGetUserGroupsRequest>;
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

}  // namespace Nakama
