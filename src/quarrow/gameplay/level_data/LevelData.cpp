/*
 * Reads and writes the stored form of levels and looks them up in the level table. The OrThrow
 * functions turn each kind of bad text into a LevelParseException with its own message, and the
 * Try functions wrap them for callers that want a bool. LevelConfig finds a row by id and leaves
 * the unpacking of its content to LevelUtil.
 */
#include "quarrow/gameplay/level_data/LevelData.h"

#include <fmt/format.h>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "quarrow/core/utilities/StringUtils.h"

namespace Features::LevelConfiguration {

using Infrastructure::StringUtils::CompressString;
using Infrastructure::StringUtils::DecompressString;

LevelParseException::LevelParseException(std::string_view requesterTag, std::string_view levelId,
                                         std::string_view errorMessage)
    : std::runtime_error(fmt::format("[{}] Msg: '{}'. LevelId: '{}'", requesterTag, errorMessage, levelId)),
      requesterTag_(requesterTag),
      levelId_(levelId),
      errorMessage_(errorMessage) {}

namespace LevelUtil {

Level GetLevelOrThrow(std::string_view requesterTag, std::string_view levelId, std::string_view levelJson) {
    if (levelJson.empty()) throw LevelParseException(requesterTag, levelId, "Level: Json is null or empty");
    // An optional lets the JSON text null parse without an error, so that it gets its own message
    // below.
    std::optional<Level> level;
    try {
        // Unpacking is inside the try as well, so text that can't be decompressed gives the same
        // error as bad JSON.
        level = Engine::FromJson<std::optional<Level>>(DecompressString(levelJson));
    } catch (const std::exception&) {
        throw LevelParseException(requesterTag, levelId, "Level: Error parse json");
    }
    if (!level) throw LevelParseException(requesterTag, levelId, "Level: Parsed level is null");
    return std::move(*level);
}

std::vector<CollectableType> GetTaskOrThrow(std::string_view requesterTag, std::string_view levelId,
                                            std::string_view taskJson) {
    if (taskJson.empty()) throw LevelParseException(requesterTag, levelId, "Task: Json is null or empty");
    std::vector<CollectableType> tasks;
    try {
        // The task text is plain JSON and is not decompressed, matching PackTasks.
        tasks = Engine::FromJson<std::vector<CollectableType>>(taskJson);
    } catch (const std::exception&) {
        throw LevelParseException(requesterTag, levelId, "Task: Error parse json");
    }
    if (tasks.empty()) throw LevelParseException(requesterTag, levelId, "Task: Parsed task is null or empty");
    return tasks;
}

bool TryGetLevel(std::string_view levelId, std::string_view levelJson, Level& level) {
    try {
        level = GetLevelOrThrow("LevelUtil", levelId, levelJson);
        return true;
    } catch (const LevelParseException&) {
        Engine::Log::Error("[LevelConfig] Level Id: \"{}\". Error parse LEVEL json", levelId);
        // The caller's old content is cleared, so a false answer never leaves a stale level
        // behind.
        level = {};
        return false;
    }
}

bool TryGetTasks(std::string_view levelId, std::string_view taskJson, std::vector<CollectableType>& tasks) {
    try {
        tasks = GetTaskOrThrow("LevelUtil", levelId, taskJson);
        return true;
    } catch (const LevelParseException&) {
        Engine::Log::Error("[LevelConfig] Level Id: \"{}\". Error parse TASK json", levelId);
        tasks.clear();
        return false;
    }
}

std::string PackLevel(const Level& level) {
    return CompressString(Engine::ToJson(level, Engine::JsonStyle::Shared));
}
std::string PackTasks(const std::vector<CollectableType>& tasks) {
    return Engine::ToJson(tasks, Engine::JsonStyle::Shared);
}

}  // namespace LevelUtil

// If two rows share an id, the first one wins. The pointer leads into configData_ and must not be
// used after ReplaceData.
const LevelData* LevelConfig::TryGetLevelById(std::string_view id) const {
    for (const LevelData& row : configData_.datas) {
        if (row.id == id) return &row;
    }
    return nullptr;
}

bool LevelConfig::HasLevel(std::string_view id) const {
    return TryGetLevelById(id) != nullptr;
}

std::pair<LevelData, Level> LevelConfig::GetLevelByIdOrThrow(std::string_view requesterTag,
                                                             std::string_view id) const {
    // Has to come first, since front() on an empty list is undefined.
    if (configData_.datas.empty()) throw LevelParseException(requesterTag, id, "Level config is empty");
    const LevelData* found = TryGetLevelById(id);
    // Only an unknown id falls back to the first row. A row that is found but has broken content
    // throws, and the error names the id of the row that was read.
    const LevelData& row = found ? *found : configData_.datas.front();
    return {row, LevelUtil::GetLevelOrThrow(requesterTag, row.id, row.levelJson)};
}

void LevelConfig::ReplaceData(std::string_view json) {
    // Parsing ends before the assignment, so JSON that throws leaves the former rows in place.
    configData_ = Engine::FromJson<LevelDataConfig>(json);
}

}  // namespace Features::LevelConfiguration
