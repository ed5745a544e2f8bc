// The game's own vibrations, beside the common ones: either one even pulse or a pattern.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/HapticType.h"

namespace Infrastructure {

struct HapticPulse {
    float strength = 0;  // 0 to 1; 0 is a pause
    float seconds = 0;
    float frequency = 1;  // 0 is dull, 1 sharp

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("strength", &HapticPulse::strength),
                                 Field("seconds", &HapticPulse::seconds),
                                 Field("frequency", &HapticPulse::frequency));
    }
};

struct CustomPresetData {
    HapticType hapticType = HapticType::None;
    float amplitude = 0;
    float frequency = 1;
    float duration = 0;
    std::vector<HapticPulse> clip;  // in place of the one even pulse

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("hapticType", &CustomPresetData::hapticType, Engine::AsName),
                                 Field("amplitude", &CustomPresetData::amplitude),
                                 Field("frequency", &CustomPresetData::frequency),
                                 Field("duration", &CustomPresetData::duration),
                                 Field("clip", &CustomPresetData::clip));
    }
};

class HapticsCustomPresetsConfig final : public JsonConvertableConfig {
public:
    // Null when there is none of that type.
    const CustomPresetData* TryGet(HapticType type) const;
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

    struct Data {
        std::vector<CustomPresetData> customPresets;
        static constexpr auto Fields() {
            return Engine::FieldList(Engine::Field("customPresets", &Data::customPresets));
        }
    };

private:
    Data data_;
};

}  // namespace Infrastructure
