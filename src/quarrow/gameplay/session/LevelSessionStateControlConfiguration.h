// Whether an unfinished level is gone on with. Switched off, a new try begins.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Level {

class LevelSessionStateControlConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    struct FeatureData {
        bool isUnlocked = false;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("isUnlocked", &FeatureData::isUnlocked));
        }
    };
    struct FeatureDataList {
        std::vector<FeatureData> data;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("data", &FeatureDataList::data));
        }
    };

    bool IsFeatureUnlocked() const { return !configData_.data.empty() && configData_.data[0].isUnlocked; }
    void ReplaceData(std::string_view json) override;

private:
    FeatureDataList configData_;
};

}  // namespace Features::Level
