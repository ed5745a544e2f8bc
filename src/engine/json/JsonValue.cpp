/*
 * Turns JSON text into one flat row of cells and reads values back out of it. The parser reports
 * its tokens to Builder, which appends cells in text order and gathers the bytes of texts and
 * names in one string. A container's size grows while its contents arrive, and its cell count is
 * filled in when it closes. A node is an index into that row, and walking uses the cell counts to
 * step over whole subtrees. Conversions check the kind and throw an error whose path is worked out
 * at that moment.
 */
#include "engine/json/JsonValue.h"

#include <charconv>
#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/base/Text.h"
#include "engine/json/JsonWriter.h"

namespace Engine {
namespace {

using Json::Cell;
using Json::Document;

// Line and column of a byte of the text, both from 1.
std::pair<int, int> PlaceOf(std::string_view text, size_t byte) {
    std::string_view before = text.substr(0, byte);
    size_t lineStart = before.rfind('\n');
    return {static_cast<int>(std::count(before.begin(), before.end(), '\n')) + 1,
            static_cast<int>(lineStart == std::string_view::npos ? byte : byte - lineStart - 1) + 1};
}

// The parser's own words without its code, its place and what it had read: that may hold a secret.
std::string ProblemOf(std::string_view message) {
    // The words begin after the ": " that follows the column. If there is none, min turns npos
    // into size - 2, so that adding 2 gives an empty message instead of a start past the end.
    if (size_t place = message.find("column "); place != std::string_view::npos) {
        message = message.substr(std::min(message.find(": ", place), message.size() - 2) + 2);
    }
    size_t lastRead = message.find("; last read: ");
    if (lastRead == std::string_view::npos) return std::string(message);
    // Drops what stands from "; last read: " up to the last "; expected ": "invalid literal; last
    // read: 'tx'; expected '}'" becomes "invalid literal; expected '}'".
    size_t expected = message.rfind("; expected ");
    std::string problem(message.substr(0, lastRead));
    if (expected != std::string_view::npos && expected > lastRead) problem += message.substr(expected);
    return problem;
}

// Writes what the parser finds into a document.
class Builder final : public nlohmann::json_sax<nlohmann::json> {
public:
    Builder(std::string_view text, Document& document) : text_(text), document_(document) {
        // Cells refer to texts by offset, so this saves reallocations and nothing breaks when the
        // guess is too small.
        document_.texts.reserve(text.size() / 2);
    }

    bool null() override { return Add(JsonKind::Null) != nullptr; }
    bool boolean(bool value) override {
        Add(JsonKind::Bool)->integer = value;
        return true;
    }
    bool number_integer(number_integer_t value) override {
        Add(JsonKind::Integer)->integer = value;
        return true;
    }
    bool number_unsigned(number_unsigned_t value) override {
        // Whole numbers up to INT64_MAX become Integer even when the parser calls them unsigned,
        // so that one number has one kind; operator== counts on it. 5 is Integer,
        // 9223372036854775808 is Unsigned.
        if (value <= static_cast<uint64_t>(INT64_MAX)) return number_integer(static_cast<int64_t>(value));
        Add(JsonKind::Unsigned)->number = value;
        return true;
    }
    bool number_float(number_float_t value, const string_t&) override {
        Add(JsonKind::Real)->real = value;
        return true;
    }
    bool string(string_t& value) override {
        AddText(JsonKind::Text, value);
        return true;
    }
    bool key(string_t& value) override {
        AddText(JsonKind::Name, value);
        return true;
    }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return Open(JsonKind::Object); }
    bool end_object() override { return Close(); }
    bool start_array(std::size_t) override { return Open(JsonKind::Array); }
    bool end_array() override { return Close(); }

    bool parse_error(std::size_t position, const std::string&,
                     const nlohmann::detail::exception& error) override {
        // The parser counts positions from 1, hence the step back by one. The throw below ends the
        // parse, which is why Parse doesn't look at the result of sax_parse.
        auto [line, column] = PlaceOf(text_, position > 0 ? position - 1 : 0);
        throw JsonError(line, column, error.id == 406 ? "the number is too large" : ProblemOf(error.what()));
    }

private:
    // Counts the new value in the innermost open container. Names are left out, so {"a":1} has
    // size 1 although two cells follow it. The returned pointer holds until the next Add, which
    // may move the cells.
    Cell* Add(JsonKind kind) {
        if (!open_.empty() && kind != JsonKind::Name) ++document_.cells[open_.back()].size;
        document_.cells.emplace_back().kind = kind;
        return &document_.cells.back();
    }
    void AddText(JsonKind kind, const std::string& text) {
        Cell* cell = Add(kind);
        cell->size = static_cast<uint32_t>(text.size());
        // The offset must be taken before the text is appended.
        cell->number = document_.texts.size();
        document_.texts += text;
    }
    bool Open(JsonKind kind) {
        // 128 containers may be open at once; the 129th throws before its cell is added. This also
        // bounds the recursion of operator== on parsed values.
        if (open_.size() >= static_cast<size_t>(JsonValue::MaxDepth)) {
            throw JsonError("", fmt::format("nested deeper than {} levels", JsonValue::MaxDepth));
        }
        Add(kind);
        // Kept as an index, since a pointer would dangle when the vector grows. Pushed after Add,
        // so that the container counts in its parent and not in itself.
        open_.push_back(static_cast<uint32_t>(document_.cells.size() - 1));
        return true;
    }
    bool Close() {
        // The count includes the container's own cell. {"a":[1,2]} gives object 0, name 1, list 2
        // and numbers 3 and 4: the list closes with 5 - 2 = 3, the object with 5 - 0 = 5.
        document_.cells[open_.back()].number = document_.cells.size() - open_.back();
        open_.pop_back();
        return true;
    }

    std::string_view text_;
    Document& document_;
    std::vector<uint32_t> open_;
};

std::string_view KindName(JsonKind kind) {
    switch (kind) {
        case JsonKind::Null:
            return "null";
        case JsonKind::Bool:
            return "a flag";
        case JsonKind::Integer:
        case JsonKind::Unsigned:
        case JsonKind::Real:
            return "a number";
        case JsonKind::Text:
            return "a text";
        case JsonKind::Array:
            return "a list";
        default:
            return "an object";
    }
}

std::string_view Trim(std::string_view text) {
    size_t first = text.find_first_not_of(" \t\r\n");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\r\n") - first + 1);
}

// A number of that type that fills the whole text.
template <class T>
std::optional<T> NumberIn(std::string_view text) {
    text = Trim(text);
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops at the first character that doesn't fit, so "12a" is caught by comparing
    // the end; a number too large for T comes back as an error.
    if (error != std::errc() || end != text.data() + text.size() || text.empty()) return std::nullopt;
    return value;
}

}  // namespace

JsonError::JsonError(int line, int column, const std::string& problem)
    : std::runtime_error(fmt::format("JSON line {}, column {}: {}", line, column, problem)),
      line_(line),
      column_(column) {}

// The base is built before path_, so the message still sees the path that is then moved away. Line
// and column stay 0.
JsonError::JsonError(std::string path, const std::string& problem)
    : std::runtime_error(path.empty() ? "JSON: " + problem : "JSON " + path + ": " + problem),
      path_(std::move(path)) {}

// Goes through all members without stopping at the first match, so the last duplicate wins. A miss
// gives a node without a document, which counts as null and can be indexed again, so chained
// lookups need no checks.
JsonNode JsonNode::operator[](std::string_view name) const {
    JsonNode found;
    if (IsObject()) {
        for (JsonNode member : *this) {
            if (member.Name() == name) found = member;
        }
    }
    return found;
}

JsonNode JsonNode::operator[](size_t element) const {
    // Elements vary in cell count, so they are reached by walking, which takes time in proportion
    // to the index. A negative int arrives here as a huge size_t and gives a null node.
    if (IsArray() && element < Size()) {
        for (JsonNode node : *this) {
            if (element-- == 0) return node;
        }
    }
    return {};
}

std::string_view JsonNode::Name() const {
    // A member's name is the cell right before its value. A list element has the list itself or
    // the end of the previous element there, and neither is a Name. Index 0 has nothing before it.
    if (!document_ || index_ == 0 || document_->cells[index_ - 1].kind != JsonKind::Name) return {};
    return TextOf(document_->cells[index_ - 1]);
}

bool JsonNode::AsBool() const {
    if (Kind() == JsonKind::Bool) return At().integer != 0;
    if (IsText()) {
        std::string_view text = Trim(TextView());
        if (EqualWithoutCase(text, "true")) return true;
        if (EqualWithoutCase(text, "false")) return false;
    }
    // Whole numbers other than 0 read as true. The text "1" is refused, as texts must spell out
    // true or false.
    if (Kind() == JsonKind::Integer) return At().integer != 0;
    throw Unexpected("a flag");
}

int64_t JsonNode::AsInteger(int64_t min, int64_t max) const {
    std::optional<int64_t> value;
    if (Kind() == JsonKind::Integer) {
        value = At().integer;
    } else if (IsText()) {
        value = NumberIn<int64_t>(TextView());
    } else if (Kind() == JsonKind::Real) {
        // Tables written by hand or by a sheet may say 5.0.
        double real = At().real;
        // Both bounds are powers of two and exact as doubles. 2^63 itself doesn't fit into
        // int64_t, hence the strict upper comparison; casting a value outside would be undefined.
        // 5.0 gives 5, while 5.5 leaves the value empty.
        if (real == std::floor(real) && real >= -0x1p63 && real < 0x1p63) value = static_cast<int64_t>(real);
    }
    // Something that isn't a number is reported by its kind. A fraction, or an Unsigned, which
    // exceeds INT64_MAX, falls through to the range message.
    if (!value && !IsNumber()) throw Unexpected("a whole number");
    if (!value || *value < min || *value > max)
        throw Error(fmt::format("expected a whole number from {} to {}", min, max));
    return *value;
}

uint64_t JsonNode::AsUInt64() const {
    if (Kind() == JsonKind::Unsigned) return At().number;
    if (IsText()) {
        // Tried first so that texts above INT64_MAX are read in full. The text "-1" fails here and
        // is then refused by the range in AsInteger.
        if (auto value = NumberIn<uint64_t>(TextView())) return *value;
    }
    return static_cast<uint64_t>(AsInteger(0, INT64_MAX));
}

double JsonNode::AsDouble() const {
    switch (Kind()) {
        case JsonKind::Integer:
            return static_cast<double>(At().integer);
        case JsonKind::Unsigned:
            return static_cast<double>(At().number);
        case JsonKind::Real:
            return At().real;
        case JsonKind::Text:
            if (auto value = NumberIn<double>(TextView())) return *value;
            break;
        default:
            break;
    }
    throw Unexpected("a number");
}

float JsonNode::AsFloat() const {
    double value = AsDouble();
    // Written with few digits, the largest float comes out a little larger.
    auto rounded = static_cast<float>(value);
    // 3.4028235e38 rounds down to the largest float and passes, 1e39 becomes infinite and throws.
    // A value that was infinite already, such as the text "Infinity", is let through.
    if (std::isfinite(value) && !std::isfinite(rounded)) throw Error("the number is too large");
    return rounded;
}

std::string JsonNode::AsText() const {
    if (IsText()) return std::string(TextView());
    // Gives the number as the writer spells it: 5 is "5", but a Real 2 is "2.0".
    if (IsNumber() || Kind() == JsonKind::Bool) return ToJson();
    throw Unexpected("a text");
}

std::string_view JsonNode::TextView() const {
    return IsText() ? TextOf(At()) : std::string_view();
}

std::string JsonNode::ToJson() const {
    return JsonWriter().Value(*this).Take();
}

bool JsonNode::operator==(const JsonNode& other) const {
    if (IsNumber() && other.IsNumber()) {
        bool bothWhole = Kind() != JsonKind::Real && other.Kind() != JsonKind::Real;
        // The kinds must agree as well as the bits, because -1 and 18446744073709551615 have the
        // same 64 bits. If either side is Real both are compared as doubles, so 1 equals 1.0.
        return bothWhole ? Kind() == other.Kind() && At().number == other.At().number
                         : AsDouble() == other.AsDouble();
    }
    if (Kind() != other.Kind()) return false;
    switch (Kind()) {
        case JsonKind::Null:
            return true;
        case JsonKind::Bool:
            return At().integer == other.At().integer;
        case JsonKind::Text:
            return TextView() == other.TextView();
        default:
            break;
    }
    if (Size() != other.Size()) return false;
    Iterator theirs = other.begin();
    for (JsonNode mine : *this) {
        JsonNode match = *theirs;
        // Members are paired by position first, which avoids a search while both sides have the
        // same order; a differing name is looked up.
        if (IsObject() && match.Name() != mine.Name()) match = other[mine.Name()];
        // The document test tells a missing member from one that holds null. Without it {"a":null}
        // would equal {"b":null}.
        if (!match.document_ || !(mine == match)) return false;
        ++theirs;
    }
    return true;
}

JsonError JsonNode::Error(const std::string& problem) const {
    return JsonError(Path(), problem);
}

JsonError JsonNode::Unexpected(std::string_view expected) const {
    return Error(fmt::format("expected {}, found {}", expected, KindName(Kind())));
}

// Walks down from the document's root to this place; only errors need it.
std::string JsonNode::Path() const {
    std::string path;
    if (!document_) return path;
    // The first child whose end lies beyond index_ holds the place. In {"a":[1,2]} the 2 is cell
    // 4: the list ends at 5, giving "a"; the 1 ends at 4 and is passed, the 2 ends at 5, giving
    // "a[1]". index_ must be a value's cell, not a name's, or the walk won't arrive.
    JsonNode place(*document_, 0);
    while (place.index_ != index_) {
        size_t element = 0;
        for (JsonNode child : place) {
            if (index_ < child.End()) {
                if (place.IsArray()) {
                    path += fmt::format("[{}]", element);
                } else {
                    if (!path.empty()) path += '.';
                    path += child.Name();
                }
                place = child;
                break;
            }
            ++element;
        }
    }
    return path;
}

JsonValue::JsonValue(JsonNode node) {
    if (!node.document_) return;
    auto copy = std::make_shared<Document>();
    // Cell counts of containers are relative, so they stay right in the copy. The node's own name
    // lies before index_ and is left behind.
    copy->cells.assign(node.document_->cells.begin() + node.index_,
                       node.document_->cells.begin() + node.End());
    for (Cell& cell : copy->cells) {
        if (cell.kind != JsonKind::Text && cell.kind != JsonKind::Name) continue;
        // Offsets still point into the old document, so the text must be fetched before the new
        // offset replaces the old one.
        std::string_view text = node.TextOf(cell);
        cell.number = copy->texts.size();
        copy->texts += text;
    }
    *this = JsonValue(std::move(copy));
}

JsonValue JsonValue::Parse(std::string_view text) {
    auto document = std::make_shared<Document>();
    if (Trim(text).empty()) {
        // A document needs at least one cell, since the root node reads cell 0; a default cell is
        // null.
        document->cells.emplace_back();
        return JsonValue(std::move(document));
    }
    // Keeps text sizes and cell indices within uint32_t.
    if (text.size() > INT32_MAX) throw JsonError("", "the text is too long");
    Builder builder(text, *document);
    nlohmann::json::sax_parse(text, &builder);
    return JsonValue(std::move(document));
}

}  // namespace Engine
