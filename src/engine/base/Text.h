// What every floor needs to know of texts, which are UTF-8 throughout the game.
#pragma once

#include <cstddef>
#include <string_view>

namespace Engine {

// The bytes of the character at the start of `text`; 0 when it is cut off or not UTF-8.
size_t Utf8Length(std::string_view text);

// Takes the next character off the text; a broken sequence counts as one replacement character a byte.
char32_t TakeCharacter(std::string_view& text);

// The letters a to z count the same in both cases; for names of headers, members and enumeration values.
bool EqualWithoutCase(std::string_view a, std::string_view b);

}  // namespace Engine
