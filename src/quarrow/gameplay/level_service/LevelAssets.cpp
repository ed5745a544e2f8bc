/*
 * Puts the level and table files into the asset catalogue and decides at each read which copy
 * counts. ReadAsync first fetches a file that is missing. If a file is both published and shipped,
 * the published one is parsed and checked, and a failure is logged and answered with the shipped
 * one. Checking a level reads its table through ReadAsync as well, so the table goes through its
 * own check and fallback.
 */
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

using Engine::Task;
using LevelConfiguration::LevelDataAsset;
using LevelConfiguration::TableDataAsset;
namespace LevelUtil = LevelConfiguration::LevelUtil;

std::string FileOf(const std::string& key) {
    return key + ".json";
}

// Reads the files of one game: what was published in front, what was shipped behind.
class LevelFiles {
public:
    LevelFiles(const Engine::ContentFolder& content, Infrastructure::RemoteContent* remote)
        : content_(content), remote_(remote) {}

    bool Has(const std::string& key) const { return content_.Has(FileOf(key)); }

    // `key` is taken by value because the coroutine may still need it when the caller's temporary
    // string is gone.
    template <class T>
    Task<std::shared_ptr<const T>> ReadAsync(std::string key) const {
        const std::string path = FileOf(key);
        if (remote_ && !content_.Has(path)) co_await remote_->FetchMissingAsync(path);
        // With fewer than two copies there is nothing to choose between, so CheckAsync is skipped
        // and a parse error goes straight to the caller.
        if (!content_.Updates().Has(path) || !content_.Shipped().Has(path)) co_return Read<T>(content_, path);
        try {
            std::shared_ptr<const T> published = Read<T>(content_.Updates(), path);
            // The type T picks the overload. It stands inside the try, so a failed check ends like
            // a failed parse.
            co_await CheckAsync(*published);
            co_return published;
        } catch (const std::exception&) {
            Engine::Log::Exception(
                fmt::format("The published '{}' can't be played, so the shipped one is; publish it anew",
                            path),
                std::current_exception());
        }
        co_return Read<T>(content_.Shipped(), path);
    }

private:
    template <class T>
    static std::shared_ptr<const T> Read(const Engine::ContentFolder& folder, const std::string& path) {
        return std::make_shared<const T>(Engine::FromJson<T>(folder.ReadText(path)));
    }

    // Throw when it is valid JSON, and still nobody can play it.
    Task<> CheckAsync(const LevelDataAsset& data) const {
        const LevelConfiguration::Level level =
            LevelUtil::GetLevelOrThrow("LevelAssets", data.id, data.levelJson);
        // Called only for its throw; the tasks themselves are not needed.
        LevelUtil::GetTaskOrThrow("LevelAssets", data.id, data.taskJson);
        // A bad published table with a shipped twin doesn't fail the level, as this read then
        // returns the twin.
        co_await ReadAsync<TableDataAsset>(TableKey(level.table.tableName));
    }
    Task<> CheckAsync(const TableDataAsset& table) const {
        // GetData throws on text that can't be unpacked, which rejects the table too. A table
        // without any colliders also fails, since none_of is true for an empty list.
        const auto data = table.GetData();
        if (std::ranges::none_of(data.jsonObject.colliderData,
                                 &LevelConfiguration::TableColliderData::isTablePlane))
            throw std::runtime_error("nothing could lie on this table");
        co_return;
    }

    const Engine::ContentFolder& content_;
    Infrastructure::RemoteContent* remote_;
};

template <class T>
void AddFolder(Infrastructure::AssetCatalogue& assets, const LevelFiles& files, const std::string& folder) {
    assets.AddFolder<T>(
        folder, [files, folder](const std::string& name) { return files.Has(folder + "/" + name); },
        [files, folder](std::string name) { return files.ReadAsync<T>(folder + "/" + name); });
}

}  // namespace

void AddLevelAssets(Infrastructure::AssetCatalogue& assets, const Engine::ContentFolder& content,
                    Infrastructure::RemoteContent* remote) {
    const LevelFiles files(content, remote);
    AddFolder<LevelDataAsset>(assets, files, "levels");
    AddFolder<TableDataAsset>(assets, files, "levels/tables");
}

}  // namespace Features::Level
