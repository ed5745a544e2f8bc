/*
 * Compiles Operation for the storage requests and adds no calls of its own. Sources that include
 * only Operation.h link against these, so a new storage request needs a line here.
 */
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/backend_client/game_server/RunOperation.h"

namespace GameServer {

template struct Operation<GetStorageObjectsRequest>;
template struct Operation<WriteStorageObjectsRequest>;
template struct Operation<DeleteStorageObjectsRequest>;
template struct Operation<GetStorageCollectionRequest>;
template struct Operation<GetUsersStorageCollectionRequest>;
template struct Operation<DeleteAllStorageExceptRequest>;
template struct Operation<GetUserStorageDeclarationsRequest>;
template struct Operation<GetStorageKeysAmountRequest>;

}  // namespace GameServer
