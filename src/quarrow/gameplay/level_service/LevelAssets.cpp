#include "quarrow/gameplay/level_service/LevelAssets.h"

#include "engine/assets/ContentFolder.h"
#include "engine/json/Json.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_data/TableData.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"

namespace Features::Level {
namespace {

template <class T>
void AddFolder(Infrastructure::AssetCatalogue& assets, const Engine::ContentFolder& content,
               const std::string& folder) {
    constexpr std::string_view Ending = ".json";
    for (const std::string& file : content.List(folder)) {
        if (!file.ends_with(Ending)) continue;
        std::string path = folder + "/" + file;
        assets.Add<T>(file.substr(0, file.size() - Ending.size()),
                      [&content, path]() -> Engine::Task<std::shared_ptr<const T>> {
                          co_return std::make_shared<const T>(Engine::FromJson<T>(content.ReadText(path)));
                      });
    }
}

}  // namespace

void AddLevelAssets(Infrastructure::AssetCatalogue& assets, const Engine::ContentFolder& content) {
    AddFolder<LevelConfiguration::LevelDataAsset>(assets, content, "levels");
    AddFolder<LevelConfiguration::TableDataAsset>(assets, content, "levels/tables");
}

}  // namespace Features::Level
