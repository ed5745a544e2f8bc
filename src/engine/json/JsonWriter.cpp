/*
 * Builds JSON text in one string, with punctuation decided by a little state instead of a tree.
 * Names, values and opening brackets first go through Separate, which adds the comma and line
 * break that the depth and the two flags call for. Opening and closing brackets move the depth and
 * reset the flags for the container around them. The order of calls is the caller's duty: inside
 * an object, Name comes before the value, and what was opened must be closed.
 */
#include "engine/json/JsonWriter.h"

#include <cmath>

#include "engine/base/Text.h"

namespace Engine {
namespace {

bool IsPlain(char c) {
    // The subtraction wraps control characters round to large values, so one comparison admits
    // 0x20 to 0x7F and turns away both these and bytes from 0x80 up.
    return static_cast<unsigned char>(c - 0x20) < 0x60 && c != '"' && c != '\\';
}

// A template so that a float is printed with a float's shortest digits: 0.1f gives "0.1", where a
// detour through double would give 0.10000000149011612.
template <class T>
void AppendReal(std::string& out, T number) {
    if (!std::isfinite(number)) {  // JSON has no such numbers; this text reads back as one
        out += std::isnan(number) ? "\"NaN\"" : number > 0 ? "\"Infinity\"" : "\"-Infinity\"";
        return;
    }
    char digits[40];
    char* end = fmt::format_to(digits, "{}", number);
    out.append(digits, end);
    // Keeps a whole Real a Real when it is read again: "2" becomes "2.0", while "1e+20" is left
    // alone.
    if (std::find_if(digits, end, [](char c) { return c == '.' || c == 'e'; }) == end) out += ".0";
}

}  // namespace

void JsonWriter::Escape(std::string& out, std::string_view text) {
    for (size_t i = 0; i < text.size();) {
        size_t plain = i;
        while (i < text.size() && IsPlain(text[i])) ++i;
        // Plain characters are copied as a run, not one by one.
        out.append(text, plain, i - plain);
        if (i == text.size()) return;
        auto c = static_cast<unsigned char>(text[i]);
        if (c >= 0x80) {
            // At most four bytes are looked at, the longest UTF-8 sequence. A length of 0 puts
            // U+FFFD in place of a single byte, and reading goes on with the next one.
            size_t length = Utf8Length(text.substr(i, 4));
            out.append(length ? text.substr(i, length) : std::string_view("\xEF\xBF\xBD"));
            i += length ? length : 1;
            continue;
        }
        switch (c) {
            case '"':
                out += "\\\"";
                break;
            case '\\':
                out += "\\\\";
                break;
            case '\n':
                out += "\\n";
                break;
            case '\r':
                out += "\\r";
                break;
            case '\t':
                out += "\\t";
                break;
            case '\b':
                out += "\\b";
                break;
            case '\f':
                out += "\\f";
                break;
            default:
                out += fmt::format("\\u{:04x}", c);
        }
        ++i;
    }
}

JsonWriter& JsonWriter::Name(std::string_view name) {
    Separate();
    text_ += '"';
    Escape(text_, name);
    text_ += style_.indent > 0 ? "\": " : "\":";
    // Set after Separate, which would otherwise clear it at once; the value that follows then gets
    // no comma.
    afterName_ = true;
    return *this;
}

JsonWriter& JsonWriter::Value(std::string_view text) {
    Separate();
    text_ += '"';
    Escape(text_, text);
    text_ += '"';
    return *this;
}

JsonWriter& JsonWriter::Value(double number) {
    Separate();
    AppendReal(text_, number);
    return *this;
}

JsonWriter& JsonWriter::Value(float number) {
    Separate();
    AppendReal(text_, number);
    return *this;
}

JsonWriter& JsonWriter::Value(JsonNode value) {
    switch (value.Kind()) {
        case JsonKind::Bool:
            return Value(value.AsBool());
        case JsonKind::Integer:
            return Integer(value.AsInt64());
        case JsonKind::Unsigned:
            return Unsigned(value.AsUInt64());
        case JsonKind::Real:
            return Value(value.AsDouble());
        case JsonKind::Text:
            return Value(value.TextView());
        case JsonKind::Array:
            BeginArray();
            for (JsonNode element : value) Value(element);
            return EndArray();
        case JsonKind::Object:
            BeginObject();
            // Duplicate members are written out as they stand, in order, so the last one still
            // counts on reading.
            for (JsonNode member : value) Name(member.Name()).Value(member);
            return EndObject();
        default:
            return Null();
    }
}

JsonWriter& JsonWriter::Raw(std::string_view json) {
    // The text goes in unchecked and isn't indented anew.
    Separate();
    text_ += json;
    return *this;
}

JsonWriter& JsonWriter::Integer(int64_t number) {
    Separate();
    fmt::format_int digits(number);
    text_.append(digits.data(), digits.size());
    return *this;
}

JsonWriter& JsonWriter::Unsigned(uint64_t number) {
    Separate();
    fmt::format_int digits(number);
    text_.append(digits.data(), digits.size());
    return *this;
}

JsonWriter& JsonWriter::Open(char bracket) {
    // Records that hold each other in a circle end here; deeper text could not be read again either.
    if (depth_ >= JsonValue::MaxDepth) throw JsonError("", "written deeper than 128 levels");
    // Must run before the depth rises, as the bracket belongs to the container around it, and
    // before first_ is set, as Separate clears it.
    Separate();
    text_ += bracket;
    ++depth_;
    first_ = true;
    return *this;
}

JsonWriter& JsonWriter::Close(char bracket) {
    // Lowered first so that the bracket lines up with the line that opened it. An empty container
    // gets no line break and stays "{}".
    --depth_;
    if (!first_) NewLine();
    text_ += bracket;
    // The container now counts as an entry of its parent, so what follows gets a comma.
    first_ = false;
    return *this;
}

void JsonWriter::Separate() {
    if (afterName_) {
        afterName_ = false;
        return;
    }
    // For {"a":1,"b":2} the name a finds first_ set and gets no comma, 1 returns early above, and
    // b gets the comma. At depth 0 a second value also gets a comma, but no line break.
    if (!first_) text_ += ',';
    first_ = false;
    if (depth_ > 0) NewLine();
}

void JsonWriter::NewLine() {
    if (style_.indent == 0) return;
    text_ += '\n';
    text_.append(static_cast<size_t>(depth_ * style_.indent), ' ');
}

}  // namespace Engine
