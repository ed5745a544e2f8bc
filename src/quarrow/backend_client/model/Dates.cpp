// The two ways of reading dates that differ from everyone else's.
#include "engine/json/Json.h"
#include "quarrow/backend_client/model/Group.h"
#include "quarrow/backend_client/model/Leaderboard.h"

namespace Velmora::Services::Model {

void IgnoreErrorIsoDateTimeConverter::Write(Engine::JsonWriter& writer,
                                            const std::optional<Engine::DateTime>& date) {
    date ? writer.Value(date->ToIso8601()) : writer.Null();
}

// Anything but text gives no date instead of an error, and so does text that Parse turns down. The
// date is assigned either way, so an earlier value never survives.
void IgnoreErrorIsoDateTimeConverter::Read(std::optional<Engine::DateTime>& date, Engine::JsonNode node) {
    date = node.IsText() ? Engine::DateTime::Parse(node.TextView()) : std::nullopt;
}

void UnixSecondsConverter::Write(Engine::JsonWriter& writer, const std::optional<Engine::DateTime>& date) {
    date ? writer.Value(date->WholeUnixSeconds()) : writer.Null();
}

void UnixSecondsConverter::Read(std::optional<Engine::DateTime>& date, Engine::JsonNode node) {
    // Cleared first, so that null leaves no date behind.
    date.reset();
    if (node.IsNull()) return;
    date = Engine::FromJson<Engine::DateTime>(node);
    // Ticks count from 1970, so 0 is still accepted and -1 second is refused.
    if (date->Ticks() < 0) throw node.Error("expected a date since 1970");
}

}  // namespace Velmora::Services::Model
