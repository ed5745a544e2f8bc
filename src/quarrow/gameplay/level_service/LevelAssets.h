// The level files among the game's assets. Levels and their tables have keys of their own kind, so a published
// one may bear any name. A published level takes the place of the shipped one of its name only when it can be
// played, its table included.
#pragma once

#include <string>

namespace Engine {
class ContentFolder;
}
namespace Infrastructure {
class AssetCatalogue;
class RemoteContent;
}  // namespace Infrastructure

namespace Features::Level {

// What could not be downloaded at the start is fetched from `remote` when it is needed; null: never.
void AddLevelAssets(Infrastructure::AssetCatalogue& assets, const Engine::ContentFolder& content,
                    Infrastructure::RemoteContent* remote);

inline std::string LevelKey(const std::string& levelId) {
    return "levels/" + levelId;
}
inline std::string TableKey(const std::string& tableName) {
    return "levels/tables/" + tableName;
}

}  // namespace Features::Level
