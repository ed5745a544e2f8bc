#include "quarrow/gameplay/hud/DifficultyLook.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/hud/TextKeys.h"

namespace Features::Level {

DifficultyLook DifficultyLook::Of(LevelDifficulty difficulty) {
    using Style::Tone;
    using namespace Infrastructure::LocKeys;
    auto name = [](std::string_view key) { return Infrastructure::TextOf(key); };
    switch (difficulty) {
        case LevelDifficulty::Hard:
            return {Tone::Orange, "hard", name(MetaHud::DifficultyHard)};
        case LevelDifficulty::VeryHard:
            return {Tone::Red, "very-hard", name(MetaHud::DifficultyVeryHard)};
        case LevelDifficulty::Insane:
            return {Tone::Purple, "insane", name(MetaHud::DifficultyInsane)};
        default:
            return {Tone::Green, {}, {}};
    }
}

}  // namespace Features::Level
