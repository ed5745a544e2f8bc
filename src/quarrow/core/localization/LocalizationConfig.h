// The English texts of the game by their keys. "{1}" to "{5}" stand for values that the caller fills in.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

struct LocalizationData {
    std::string key;
    std::string en;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("key", &LocalizationData::key),
                                 Engine::Field("en", &LocalizationData::en));
    }
};

struct LocalizationDataConfig {
    std::vector<LocalizationData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &LocalizationDataConfig::datas));
    }
};

class LocalizationConfig final : public JsonConvertableConfig {
public:
    // Null when there is no such row. Rows of a table that came after the start are found after the next one.
    const LocalizationData* TryGet(std::string_view key) const;

    // A text that a new table lacks stays: it may be older than the build.
    void ReplaceData(std::string_view json) override;
    void Initialize() override;

private:
    LocalizationDataConfig configData_;
    std::unordered_map<std::string, LocalizationData> cached_;
};

}  // namespace Infrastructure
