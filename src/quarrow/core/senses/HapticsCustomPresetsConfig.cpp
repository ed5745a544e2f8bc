#include "quarrow/core/senses/HapticsCustomPresetsConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void HapticsCustomPresetsConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<Data>(json);
}

const CustomPresetData* HapticsCustomPresetsConfig::TryGet(HapticType type) const {
    for (const CustomPresetData& preset : data_.customPresets) {
        if (preset.hapticType == type) return &preset;
    }
    return nullptr;
}

}  // namespace Infrastructure
