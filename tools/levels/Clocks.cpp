#include "levels/Clocks.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/level_data/LevelData.h"
#include "quarrow/gameplay/level_service/LevelOrder.h"

namespace Levels {

using Features::Level::LevelDifficulty;
using Features::LevelConfiguration::LevelData;
using Features::LevelSequence::LevelOrder;
using Features::LevelSequence::SemiUniqueLevelSequenceConfig;

float Aims::Of(LevelDifficulty sign) const {
    switch (sign) {
        case LevelDifficulty::Hard:
            return hard;
        case LevelDifficulty::VeryHard:
            return veryHard;
        case LevelDifficulty::Insane:
            return insane;
        default:
            return plain;
    }
}

float ClockFor(const PlayedLevel& played, const Aims& aims, int position, LevelDifficulty difficulty) {
    constexpr float FirstLevel = 300, Unplayed = 900;
    if (position == 1) return FirstLevel;  // it teaches how to steer
    if (played.seconds.empty()) return Unplayed;
    const bool isEarly = position > 0 && position <= 10;
    auto last = static_cast<float>(played.seconds.size() - 1);
    auto slowest = static_cast<size_t>(std::lround(last * (1 - aims.Of(difficulty))));
    // To the second: in steps of five, half of those who should run out of time would not.
    return std::max(static_cast<float>(played.seconds[slowest]), isEarly ? 90.0f : 45.0f);
}

bool JudgedLevel::IsOff() const {
    constexpr float Tolerance = 0.12f;
    return std::abs(tooSlow - aim) > Tolerance;
}

std::vector<JudgedLevel> JudgeLevels(const Engine::ContentFolder& content,
                                     const std::map<std::string, PlayedLevel>& played, const Aims& aims) {
    const Infrastructure::ConfigProvider configs(content);
    const LevelOrder order(configs);
    const auto& lists = order.Lists();
    const size_t designed = lists.LevelSequence().size();
    // By then each level of the endless rest was played.
    const size_t end = designed + configs.Get<SemiUniqueLevelSequenceConfig>().Rules().size() +
                       lists.RandomLevelRules().size() * lists.RandomLevelsDifficultySequence().size();
    std::vector<JudgedLevel> levels;
    std::set<std::pair<std::string, LevelDifficulty>> endless;
    for (int index = static_cast<int>(designed); index < static_cast<int>(end); ++index) {
        const auto choice = order.Choose(index, "", {});
        if (order.IsSequenceOff(index) && !endless.insert({choice.id, choice.difficulty}).second) continue;
        const auto level = Engine::FromJson<LevelData>(content.ReadText("levels/" + choice.id + ".json"));
        const auto found = played.find(choice.id);
        const PlayedLevel games = found == played.end() ? PlayedLevel{} : found->second;
        const float clock =
            choice.AdjustTime(ClockFor(games, aims, lists.GetLevelNumber(choice.id), level.difficulty));
        const auto tooSlow = std::ranges::count_if(games.seconds, [&](int took) { return took > clock; });
        levels.push_back({.number = index + 1,
                          .id = choice.id,
                          .sign = choice.difficulty,
                          .seconds = clock,
                          .tooSlow = static_cast<float>(tooSlow) /
                                     static_cast<float>(std::max<size_t>(games.seconds.size(), 1)),
                          .aim = aims.Of(choice.difficulty)});
    }
    return levels;
}

}  // namespace Levels
