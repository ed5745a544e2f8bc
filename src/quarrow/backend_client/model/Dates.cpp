// The two ways of reading dates that differ from everyone else's.
#include "engine/json/Json.h"
#include "quarrow/backend_client/model/Group.h"
#include "quarrow/backend_client/model/Leaderboard.h"

namespace Velmora::Services::Model {

void IgnoreErrorIsoDateTimeConverter::Write(Engine::JsonWriter& writer,
                                            const std::optional<Engine::DateTime>& date) {
    date ? writer.Value(date->ToIso8601()) : writer.Null();
}

void IgnoreErrorIsoDateTimeConverter::Read(std::optional<Engine::DateTime>& date, Engine::JsonNode node) {
    date = node.IsText() ? Engine::DateTime::Parse(node.TextView()) : std::nullopt;
}

void UnixSecondsConverter::Write(Engine::JsonWriter& writer, const std::optional<Engine::DateTime>& date) {
    date ? writer.Value(date->WholeUnixSeconds()) : writer.Null();
}

void UnixSecondsConverter::Read(std::optional<Engine::DateTime>& date, Engine::JsonNode node) {
    date.reset();
    constexpr int64_t Latest = 253402300799;  // the last second of the year 9999
    if (!node.IsNull()) date = Engine::DateTime(node.AsInteger(0, Latest) * Engine::DateTime::TicksPerSecond);
}

}  // namespace Velmora::Services::Model
