// How high above the table, and how far before the hole, the camera stands at each size level.
#pragma once

#include <optional>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Features::Level {

struct CameraData {
    int32_t level = 1;
    float posY = 0;
    float posZ = 0;
    float smoothTimeSec = 0;  // to get there when the size changes

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("level", &CameraData::level), Field("posY", &CameraData::posY),
                                 Field("posZ", &CameraData::posZ),
                                 Field("smoothTimeSec", &CameraData::smoothTimeSec));
    }
};

// Before the first touch.
struct PrewiewData {
    float posY = 0;
    float posZ = 0;
    float smoothTimeSec = 0;  // to get from there to the level

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("posY", &PrewiewData::posY), Field("posZ", &PrewiewData::posZ),
                                 Field("smoothTimeSec", &PrewiewData::smoothTimeSec));
    }
};

struct CameraDataConfig {
    std::vector<PrewiewData> preview;
    std::vector<CameraData> datas;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("preview", &CameraDataConfig::preview),
                                 Engine::Field("datas", &CameraDataConfig::datas));
    }
};

class CameraConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // None when the camera starts where it plays.
    std::optional<PrewiewData> PreviewData() const {
        return configData_.preview.empty() ? std::nullopt : std::optional(configData_.preview[0]);
    }
    const CameraData& GetDataByLevel(int level) const;

    void ReplaceData(std::string_view json) override;

private:
    CameraDataConfig configData_;
};

}  // namespace Features::Level
