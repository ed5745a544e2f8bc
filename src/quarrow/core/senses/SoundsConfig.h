// Which clips a sound may play, how loud, and how far its pitch strays each time.
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/SfxType.h"

namespace Infrastructure {

struct AudioSound {
    std::vector<std::string> clip;
    float pinchModifier = 0.1f;
    float volume = 1;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("clip", &AudioSound::clip),
                                 Engine::Field("pinchModifier", &AudioSound::pinchModifier),
                                 Engine::Field("volume", &AudioSound::volume));
    }
};

class SoundsConfig final : public JsonConvertableConfig {
public:
    // Null when there is none.
    const AudioSound* TryGet(SfxType type) const;
    const std::map<SfxType, AudioSound>& Sounds() const { return data_.sounds; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

    struct Data {
        std::map<SfxType, AudioSound> sounds;
        static constexpr auto Fields() { return Engine::FieldList(Engine::Field("sounds", &Data::sounds)); }
    };

private:
    Data data_;
};

}  // namespace Infrastructure
