#include "quarrow/gameplay/flying_texts/FlyingTextConfig.h"

#include <stdexcept>

#include "engine/json/Json.h"

namespace Features::Level {

float FlyingTextConfig::TextScale(int points) const {
    auto row = std::ranges::find(configData_.textConfig, points, &CounterTextData::points);
    return row == configData_.textConfig.end() ? configData_.textConfig.front().textScale : row->textScale;
}

void FlyingTextConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<FlyingTextDataConfig>(json);
    if (data.textConfig.empty() || data.textTargetConfig.empty())
        throw std::invalid_argument("texts need a row for their size and one for their place");
    configData_ = std::move(data);
}

}  // namespace Features::Level
