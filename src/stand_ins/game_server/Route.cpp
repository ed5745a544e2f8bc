/*
 * Turns the text of a query and the members of a JSON body into checked values, and throws a
 * Refusal with status 400 at the first thing that does not fit. Reading leaves a trace: Query
 * marks a pair as taken, Fields removes the member. RefuseRest then refuses whatever is left, so
 * it must run after a route has read everything it knows, even values it ignores. The cursor and
 * limit helpers at the end serve routes that answer in pages.
 */
#include "stand_ins/game_server/Route.h"

#include <charconv>

#include "engine/net/Encoding.h"

namespace StandIns {
namespace {

// The whole text has to be the number: "12" and "-3" pass, while "", "+5", "12x" and anything
// beyond 64 bits give nothing.
std::optional<int64_t> ReadInteger(std::string_view text) {
    int64_t value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

}  // namespace

Query::Query(std::string_view text) {
    while (!text.empty()) {
        std::string_view pair = text.substr(0, text.find('&'));
        // Drops the pair and its "&". The last pair has none, so the count is held to what is
        // left.
        text.remove_prefix(std::min(pair.size() + 1, text.size()));
        size_t equals = pair.find('=');
        // "a=" is a pair with an empty value; "=1" and "a" are refused.
        if (equals == 0 || equals == std::string_view::npos) {
            throw Refusal(400, fmt::format("query: \"{}\" is not name=value", pair));
        }
        std::string_view escaped = pair.substr(equals + 1);
        auto value = Engine::UnescapeDataString(escaped);
        // Escaping the value again must give the same text, so each value has just one accepted
        // spelling: "%2f" reads as "/" but is written "%2F", and is refused.
        if (!value || !Engine::IsValidUtf8(*value) || Engine::EscapeDataString(*value) != escaped) {
            throw Refusal(400, fmt::format("query: the value of \"{}\" is not escaped properly",
                                           pair.substr(0, equals)));
        }
        pairs_.push_back({std::string(pair.substr(0, equals)), *value});
    }
}

// Takes all pairs of that name, in the order given. The single-value readers go through here, so
// they mark pairs too.
std::vector<std::string> Query::List(std::string_view name) {
    std::vector<std::string> values;
    for (Pair& pair : pairs_) {
        if (pair.name != name) continue;
        pair.taken = true;
        values.push_back(pair.value);
    }
    return values;
}

std::optional<std::string> Query::Text(std::string_view name) {
    auto values = List(name);
    if (values.size() > 1) throw Refusal(400, fmt::format("query: \"{}\" is given more than once", name));
    if (values.empty()) return std::nullopt;
    return values[0];
}

std::string Query::RequiredText(std::string_view name) {
    if (auto value = Text(name)) return *value;
    throw Refusal(400, fmt::format("query: \"{}\" is missing", name));
}

// Nothing means absent; a value that is there but no number is refused, not treated as absent.
std::optional<int64_t> Query::Integer(std::string_view name) {
    auto text = Text(name);
    if (!text) return std::nullopt;
    if (auto value = ReadInteger(*text)) return value;
    throw Refusal(400, fmt::format("query: \"{}\" is not a whole number", name));
}

std::optional<bool> Query::Flag(std::string_view name) {
    auto text = Text(name);
    if (!text) return std::nullopt;
    if (*text != "true" && *text != "false")
        throw Refusal(400, fmt::format("query: \"{}\" is not a flag", name));
    return *text == "true";
}

// A pair that no reader asked for is an error, so a misspelt name cannot pass unnoticed.
void Query::RefuseRest() const {
    for (const Pair& pair : pairs_) {
        if (!pair.taken) throw Refusal(400, fmt::format("query: \"{}\" is unknown here", pair.name));
    }
}

// Returns null only when the member is absent: a null written in the body fails the type check and
// is refused. On a body that is no object nothing is found, and RefuseRest reports that later.
Json Fields::Take(const char* name, bool (Json::*isRight)() const noexcept, const char* kind) {
    auto member = members_.find(name);
    if (member == members_.end()) return Json();
    Json value = std::move(*member);
    members_.erase(member);
    if (!(value.*isRight)()) throw Refusal(400, fmt::format("{}: \"{}\" is not {}", where_, name, kind));
    return value;
}

std::optional<std::string> Fields::Text(const char* name) {
    Json value = Take(name, &Json::is_string, "a text");
    if (value.is_null()) return std::nullopt;
    return value.get<std::string>();
}

// Stricter than Text: "" counts as missing.
std::string Fields::RequiredText(const char* name) {
    auto value = Text(name);
    if (!value || value->empty())
        throw Refusal(400, fmt::format("{}: \"{}\" is missing or empty", where_, name));
    return *value;
}

std::optional<int64_t> Fields::Integer(const char* name) {
    // Large numbers may come as text, small ones as numbers.
    if (members_.contains(name) && members_[name].is_string()) {
        auto value = ReadInteger(*Text(name));
        if (!value) throw Refusal(400, fmt::format("{}: \"{}\" is not a whole number", where_, name));
        return value;
    }
    Json value = Take(name, &Json::is_number_integer, "a whole number");
    if (value.is_null()) return std::nullopt;
    return value.get<int64_t>();
}

int64_t Fields::RequiredInteger(const char* name) {
    if (auto value = Integer(name)) return *value;
    throw Refusal(400, fmt::format("{}: \"{}\" is missing", where_, name));
}

std::optional<bool> Fields::Flag(const char* name) {
    Json value = Take(name, &Json::is_boolean, "a flag");
    if (value.is_null()) return std::nullopt;
    return value.get<bool>();
}

Json Fields::Object(const char* name) {
    return Take(name, &Json::is_object, "an object");
}

// An absent list comes back empty, so a route for which the two differ has to ask Has first, as
// the mail routes do with "ids".
std::vector<std::string> Fields::Texts(const char* name) {
    Json list = Take(name, &Json::is_array, "a list");
    if (!std::all_of(list.begin(), list.end(), [](const Json& value) { return value.is_string(); })) {
        throw Refusal(400, fmt::format("{}: \"{}\" holds more than texts", where_, name));
    }
    return list.is_null() ? std::vector<std::string>() : list.get<std::vector<std::string>>();
}

std::vector<int64_t> Fields::Integers(const char* name) {
    Json list = Take(name, &Json::is_array, "a list");
    if (!std::all_of(list.begin(), list.end(), [](const Json& value) { return value.is_number_integer(); })) {
        throw Refusal(400, fmt::format("{}: \"{}\" holds more than whole numbers", where_, name));
    }
    return list.is_null() ? std::vector<int64_t>() : list.get<std::vector<int64_t>>();
}

// Refuses an absent list but accepts an empty one, for which `read` never runs. A refusal at a
// later item comes after `read` has handled those before it, so undoing their effects is up to the
// caller.
void Fields::Each(const char* name, const std::function<void(Fields&)>& read) {
    if (!Has(name)) throw Refusal(400, fmt::format("{}: \"{}\" is missing", where_, name));
    Json list = Take(name, &Json::is_array, "a list");
    for (size_t i = 0; i < list.size(); ++i) {
        // The path grows with each level, as in "body.objects[1]", so a refusal names the exact
        // item.
        std::string where = fmt::format("{}.{}[{}]", where_, name, i);
        if (!list[i].is_object()) throw Refusal(400, where + " is not an object");
        Fields item(std::move(list[i]), where);
        read(item);
        // Checked for each item right after `read`, which must therefore take every member it
        // allows.
        item.RefuseRest();
    }
}

void Fields::RefuseRest() const {
    // Null, {} and [] all count as empty and pass.
    if (members_.empty()) return;
    // Must come before the next line, since only an object's members have a key to name.
    if (!members_.is_object()) throw Refusal(400, where_ + " is not an object");
    throw Refusal(400, fmt::format("{}: \"{}\" is unknown here", where_, members_.begin().key()));
}

// Sixteen bytes are the 128 bits of a UUID.
std::string Call::NewId() const {
    return Engine::ToUuid(randomBytes(16));
}

// A cursor is the number of entries already passed: none starts at 0, "20" goes on after twenty.
// Negative numbers and other text are refused.
int64_t ReadCursor(const std::optional<std::string>& cursor) {
    if (!cursor) return 0;
    auto skipped = ReadInteger(*cursor);
    if (!skipped || *skipped < 0) throw Refusal(400, "query: the cursor is none of this server's");
    return *skipped;
}

// The counterpart of ReadCursor; the two must agree on the form.
std::string WriteCursor(int64_t skipped) {
    return std::to_string(skipped);
}

// Absent and 0 both mean the full 100; 10 stays 10, while -1 and 101 are refused and not cut to
// fit.
int64_t ReadLimit(std::optional<int64_t> limit) {
    if (limit && (*limit < 0 || *limit > 100))
        throw Refusal(400, "query: \"limit\" is not between 0 and 100");
    return limit && *limit > 0 ? *limit : 100;
}

}  // namespace StandIns
