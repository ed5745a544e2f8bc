#include "quarrow/live_events/scoring/ScoringVisualizeConfig.h"

#include "engine/json/Json.h"

namespace Features::Scoring {

const ScoringConfigData* ScoringVisualizeConfig::Find(ScoringFeature feature) const {
    auto row = std::ranges::find(data_.scoringData, feature, &ScoringConfigData::feature);
    return row == data_.scoringData.end() ? nullptr : &*row;
}

void ScoringVisualizeConfig::ReplaceData(std::string_view json) {
    data_ = Engine::FromJson<ScoringVisualizeData>(json);
}

}  // namespace Features::Scoring
