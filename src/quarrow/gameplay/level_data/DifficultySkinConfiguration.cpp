#include "quarrow/gameplay/level_data/DifficultySkinConfiguration.h"

#include "engine/json/Json.h"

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

const DifficultySkinData& DifficultySkinConfiguration::GetDifficultySkin(LevelDifficulty difficulty) const {
    using Style::Tone;
    static const DifficultySkinData Default, Hard{Tone::Orange, "hard"}, VeryHard{Tone::Red, "very-hard"},
        Insane{Tone::Purple, "insane"};
    if (!isEnabled_) return Default;
    switch (difficulty) {
        case LevelDifficulty::Hard:
            return Hard;
        case LevelDifficulty::VeryHard:
            return VeryHard;
        case LevelDifficulty::Insane:
            return Insane;
        default:
            return Default;
    }
}

void DifficultySkinConfiguration::ReplaceData(std::string_view json) {
    auto config = Engine::FromJson<FeatureDataConfig>(json);
    isEnabled_ = !config.data.empty() && config.data.front().enabled;
}

}  // namespace Features::Level
