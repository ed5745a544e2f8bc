// Writes JSON text value by value, for answers and fragments that have no record behind them:
//
//     JsonWriter json;
//     json.BeginObject().Name("ok").Value(true).Name("hit").Value(path).EndObject();
//     Send(json.Take());
//
// Commas, escapes and indentation are the writer's business. Text that is not UTF-8 is mended, so that
// what was written can be read again.
#pragma once

#include <concepts>
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/json/JsonValue.h"

namespace Engine {

// The ways of writing JSON that stand side by side. Reading heeds `typeNames` and `nullIsMissing` alone.
struct JsonStyle {
    bool leaveOutNull = false;
    bool enumsAsNames = false;
    bool typeNames = false;      // "$type" where the run-time type differs from the declared one
    bool nullIsMissing = false;  // a null member keeps what the constructor gave it
    int indent = 0;

    static const JsonStyle Shared;  // save file, tables, cloud values, levels
    static const JsonStyle Body;    // request bodies
    static const JsonStyle Plain;   // answers, hashes, socket envelopes, cache files, texts of other players
    static const JsonStyle Reward;  // rewards, with enumerations by name

    constexpr JsonStyle Indented(int spaces = 2) const {
        JsonStyle copy = *this;
        copy.indent = spaces;
        return copy;
    }
};
inline constexpr JsonStyle JsonStyle::Shared{.typeNames = true};
inline constexpr JsonStyle JsonStyle::Body{.leaveOutNull = true};
inline constexpr JsonStyle JsonStyle::Plain{};
inline constexpr JsonStyle JsonStyle::Reward{
    .leaveOutNull = true, .enumsAsNames = true, .nullIsMissing = true};

class JsonWriter {
public:
    explicit JsonWriter(const JsonStyle& style = JsonStyle::Plain) : style_(style) {}

    const JsonStyle& Style() const { return style_; }

    JsonWriter& BeginObject() { return Open('{'); }
    JsonWriter& EndObject() { return Close('}'); }
    JsonWriter& BeginArray() { return Open('['); }
    JsonWriter& EndArray() { return Close(']'); }
    JsonWriter& Name(std::string_view name);

    JsonWriter& Null() { return Raw("null"); }
    JsonWriter& Value(std::string_view text);
    JsonWriter& Value(const char* text) { return Value(std::string_view(text)); }
    JsonWriter& Value(std::same_as<bool> auto flag) { return Raw(flag ? "true" : "false"); }
    JsonWriter& Value(std::signed_integral auto number) { return Integer(number); }
    JsonWriter& Value(std::unsigned_integral auto number)
        requires(!std::same_as<decltype(number), bool>)
    {
        return Unsigned(number);
    }
    // The shortest form that reads back as the same number; whole ones as "2.0".
    JsonWriter& Value(double number);
    JsonWriter& Value(float number);
    JsonWriter& Value(JsonNode value);
    // JSON that is already written.
    JsonWriter& Raw(std::string_view json);

    const std::string& Text() const { return text_; }
    std::string Take() { return std::move(text_); }

    // Appends `text` as the content of a JSON string, without its quotation marks.
    static void Escape(std::string& out, std::string_view text);

private:
    JsonWriter& Open(char bracket);
    JsonWriter& Close(char bracket);
    JsonWriter& Integer(int64_t number);
    JsonWriter& Unsigned(uint64_t number);
    void Separate();
    void NewLine();

    JsonStyle style_;
    std::string text_;
    int depth_ = 0;
    bool first_ = true;       // nothing stands in the open container yet
    bool afterName_ = false;  // a member's value comes next
};

}  // namespace Engine
