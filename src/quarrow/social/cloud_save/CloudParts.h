// The saved progress as the cloud keeps it: one stored object for each part, a JSON text as in the save file.
#pragma once

#include <optional>
#include <vector>

#include "quarrow/backend_client/game_server/Client.h"
#include "quarrow/core/save/Progress.h"

namespace Features::Social {

// What to ask the server for.
std::vector<GameServer::StorageObjectId> CloudPartIds(const std::string& playerId);
std::vector<GameServer::WriteStorageObject> CloudPartsOf(const Infrastructure::Progress& progress);
// What the server itself reads of a player.
GameServer::WriteStorageObject ServerObject(int levelNumber);

struct CloudGame {
    Infrastructure::Progress progress;  // what is missing or unreadable is new
    bool hasGameState = false;

    bool HasWonLevels() const {
        return progress.gameState.levelIdx + progress.gameState.scheduledLevelAdd > 0;
    }
};
// Nothing when no part can be read.
std::optional<CloudGame> GameFromCloud(const std::vector<GameServer::ApiStorageObject>& objects);

}  // namespace Features::Social
