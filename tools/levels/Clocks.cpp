#include "levels/Clocks.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/gameplay/level_service/LevelOrder.h"

namespace Levels {

using Features::Level::LevelDifficulty;
using Features::LevelSequence::LevelOrder;
using Features::LevelSequence::LevelSequenceData;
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

namespace {

constexpr int Beginners = 10;  // levels with a gentle clock
constexpr int Newcomers = 30;  // so many of those without a sign
constexpr float Shortest = 45;
constexpr float Tolerance = 0.06f + 1e-4f;  // and a hair for rounding

float ShareOver(const PlayedLevel& played, float clock) {
    const auto tooSlow = std::ranges::count_if(played.seconds, [&](int took) { return took > clock; });
    return static_cast<float>(tooSlow) / static_cast<float>(std::max<size_t>(played.seconds.size(), 1));
}

// The clock that leaves out the share that the sign names, to the second.
float ExactClock(const PlayedLevel& played, float aim) {
    constexpr float Unplayed = 900;
    if (played.seconds.empty()) return Unplayed;
    const auto last = static_cast<float>(played.seconds.size() - 1);
    const auto slowest = static_cast<size_t>(std::lround(last * (1 - aim)));
    // Where many games took equally long, a second less may be truer.
    const auto clock = static_cast<float>(played.seconds[slowest]);
    const bool isLessTruer =
        std::abs(ShareOver(played, clock - 1) - aim) < std::abs(ShareOver(played, clock) - aim);
    return std::max(isLessTruer ? clock - 1 : clock, Shortest);
}

float InTheEndlessRest(float clock) {
    return Features::LevelSequence::CurrentLevelSequenceInfo{}.AdjustTime(clock);
}

bool IsTrue(const PlayedLevel& played, float clock, float aim) {
    return std::abs(ShareOver(played, clock) - aim) <= Tolerance;
}

}  // namespace

float ClockFor(const PlayedLevel& played, const Aims& aims, int position, LevelDifficulty difficulty) {
    constexpr float FirstLevel = 300, Gentle = 90;
    if (position == 1) return FirstLevel;  // it teaches how to steer
    // Who is new wins at the first try, also the slowest.
    const int gentleOnes = difficulty == LevelDifficulty::Default ? Newcomers : Beginners;
    if (position > 0 && position <= gentleOnes) return std::max(ExactClock(played, 0), Gentle);
    const float aim = aims.Of(difficulty), exact = ExactClock(played, aim);
    // Where a step of five tells the truth, the truest second that is rounded to it.
    auto error = [&](float clock) { return std::abs(ShareOver(played, clock) - aim); };
    const float below = std::max(std::floor(exact / 5) * 5, Shortest), above = below + 5;
    const float step = error(below) <= error(above) ? below : above;
    if (!IsTrue(played, step, aim)) return exact;
    float truest = step;
    for (float clock = std::max(step - 2, Shortest); clock <= step + 2; ++clock) {
        if (error(clock) < error(truest)) truest = clock;
    }
    return truest;
}

void FinishOrder(Features::LevelSequence::LevelRulesDataConfig& order,
                 const std::vector<Features::LevelSequence::SemiUniqueLevelSequenceData>& comeAgain,
                 const std::map<std::string, PlayedLevel>& played, const Aims& aims) {
    auto gamesOf = [&](const std::string& id) {
        const auto found = played.find(id);
        return found == played.end() ? PlayedLevel{} : found->second;
    };
    order.levelIntervals.clear();
    auto index = static_cast<int>(order.rules.size());
    for (const auto& row : comeAgain) {
        const float clock = ExactClock(gamesOf(row.levelId), aims.Of(row.levelDifficulty));
        order.levelIntervals.push_back({.from = index, .to = index, .timeOverride = clock});
        ++index;
    }
    order.randomLevelsRules.clear();
    auto addTrueOne = [&](const LevelSequenceData& level, int position) {
        const PlayedLevel games = gamesOf(level.levelId);
        const float clock = InTheEndlessRest(ClockFor(games, aims, position, level.levelDifficulty));
        if (IsTrue(games, clock, aims.Of(level.levelDifficulty))) order.randomLevelsRules.push_back(level);
    };
    for (int position = Beginners + 1; position <= std::ssize(order.rules); ++position)
        addTrueOne(order.rules[position - 1], position);
    for (const LevelSequenceData& level : order.optionalLevelsRules) addTrueOne(level, 0);
}

bool JudgedLevel::IsOff() const {
    return std::abs(tooSlow - aim) > Tolerance;
}

std::vector<JudgedLevel> JudgeLevels(const Infrastructure::ConfigProvider& configs,
                                     const std::map<std::string, PlayedLevel>& played, const Aims& aims) {
    const LevelOrder order(configs);
    const auto& lists = order.Lists();
    // By then each level of the endless rest was played.
    const size_t end = lists.LevelSequence().size() +
                       configs.Get<SemiUniqueLevelSequenceConfig>().Rules().size() +
                       lists.RandomLevelRules().size() * lists.RandomLevelsDifficultySequence().size();
    std::vector<JudgedLevel> levels;
    std::set<std::string> endless;
    for (int index = Beginners; index < static_cast<int>(end); ++index) {
        const auto choice = order.Choose(index, "", {});
        if (order.IsSequenceOff(index) && !endless.insert(choice.id).second) continue;
        const auto found = played.find(choice.id);
        const PlayedLevel games = found == played.end() ? PlayedLevel{} : found->second;
        const bool isChanged = choice.ReplacesLevelSettings();
        const auto sign = isChanged ? choice.difficulty : lists.LevelSequence()[index].levelDifficulty;
        const float designed = ClockFor(games, aims, lists.GetLevelNumber(choice.id), sign);
        const float clock = isChanged ? choice.AdjustTime(designed) : designed;
        levels.push_back({.number = index + 1,
                          .id = choice.id,
                          .sign = sign,
                          .seconds = clock,
                          .tooSlow = ShareOver(games, clock),
                          .aim = aims.Of(sign)});
    }
    return levels;
}

}  // namespace Levels
