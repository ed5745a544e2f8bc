// Any JSON, read once and then looked at.
//
//   JsonValue   owns a parsed text; cheap to copy, never changed, comparable
//   JsonNode    a place in one; valid while its JsonValue lives
//   JsonError   what was wrong and where: line and column of the text, or the member's path
//
//     JsonValue letter = JsonValue::Parse(text);
//     if (letter["code"].AsInt() == -1020) Show(letter["attachment"]["LBName"].AsText());
//
// Malformed, cut off or too deeply nested text is a JsonError. Of two members with one name the last counts.
#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class JsonError : public std::runtime_error {
public:
    // A fault of the text itself; line and column count from 1.
    JsonError(int line, int column, const std::string& problem);
    // A value that does not fit; the path reads like "levels[3].time".
    JsonError(std::string path, const std::string& problem);

    int Line() const { return line_; }
    int Column() const { return column_; }
    const std::string& Path() const { return path_; }

private:
    int line_ = 0;
    int column_ = 0;
    std::string path_;
};

enum class JsonKind : uint8_t { Null, Bool, Integer, Unsigned, Real, Text, Array, Object, Name };

namespace Json {

// Values lie one after the other, a container before what it holds, a member's name before its value.
struct Cell {
    JsonKind kind = JsonKind::Null;
    uint32_t size = 0;  // bytes of a text, number of elements or members
    union {
        int64_t integer = 0;
        uint64_t number;  // Unsigned; Text and Name: where the text begins; containers: cells taken, itself
                          // included
        double real;
    };
};

struct Document {
    std::vector<Cell> cells;
    std::string texts;
};

}  // namespace Json

class JsonNode {
public:
    JsonNode() = default;
    JsonNode(const Json::Document& document, uint32_t index) : document_(&document), index_(index) {}

    JsonKind Kind() const { return document_ ? At().kind : JsonKind::Null; }
    bool IsNull() const { return Kind() == JsonKind::Null; }
    bool IsObject() const { return Kind() == JsonKind::Object; }
    bool IsArray() const { return Kind() == JsonKind::Array; }
    bool IsText() const { return Kind() == JsonKind::Text; }
    bool IsNumber() const { return Kind() >= JsonKind::Integer && Kind() <= JsonKind::Real; }

    // The number of elements or members.
    size_t Size() const { return IsArray() || IsObject() ? At().size : 0; }
    // A null node when there is no such member or element.
    JsonNode operator[](std::string_view name) const;
    JsonNode operator[](const char* name) const { return (*this)[std::string_view(name)]; }
    JsonNode operator[](size_t element) const;
    JsonNode operator[](int element) const { return (*this)[static_cast<size_t>(element)]; }
    bool Has(std::string_view name) const { return (*this)[name].document_ != nullptr; }
    // The member's name; empty for anything else.
    std::string_view Name() const;

    class Iterator {
    public:
        Iterator(const Json::Document* document, uint32_t index) : document_(document), index_(index) {}
        JsonNode operator*() const { return {*document_, index_ + IsNamed()}; }
        Iterator& operator++() {
            index_ = (**this).End();
            return *this;
        }
        bool operator!=(const Iterator& other) const { return index_ != other.index_; }

    private:
        uint32_t IsNamed() const { return document_->cells[index_].kind == JsonKind::Name; }
        const Json::Document* document_;
        uint32_t index_;
    };
    // Elements or members, in order; nothing for other values.
    Iterator begin() const { return {document_, Size() ? index_ + 1 : 0}; }
    Iterator end() const { return {document_, Size() ? End() : 0}; }

    // Numbers and flags also read from a text that holds them, and a text from a number or flag; anything
    // else that does not fit is a JsonError with the path.
    bool AsBool() const;
    int AsInt() const { return static_cast<int>(AsInteger(INT32_MIN, INT32_MAX)); }
    int64_t AsInt64() const { return AsInteger(INT64_MIN, INT64_MAX); }
    int64_t AsInteger(int64_t min, int64_t max) const;
    uint64_t AsUInt64() const;
    double AsDouble() const;
    float AsFloat() const;
    std::string AsText() const;
    // The text without a copy; empty for anything but a text.
    std::string_view TextView() const;

    // Compact JSON.
    std::string ToJson() const;
    // Equal as JSON: the order of members does not count.
    bool operator==(const JsonNode& other) const;

    // An error that names this place: "levels[3].time: expected a number, found a text".
    JsonError Error(const std::string& problem) const;
    JsonError Unexpected(std::string_view expected) const;

    // "levels[3].time"; empty for the whole text.
    std::string Path() const;

private:
    friend class JsonValue;
    const Json::Cell& At() const { return document_->cells[index_]; }
    uint32_t End() const {
        return index_ + (At().kind >= JsonKind::Array ? static_cast<uint32_t>(At().number) : 1);
    }
    std::string_view TextOf(const Json::Cell& cell) const {
        return std::string_view(document_->texts).substr(cell.number, cell.size);
    }

    const Json::Document* document_ = nullptr;
    uint32_t index_ = 0;
};

class JsonValue : public JsonNode {
public:
    static constexpr int MaxDepth = 128;

    // Null.
    JsonValue() = default;
    // A copy of that place alone.
    explicit JsonValue(JsonNode node);
    // An empty text is null.
    static JsonValue Parse(std::string_view text);

private:
    explicit JsonValue(std::shared_ptr<const Json::Document> document)
        : JsonNode(*document, 0), owner_(std::move(document)) {}
    std::shared_ptr<const Json::Document> owner_;
};

}  // namespace Engine
