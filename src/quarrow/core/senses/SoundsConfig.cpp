#include "quarrow/core/senses/SoundsConfig.h"

#include "engine/json/Json.h"

namespace Infrastructure {

void SoundsConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<Data>(json);
}

const AudioSound* SoundsConfig::TryGet(SfxType type) const {
    auto found = data_.sounds.find(type);
    return found == data_.sounds.end() || found->second.clip.empty() ? nullptr : &found->second;
}

}  // namespace Infrastructure
