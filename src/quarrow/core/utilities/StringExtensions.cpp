#include "quarrow/core/utilities/StringExtensions.h"

#include <fmt/format.h>

#include <stdexcept>

namespace Infrastructure {
namespace {

bool IsUpper(char c) {
    return c >= 'A' && c <= 'Z';
}
bool IsLower(char c) {
    return c >= 'a' && c <= 'z';
}
bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}
char ToUpper(char c) {
    return IsLower(c) ? static_cast<char>(c - 32) : c;
}
char ToLower(char c) {
    return IsUpper(c) ? static_cast<char>(c + 32) : c;
}
// Bytes of letters beyond ASCII are never parted.
bool CanPart(char c) {
    return !IsLower(c) && static_cast<signed char>(c) >= 0;
}

}  // namespace

bool IsNullOrEmpty(std::string_view text) {
    return text.find_first_not_of(" \t\r\n\v\f") == std::string_view::npos;
}

std::string ToSnakeCase(std::string_view text) {
    std::string snake;
    char before = 0;
    for (char c : text) {
        if (IsUpper(c) && (IsLower(before) || IsDigit(before))) snake += '_';
        snake += ToLower(c);
        before = c;
    }
    return snake;
}

std::string SnakeCaseToPascalCase(std::string_view text) {
    std::string pascal;
    bool startsWord = true;
    for (char c : text) {
        if (c != '_') pascal += startsWord ? ToUpper(c) : c;
        startsWord = c == '_';
    }
    return pascal;
}

std::string SplitCamelCase(std::string_view text) {
    // A word begins where capitals end ("HTML|Parser") and where a small letter is followed by something
    // else.
    std::string words;
    for (size_t i = 0; i < text.size(); ++i) {
        bool endsCapitals =
            i > 0 && i + 1 < text.size() && CanPart(text[i - 1]) && CanPart(text[i]) && IsLower(text[i + 1]);
        bool endsWord = i > 0 && IsLower(text[i - 1]) && CanPart(text[i]);
        if (endsCapitals || endsWord) words += ' ';
        words += text[i];
    }
    return words;
}

std::string PrettyCamelCase(std::string_view text) {
    std::string joined, words;
    for (char c : text) {
        if (c != '_') joined += c;
    }
    for (size_t i = 0; i < joined.size(); ++i) {
        bool besideLower =
            i > 0 && (IsLower(joined[i - 1]) || (i + 1 < joined.size() && IsLower(joined[i + 1])));
        if (IsUpper(joined[i]) && besideLower) words += ' ';
        words += joined[i];
    }
    size_t first = words.find_first_not_of(' ');
    return first == std::string::npos ? "" : words.substr(first, words.find_last_not_of(' ') - first + 1);
}

std::string ToTitleCase(std::string_view input) {
    if (input.empty()) throw std::invalid_argument("input cannot be empty");
    std::string title(input);
    title[0] = ToUpper(title[0]);
    return title;
}

std::string ToColor(std::string_view text, std::string_view colorCode) {
    return fmt::format("<color={}>{}</color>", colorCode, text);
}

}  // namespace Infrastructure
