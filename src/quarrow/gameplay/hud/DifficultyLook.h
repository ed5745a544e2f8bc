// How hard a level is, as players see it everywhere: a colour, a picture and a word.
#pragma once

#include <string>

#include "quarrow/toolkit/style/Style.h"
#include "quarrow/words/LevelWords.h"

namespace Features::Level {

struct DifficultyLook {
    Style::Tone tone;
    std::string picture;  // none for an ordinary level
    std::string name;     // neither

    static DifficultyLook Of(LevelDifficulty difficulty);
};

}  // namespace Features::Level
