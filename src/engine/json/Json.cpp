#include "engine/json/Json.h"

#include <charconv>
#include <cmath>

#include "engine/base/Text.h"
#include "engine/base/TypeName.h"

namespace Engine {
namespace {
thread_local TableReading* currentTable = nullptr;
}

TableReading::TableReading() : outer_(std::exchange(currentTable, this)) {}
TableReading::~TableReading() {
    currentTable = outer_;
}
TableReading* TableReading::Current() {
    return currentTable;
}
void TableReading::Refuse(JsonNode row, const std::exception& reason) {
    bool namesPlace = dynamic_cast<const JsonError*>(&reason);
    refusedRows_.push_back(namesPlace ? reason.what() : row.Error(reason.what()).what());
}
void TableReading::ReportUnknown(JsonNode member) {
    unknownMembers_.push_back(member.Path());
}

}  // namespace Engine

namespace Engine::Json {

void ExpectRows(JsonNode list, size_t count) {
    if (!count && list.Size()) throw list.Error("none of its rows can be used");
}

namespace {

// The field that a member fills. Members mostly come in the order of the fields, so the search starts at
// `next`.
const RecordField* FindField(const Record& record, std::string_view name, size_t& next) {
    const auto& fields = record.fields;
    for (size_t i = 0; i < fields.size(); ++i) {
        size_t index = next + i < fields.size() ? next + i : next + i - fields.size();
        if (fields[index].name == name) {
            next = index + 1 < fields.size() ? index + 1 : 0;
            return &fields[index];
        }
    }
    for (const RecordField& field : fields) {
        if (EqualWithoutCase(field.name, name)) return &field;
    }
    return nullptr;
}

void CheckRange(Limits range, JsonNode member) {
    if (range.min == -INFINITY && range.max == INFINITY) return;
    double number = member.AsDouble();
    if (number >= range.min && number <= range.max) return;
    std::string expected = range.max == INFINITY ? fmt::format("{} or more", range.min)
                                                 : fmt::format("{} to {}", range.min, range.max);
    throw member.Error(fmt::format("expected {}, found {}", expected, number));
}

bool IsWritten(const RecordField& field, const void* member, const JsonStyle& style) {
    if (field.condition && !field.condition(member)) return false;
    if (!style.leaveOutNull && !(field.options & (LeaveOutNull | LeaveOutEmpty))) return true;
    Content content = field.type->content(member);
    return content == Content::Something || (content == Content::Empty && !(field.options & LeaveOutEmpty));
}

std::optional<int64_t> ValueNamed(std::string_view name, const EnumTable* table) {
    if (table) {
        if (auto value = table->ValueOf(name)) return value;
        for (const auto& entry : table->Entries()) {
            if (EqualWithoutCase(entry.name, name)) return entry.value;
        }
    }
    int64_t number = 0;
    auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
    if (error != std::errc() || end != name.data() + name.size()) return std::nullopt;
    return number;
}

}  // namespace

void WriteRecord(const Record& record, const void* object, JsonWriter& writer, bool withTypeName) {
    writer.BeginObject();
    if (withTypeName) writer.Name("$type").Value(FullTypeName(*record.type));
    for (const RecordField& field : record.fields) {
        const void* member = static_cast<const char*>(object) + field.offset;
        if (!IsWritten(field, member, writer.Style())) continue;
        writer.Name(field.name);
        field.type->write(member, writer, field.options);
    }
    writer.EndObject();
}

void ReadRecord(const Record& record, void* object, JsonNode node, const JsonStyle& style) {
    if (!node.IsObject()) throw node.Unexpected("an object");
    size_t next = 0;
    for (JsonNode member : node) {
        const RecordField* field = FindField(record, member.Name(), next);
        if (!field) {
            if (style.typeNames && member.Name() == "$type" && !NamesType(member, *record.type)) {
                throw member.Error(
                    fmt::format("names a type that does not fit a {}", ShortTypeName(*record.type)));
            }
            if (member.Name() != "$type" && currentTable) currentTable->ReportUnknown(member);
            continue;
        }
        if ((field->options & WriteOnly) || (style.nullIsMissing && member.IsNull())) continue;
        CheckRange(field->range, member);
        field->type->read(static_cast<char*>(object) + field->offset, member, style);
    }
    if (record.onDeserialized) record.onDeserialized(object);
}

bool NamesType(JsonNode typeName, const std::type_info& type) {
    std::string_view name = typeName.TextView();
    return name.substr(0, name.find(',')) == FullTypeName(type);
}

void ThrowUnlisted(const std::type_info& type, const std::type_info& declared) {
    throw JsonError(
        "", fmt::format("{} is not among the JsonTypes of {}", FullTypeName(type), FullTypeName(declared)));
}

void WriteEnum(int64_t value, const EnumTable* table, JsonWriter& writer, uint8_t options) {
    bool asName = (options & AsName) || (writer.Style().enumsAsNames && !(options & AsNumber));
    std::string_view name = asName && table ? table->NameOf(value) : std::string_view();
    name.empty() ? writer.Value(value) : writer.Value(name);
}

int64_t ReadEnum(JsonNode node, const EnumTable* table, int64_t min, int64_t max) {
    if (node.IsText()) return EnumKey(node.TextView(), table, node, min, max);
    int64_t value = node.AsInteger(min, max);
    if (currentTable && table && table->NameOf(value).empty())
        throw node.Error(fmt::format("there is no value {}", value));
    return value;
}

int64_t EnumKey(std::string_view name, const EnumTable* table, JsonNode node, int64_t min, int64_t max) {
    auto value = ValueNamed(name, table);
    if (!value) throw node.Error(fmt::format("there is no value \"{}\"", name.substr(0, 60)));
    if (*value < min || *value > max) throw node.Error("the number is out of range");
    return *value;
}

void WriteDate(DateTime value, JsonWriter& writer, uint8_t options) {
    (options & AsUnixSeconds) ? writer.Value(value.WholeUnixSeconds()) : writer.Value(value.ToIso8601());
}

DateTime ReadDate(JsonNode node) {
    if (node.IsText()) {
        if (auto date = DateTime::Parse(node.TextView())) return *date;
    }
    constexpr int64_t Latest = 253402300799;  // the last second of the year 9999
    if (node.IsNumber() || node.IsText()) {
        try {
            return DateTime(node.AsInteger(-62135596800, Latest) * DateTime::TicksPerSecond);
        } catch (const JsonError&) {
        }
    }
    throw node.Error("expected a date");
}

void Codec<Curve>::Write(const Curve& curve, JsonWriter& writer, uint8_t) {
    writer.BeginArray();
    for (const Keyframe& key : curve.Keys()) {
        writer.BeginArray()
            .Value(key.time)
            .Value(key.value)
            .Value(key.inTangent)
            .Value(key.outTangent)
            .EndArray();
    }
    writer.EndArray();
}

void Codec<Curve>::Read(Curve& curve, JsonNode node, const JsonStyle&) {
    if (!node.IsNull() && !node.IsArray()) throw node.Unexpected("a list of keys");
    std::vector<Keyframe> keys;
    bool hasSlopes = false;
    for (JsonNode key : node) {
        if (key.Size() != 2 && key.Size() != 4)
            throw key.Unexpected("[time, value] or [time, value, inTangent, outTangent]");
        hasSlopes |= key.Size() == 4;
        keys.push_back({key[0].AsFloat(), key[1].AsFloat(), key[2].IsNull() ? 0 : key[2].AsFloat(),
                        key[3].IsNull() ? 0 : key[3].AsFloat()});
        if (keys.size() > 1 && keys.back().time <= keys[keys.size() - 2].time)
            throw key.Error("expected a later time than the key before");
    }
    curve = hasSlopes ? Curve(std::move(keys)) : Curve::Through(std::move(keys));
}

}  // namespace Engine::Json
