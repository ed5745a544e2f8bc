#include "quarrow/gameplay/level_service/LevelAssets.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_data/TableData.h"
#include "quarrow/toolkit/assets/AssetCatalogue.h"
#include "quarrow/toolkit/assets/RemoteContent.h"

namespace Features::Level {
namespace {

template <class T>
std::shared_ptr<const T> ReadFile(const Engine::ContentFolder& content, const std::string& path) {
    try {
        return std::make_shared<const T>(Engine::FromJson<T>(content.ReadText(path)));
    } catch (const std::exception&) {
        if (!content.Updates().Has(path) || !content.Shipped().Has(path)) throw;
        Engine::Log::Exception(
            fmt::format("The published '{}' can't be read, so the shipped one is played; publish it anew",
                        path),
            std::current_exception());
        return std::make_shared<const T>(Engine::FromJson<T>(content.Shipped().ReadText(path)));
    }
}

template <class T>
void AddFolder(Infrastructure::AssetCatalogue& assets, const Engine::ContentFolder& content,
               Infrastructure::RemoteContent* remote, const std::string& folder) {
    assets.AddFolder<T>(
        folder,
        [&content, folder](const std::string& name) { return content.Has(folder + "/" + name + ".json"); },
        [&content, remote, folder](std::string name) -> Engine::Task<std::shared_ptr<const T>> {
            std::string path = folder + "/" + name + ".json";
            if (remote && !content.Has(path)) co_await remote->FetchMissingAsync(path);
            co_return ReadFile<T>(content, path);
        });
}

}  // namespace

void AddLevelAssets(Infrastructure::AssetCatalogue& assets, const Engine::ContentFolder& content,
                    Infrastructure::RemoteContent* remote) {
    AddFolder<LevelConfiguration::LevelDataAsset>(assets, content, remote, "levels");
    AddFolder<LevelConfiguration::TableDataAsset>(assets, content, remote, "levels/tables");
}

}  // namespace Features::Level
