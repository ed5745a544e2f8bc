// The level files among the game's assets: each level by its id, each table by its name.
#pragma once

namespace Engine {
class ContentFolder;
}
namespace Infrastructure {
class AssetCatalogue;
}

namespace Features::Level {

void AddLevelAssets(Infrastructure::AssetCatalogue& assets, const Engine::ContentFolder& content);

}  // namespace Features::Level
