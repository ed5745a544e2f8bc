#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace Nakama {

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

}  // namespace Nakama
