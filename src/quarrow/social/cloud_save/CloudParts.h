// The saved progress as the cloud keeps it: one stored object for each part, a JSON text as in the save file.
#pragma once

#include <optional>
#include <vector>

#include "quarrow/backend_client/game_server/Client.h"

namespace Infrastructure {
struct Progress;
}

namespace Features::Social {

// What to ask the server for.
std::vector<GameServer::StorageObjectId> CloudPartIds(const std::string& playerId);
std::vector<GameServer::WriteStorageObject> CloudPartsOf(const Infrastructure::Progress& progress);
// What the server itself reads of a player.
GameServer::WriteStorageObject ServerObject(int levelNumber);

// The game that these objects hold. Nothing when its levels are missing or unreadable: the rest alone is no
// game. Any other part that is, is a new one.
std::optional<Infrastructure::Progress> ProgressFromCloud(
    const std::vector<GameServer::ApiStorageObject>& objects);

}  // namespace Features::Social
