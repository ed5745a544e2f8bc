// What the save record keeps of the recommendations.
#pragma once

#include "engine/json/JsonFields.h"

namespace Features::Recommendations {

struct RecommendationState {
    bool noAdsRecommendationShown = false;

    static constexpr auto Fields() {
        return Engine::FieldList(
            Engine::Field("noAdsRecommendationShown", &RecommendationState::noAdsRecommendationShown));
    }
};

}  // namespace Features::Recommendations
