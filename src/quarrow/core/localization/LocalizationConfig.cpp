/*
 * Keeps the rows of the table and, apart from them, an index by key that lookups use. Rows that
 * ReplaceData() brings are found only after Initialize() has built the index anew.
 */
#include "quarrow/core/localization/LocalizationConfig.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/TableRules.h"

namespace Infrastructure {

void LocalizationConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<LocalizationDataConfig>(json);
    KeepRows(data.datas, configData_.datas, &LocalizationData::key);
    configData_ = std::move(data);
}

void LocalizationConfig::Initialize() {
    cached_.clear();
    for (const LocalizationData& row : configData_.datas) {
        // emplace() leaves the row that came first in place, so a later duplicate is logged and
        // otherwise ignored.
        if (!cached_.emplace(row.key, row).second) Engine::Log::Error("Duplicate key {}!", row.key);
    }
}

const LocalizationData* LocalizationConfig::TryGet(std::string_view key) const {
    // The answer points into the index and is valid until the next Initialize() clears it.
    auto found = cached_.find(std::string(key));
    return found == cached_.end() ? nullptr : &found->second;
}

}  // namespace Infrastructure
