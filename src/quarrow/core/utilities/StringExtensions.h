// Small changes to texts: letter case for analytics and names on screen, colours for labels.
#pragma once

#include <string>
#include <string_view>

namespace Infrastructure {

// Colours of rich text.
namespace ColorHex {
constexpr std::string_view Green = "#36C839";
constexpr std::string_view Red = "#E72C17";
constexpr std::string_view Yellow = "#FFA700";
}  // namespace ColorHex

// Nothing but white space counts as empty.
bool IsNullOrEmpty(std::string_view text);

// The game uses only ToSnakeCase so far; the others wait for names that are shown on screen.
std::string ToSnakeCase(std::string_view text);            // LevelFinished -> level_finished
std::string SnakeCaseToPascalCase(std::string_view text);  // some_long_name -> SomeLongName
std::string SplitCamelCase(std::string_view text);         // HTMLParserTest -> HTML Parser Test
std::string PrettyCamelCase(std::string_view text);        // my_FancyName -> my Fancy Name
// The first letter alone; an empty text is a std::invalid_argument.
std::string ToTitleCase(std::string_view input);
std::string ToColor(std::string_view text, std::string_view colorCode);

}  // namespace Infrastructure
