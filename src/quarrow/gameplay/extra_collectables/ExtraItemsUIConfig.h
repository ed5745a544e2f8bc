// Which extra things have a counter in the level's HUD, and how it reads.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/CollectableType.h"

namespace Features::Level {

ENGINE_ENUM(TextFormatType, uint8_t,
            Current = 0,        // "3"
            CurrentToMax = 1);  // "3/5"

struct ExtraItemsUIData {
    CollectableType collectableType{};
    bool isEnabled = false;
    int32_t slotIdx = 0;          // its place among the counters
    bool isActiveOnZero = false;  // shown before the first one is eaten
    TextFormatType textFormatType{};

    static constexpr auto Fields() {
        using Engine::Field;
        using D = ExtraItemsUIData;
        return Engine::FieldList(Field("collectableType", &D::collectableType, Engine::AsName),
                                 Field("isEnabled", &D::isEnabled), Field("slotIdx", &D::slotIdx),
                                 Field("isActiveOnZero", &D::isActiveOnZero),
                                 Field("textFormatType", &D::textFormatType, Engine::AsName));
    }
};

struct ExtraCollectableUIDataConfig {
    std::vector<ExtraItemsUIData> datas;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &ExtraCollectableUIDataConfig::datas));
    }
};

class ExtraItemsUIConfig final : public Infrastructure::JsonConvertableConfig {
public:
    // Null for a kind without a row.
    const ExtraItemsUIData* TryGetData(CollectableType collectableType) const;
    void ReplaceData(std::string_view json) override;

private:
    ExtraCollectableUIDataConfig configData_;
};

}  // namespace Features::Level
