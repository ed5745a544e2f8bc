// How a hard level warns the player: by the colour of its buttons and its clock, and a picture.
#pragma once

#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/toolkit/style/Style.h"
#include "quarrow/words/LevelWords.h"

namespace Features::Level {

struct DifficultySkinData {
    Style::Tone settingsButton = Style::Tone::Blue;
    std::optional<Style::Tone> frame;  // of clock and boosters
    std::string difficultyIcon;        // none for a level of no special difficulty
};

class DifficultySkinConfiguration final : public Infrastructure::JsonConvertableConfig {
public:
    // Switched off, all levels look alike.
    DifficultySkinData GetDifficultySkin(LevelDifficulty difficulty) const;
    void ReplaceData(std::string_view json) override;

private:
    bool isEnabled_ = false;
};

}  // namespace Features::Level
