// A playable level as it is stored: in the rows of LevelConfig, which the remote configuration may replace,
// and in one asset a level. Its content is JSON in the compressed-text form; its table is an asset of its
// own, found by name.
#pragma once

#include <exception>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/core/utilities/JsonUtils.h"
#include "quarrow/words/CollectableType.h"
#include "quarrow/words/LevelWords.h"

namespace Features::LevelConfiguration {

using Features::Level::CollectableType;
using Features::Level::LevelDifficulty;
using Features::Level::LevelTableSkin;
using Infrastructure::SerializableVector3;
using Infrastructure::SerializableVector3F4;

struct LevelData {
    std::string id;
    std::string levelJson;  // compressed: a Level
    std::string taskJson;   // "[12,40]": the kinds to eat
    float time = 0;         // seconds
    LevelDifficulty difficulty{};
    LevelTableSkin defaultSkin{};

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("i", &LevelData::id), Field("l", &LevelData::levelJson),
                                 Field("t", &LevelData::taskJson), Field("s", &LevelData::time),
                                 Field("d", &LevelData::difficulty), Field("ts", &LevelData::defaultSkin));
    }
};

// A level's own file holds the same record as a row of the table; it is found by the id.
using LevelDataAsset = LevelData;

// One thing on the table, in a level's content and in the snapshot of a level in play.
struct CollectableData {
    CollectableType collectableType{};
    SerializableVector3 position;
    SerializableVector3 rotation;  // degrees
    SerializableVector3 scale;     // as designed; creation takes the kind's own scale instead

    static constexpr auto Fields() {
        using Engine::Field;
        using Engine::LeaveOutEmpty;
        return Engine::FieldList(Field("t", &CollectableData::collectableType),
                                 Field("p", &CollectableData::position, LeaveOutEmpty),
                                 Field("r", &CollectableData::rotation, LeaveOutEmpty),
                                 Field("s", &CollectableData::scale, LeaveOutEmpty));
    }
};

struct LevelTableData {
    std::string tableName;
    SerializableVector3 position;
    SerializableVector3 rotation;
    SerializableVector3 scale;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("a", &LevelTableData::tableName),
                                 Field("p", &LevelTableData::position), Field("r", &LevelTableData::rotation),
                                 Field("s", &LevelTableData::scale));
    }
};

struct Level {
    std::vector<CollectableData> collectables;  // in the order of placing
    LevelTableData table;
    SerializableVector3 spawnPointPosition;  // of the hole

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("c", &Level::collectables), Field("t", &Level::table),
                                 Field("s", &Level::spawnPointPosition));
    }
};

// Level data that can't be read: who asked, for which level, and what is wrong. Thrown from a catch block it
// keeps the error that it stands for, which the log then names too.
class LevelParseException : public std::runtime_error, public std::nested_exception {
public:
    LevelParseException(std::string_view requesterTag, std::string_view levelId,
                        std::string_view errorMessage);
    const std::string& RequesterTag() const { return requesterTag_; }
    const std::string& LevelId() const { return levelId_; }
    const std::string& ErrorMessage() const { return errorMessage_; }

private:
    std::string requesterTag_, levelId_, errorMessage_;
};

namespace LevelUtil {

// Throw LevelParseException. An empty task list is an error, not a level without tasks.
Level GetLevelOrThrow(std::string_view requesterTag, std::string_view levelId, std::string_view levelJson);
std::vector<CollectableType> GetTaskOrThrow(std::string_view requesterTag, std::string_view levelId,
                                            std::string_view taskJson);
// Log an error, empty the result and answer false instead.
bool TryGetLevel(std::string_view levelId, std::string_view levelJson, Level& level);
bool TryGetTasks(std::string_view levelId, std::string_view taskJson, std::vector<CollectableType>& tasks);

// The way back, for snapshots and the level tool.
std::string PackLevel(const Level& level);
std::string PackTasks(const std::vector<CollectableType>& tasks);

}  // namespace LevelUtil

struct LevelDataConfig {
    std::vector<LevelData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &LevelDataConfig::datas));
    }
};

class LevelConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<LevelData>& Items() const { return configData_.datas; }
    bool HasLevel(std::string_view id) const;
    // Null when no row has the id.
    const LevelData* TryGetLevelById(std::string_view id) const;
    // An id that no row has gives the first level of the table.
    std::pair<LevelData, Level> GetLevelByIdOrThrow(std::string_view requesterTag, std::string_view id) const;

    void ReplaceData(std::string_view json) override;

private:
    LevelDataConfig configData_;
};

}  // namespace Features::LevelConfiguration
