/*
 * Decides whether a level's difficulty shows in its look, by a switch that ReplaceData reads from
 * JSON and that starts off.
 */
#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"

#include "engine/json/Json.h"
#include "quarrow/gameplay/hud/DifficultyLook.h"

namespace Features::Level {
namespace {

struct FeatureData {
    bool enabled = false;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("enabled", &FeatureData::enabled));
    }
};
struct FeatureDataConfig {
    std::vector<FeatureData> data;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("data", &FeatureDataConfig::data));
    }
};

}  // namespace

DifficultySkinData DifficultySkinConfiguration::GetDifficultySkin(LevelDifficulty difficulty) const {
    // Either case gives the struct's defaults: a blue button, no frame tone and no icon.
    if (!isEnabled_ || difficulty == LevelDifficulty::Default) return {};
    DifficultyLook look = DifficultyLook::Of(difficulty);
    return {look.tone, look.tone, look.picture};
}

void DifficultySkinConfiguration::ReplaceData(std::string_view json) {
    auto config = Engine::FromJson<FeatureDataConfig>(json);
    // Only the first row counts, and an empty list switches the feature off. JSON that throws
    // above leaves the old setting.
    isEnabled_ = !config.data.empty() && config.data.front().enabled;
}

}  // namespace Features::Level
