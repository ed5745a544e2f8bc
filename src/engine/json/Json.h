// Turns records into JSON text and back, by the one list of their fields (JsonFields.h).
//
//     LevelRow row = FromJson<LevelRow>(text);            // throws JsonError with the place
//     std::string text = ToJson(row, JsonStyle::Shared);
//     PopulateJson(text, row);                             // into an existing object
//
// What is read: a missing member keeps the constructor's value, unknown members are passed over, names that
// differ only in letter case fit, null makes a text, list or record a new one and is an error for numbers,
// flags, enumerations and dates. An optional or a pointer is empty for null and for an empty text. Lists are
// replaced, records inside records are read in place.
//
// Reading passes over members that no record knows, and one value that doesn't fit refuses the whole text;
// TableReading is for tables, where both would be too much.
//
// Members may be flags, numbers, texts, enumerations, DateTime, vectors, colours and curves, records,
// JsonValue, lists, sets and arrays, maps, pairs, optionals, unique and shared pointers of all these, and
// classes that write themselves
// (`void WriteJson(JsonWriter&) const`, `void ReadJson(JsonNode)`).
#pragma once

#include <array>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/base/OrderedMap.h"
#include "engine/json/JsonFields.h"
#include "engine/json/JsonValue.h"
#include "engine/json/JsonWriter.h"

namespace Engine {

// While it lives, what is read is a table, written by hand and perhaps for a newer build. A row (a record in
// a list or map) that doesn't fit is left out and the others are read; a list that loses all its rows doesn't
// fit itself. An enumeration takes no number that it has no name for. The innermost counts.
class TableReading {
public:
    TableReading();
    ~TableReading();
    TableReading(const TableReading&) = delete;
    TableReading& operator=(const TableReading&) = delete;

    // Why each row was left out: "datas[0].hour: expected 0 to 23, found 24".
    const std::vector<std::string>& RefusedRows() const { return refusedRows_; }
    // The paths of members that no record knows.
    const std::vector<std::string>& UnknownMembers() const { return unknownMembers_; }

    // For the readers. Null when something else than a table is read.
    static TableReading* Current();
    void Refuse(JsonNode row, const std::exception& reason);
    void ReportUnknown(JsonNode member);

private:
    TableReading* outer_;
    std::vector<std::string> refusedRows_, unknownMembers_;
};

namespace Json {

// How one type of member is written and read, behind plain function pointers: the walk over a record's fields
// is compiled once, not once a record.
enum class Content : uint8_t { Something, Empty, Null };
struct MemberType {
    void (*write)(const void* member, JsonWriter& writer, uint8_t options);
    void (*read)(void* member, JsonNode node, const JsonStyle& style);
    Content (*content)(const void* member);
};

struct RecordField {
    std::string_view name;
    ptrdiff_t offset;
    const MemberType* type;
    bool (*condition)(const void* member);
    uint8_t options;
    Limits range;
};

struct Record {
    const std::type_info* type;
    std::vector<RecordField> fields;
    void (*onDeserialized)(void* object) = nullptr;
};

void WriteRecord(const Record& record, const void* object, JsonWriter& writer, bool withTypeName = false);
void ReadRecord(const Record& record, void* object, JsonNode node, const JsonStyle& style);
// Whether "$type" of the node names the type; an assembly after a comma does not count.
bool NamesType(JsonNode typeName, const std::type_info& type);
[[noreturn]] void ThrowUnlisted(const std::type_info& type, const std::type_info& declared);

void WriteEnum(int64_t value, const EnumTable* table, JsonWriter& writer, uint8_t options);
int64_t ReadEnum(JsonNode node, const EnumTable* table, int64_t min, int64_t max);
int64_t EnumKey(std::string_view name, const EnumTable* table, JsonNode node, int64_t min, int64_t max);
void WriteDate(DateTime value, JsonWriter& writer, uint8_t options);
DateTime ReadDate(JsonNode node);

template <class T>
const Record& RecordOf();

template <class T, template <class...> class Template>
inline constexpr bool IsA = false;
template <class... Args, template <class...> class Template>
inline constexpr bool IsA<Template<Args...>, Template> = true;

template <class T>
concept MapType = IsA<T, std::map> || IsA<T, std::unordered_map> || IsA<T, OrderedMap>;
template <class T>
concept PointerType = IsA<T, std::unique_ptr> || IsA<T, std::shared_ptr>;
template <class T>
concept ListType = IsA<T, std::vector> || IsA<T, std::set>;
template <class T>
concept SelfWritten = requires(T value, const T constant, JsonWriter writer, JsonNode node) {
    constant.WriteJson(writer);
    value.ReadJson(node);
};

// Whether the row was read. Outside of tables one that doesn't fit throws.
template <class Read>
bool ReadRow(JsonNode row, Read read) {
    try {
        read();
        return true;
    } catch (const std::exception& reason) {
        TableReading* table = TableReading::Current();
        if (!table) throw;
        table->Refuse(row, reason);
        return false;
    }
}
// `count` is what is left of the list.
void ExpectRows(JsonNode list, size_t count);

template <class T>
struct Codec;

template <class T>
void Write(const T& value, JsonWriter& writer, uint8_t options = 0) {
    Codec<T>::Write(value, writer, options);
}
template <class T>
void Read(T& value, JsonNode node, const JsonStyle& style) {
    Codec<T>::Read(value, node, style);
}

template <>
struct Codec<bool> {
    static void Write(bool value, JsonWriter& writer, uint8_t) { writer.Value(value); }
    static void Read(bool& value, JsonNode node, const JsonStyle&) { value = node.AsBool(); }
};

template <std::integral T>
struct Codec<T> {
    static void Write(T value, JsonWriter& writer, uint8_t) { writer.Value(value); }
    static void Read(T& value, JsonNode node, const JsonStyle&) {
        if constexpr (sizeof(T) == 8 && std::is_unsigned_v<T>) {
            value = node.AsUInt64();
        } else {
            value =
                static_cast<T>(node.AsInteger(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
        }
    }
};

template <>
struct Codec<double> {
    static void Write(double value, JsonWriter& writer, uint8_t) { writer.Value(value); }
    static void Read(double& value, JsonNode node, const JsonStyle&) { value = node.AsDouble(); }
};

template <>
struct Codec<float> {
    static void Write(float value, JsonWriter& writer, uint8_t) { writer.Value(value); }
    static void Read(float& value, JsonNode node, const JsonStyle&) { value = node.AsFloat(); }
};

template <>
struct Codec<std::string> {
    static void Write(const std::string& value, JsonWriter& writer, uint8_t) {
        writer.Value(std::string_view(value));
    }
    static void Read(std::string& value, JsonNode node, const JsonStyle&) {
        value = node.IsNull() ? std::string() : node.AsText();
    }
};

template <class T>
    requires std::is_enum_v<T>
struct Codec<T> {
    using Number = std::underlying_type_t<T>;
    static constexpr int64_t Min = static_cast<int64_t>(std::numeric_limits<Number>::min());
    static constexpr int64_t Max =
        sizeof(Number) == 8 ? INT64_MAX : static_cast<int64_t>(std::numeric_limits<Number>::max());

    static const EnumTable* Table() {
        if constexpr (NamedEnum<T>) return &TableOf<T>();
        return nullptr;
    }
    static void Write(T value, JsonWriter& writer, uint8_t options) {
        WriteEnum(static_cast<int64_t>(value), Table(), writer, options);
    }
    static void Read(T& value, JsonNode node, const JsonStyle&) {
        value = static_cast<T>(ReadEnum(node, Table(), Min, Max));
    }
};

template <>
struct Codec<DateTime> {
    static void Write(DateTime value, JsonWriter& writer, uint8_t options) {
        WriteDate(value, writer, options);
    }
    static void Read(DateTime& value, JsonNode node, const JsonStyle&) { value = ReadDate(node); }
};

template <>
struct Codec<Curve> {
    static void Write(const Curve& curve, JsonWriter& writer, uint8_t);
    static void Read(Curve& curve, JsonNode node, const JsonStyle&);
};

template <>
struct Codec<JsonValue> {
    static void Write(const JsonValue& value, JsonWriter& writer, uint8_t) {
        writer.Value(static_cast<JsonNode>(value));
    }
    static void Read(JsonValue& value, JsonNode node, const JsonStyle&) { value = JsonValue(node); }
};

template <SelfWritten T>
struct Codec<T> {
    static void Write(const T& value, JsonWriter& writer, uint8_t) { value.WriteJson(writer); }
    static void Read(T& value, JsonNode node, const JsonStyle&) { value.ReadJson(node); }
};

template <JsonRecordType T>
    requires(!SelfWritten<T>)
struct Codec<T> {
    static void Write(const T& value, JsonWriter& writer, uint8_t) {
        WriteRecord(RecordOf<T>(), &value, writer);
    }
    static void Read(T& value, JsonNode node, const JsonStyle& style) {
        if (node.IsNull()) {
            if constexpr (std::is_move_assignable_v<T>) value = T();
        } else {
            ReadRecord(RecordOf<T>(), &value, node, style);
        }
    }
};

template <ListType T>
struct Codec<T> {
    static void Write(const T& list, JsonWriter& writer, uint8_t options) {
        writer.BeginArray();
        for (const auto& element : list) Json::Write<typename T::value_type>(element, writer, options);
        writer.EndArray();
    }
    static void Read(T& list, JsonNode node, const JsonStyle& style) {
        if (!node.IsNull() && !node.IsArray()) throw node.Unexpected("a list");
        list.clear();
        if constexpr (IsA<T, std::vector>) list.reserve(node.Size());
        for (JsonNode element : node) {
            typename T::value_type value{};
            if constexpr (JsonRecordType<typename T::value_type>) {
                if (!ReadRow(element, [&] { Json::Read(value, element, style); })) continue;
            } else {
                Json::Read(value, element, style);
            }
            list.insert(list.end(), std::move(value));
        }
        ExpectRows(node, list.size());
    }
};

template <class E, size_t Count>
struct Codec<std::array<E, Count>> {
    static void Write(const std::array<E, Count>& list, JsonWriter& writer, uint8_t options) {
        writer.BeginArray();
        for (const E& element : list) Json::Write(element, writer, options);
        writer.EndArray();
    }
    static void Read(std::array<E, Count>& list, JsonNode node, const JsonStyle& style) {
        if (!node.IsArray() || node.Size() != Count)
            throw node.Unexpected(fmt::format("a list of {}", Count));
        auto next = list.begin();
        for (JsonNode element : node) Json::Read(*next++, element, style);
    }
};

template <class A, class B>
struct Codec<std::pair<A, B>> {
    static void Write(const std::pair<A, B>& pair, JsonWriter& writer, uint8_t options) {
        writer.BeginObject().Name("Item1");
        Json::Write(pair.first, writer, options);
        writer.Name("Item2");
        Json::Write(pair.second, writer, options);
        writer.EndObject();
    }
    static void Read(std::pair<A, B>& pair, JsonNode node, const JsonStyle& style) {
        if (!node.IsObject()) throw node.Unexpected("an object");
        if (JsonNode first = node["Item1"]; !first.IsNull()) Json::Read(pair.first, first, style);
        if (JsonNode second = node["Item2"]; !second.IsNull()) Json::Read(pair.second, second, style);
    }
};

// Keys are texts, whole numbers or the names of an enumeration.
template <MapType T>
struct Codec<T> {
    using Key = typename T::key_type;

    static void Write(const T& map, JsonWriter& writer, uint8_t options) {
        writer.BeginObject();
        for (const auto& [key, value] : map) {
            if constexpr (std::is_enum_v<Key>) {
                std::string_view name;
                if (auto* table = Codec<Key>::Table()) name = table->NameOf(static_cast<int64_t>(key));
                writer.Name(name.empty() ? std::to_string(static_cast<int64_t>(key)) : name);
            } else if constexpr (std::is_integral_v<Key>) {
                writer.Name(std::to_string(key));
            } else {
                writer.Name(key);
            }
            Json::Write(value, writer, options);
        }
        writer.EndObject();
    }
    static void Read(T& map, JsonNode node, const JsonStyle& style) {
        if (!node.IsNull() && !node.IsObject()) throw node.Unexpected("an object");
        map.clear();
        for (JsonNode member : node) {
            typename T::mapped_type value{};
            ReadRow(member, [&] {
                Json::Read(value, member, style);
                map.insert_or_assign(KeyOf(member), std::move(value));
            });
        }
        ExpectRows(node, map.size());
    }
    static Key KeyOf(JsonNode member) {
        if constexpr (std::is_enum_v<Key>) {
            return static_cast<Key>(
                EnumKey(member.Name(), Codec<Key>::Table(), member, Codec<Key>::Min, Codec<Key>::Max));
        } else if constexpr (std::is_integral_v<Key>) {
            return static_cast<Key>(EnumKey(member.Name(), nullptr, member,
                                            static_cast<int64_t>(std::numeric_limits<Key>::min()),
                                            static_cast<int64_t>(std::numeric_limits<Key>::max())));
        } else {
            return Key(member.Name());
        }
    }
};

template <class T>
struct Codec<std::optional<T>> {
    static void Write(const std::optional<T>& value, JsonWriter& writer, uint8_t options) {
        value ? Json::Write(*value, writer, options) : static_cast<void>(writer.Null());
    }
    static void Read(std::optional<T>& value, JsonNode node, const JsonStyle& style) {
        if (node.IsNull()) return value.reset();
        if (!value) value.emplace();
        Json::Read(*value, node, style);
    }
};

template <class T>
struct TypesBelow {
    template <class Function>
    static bool FindType(Function) {
        return false;
    }
};
template <class T>
    requires requires { typename T::JsonTypes; }
struct TypesBelow<T> {
    template <class Function, class... Types>
    static bool Any(JsonTypeList<Types...>, Function function) {
        return (function(static_cast<Types*>(nullptr)) || ...);
    }
    template <class Function>
    static bool FindType(Function function) {
        return Any(typename T::JsonTypes(), function);
    }
};

template <PointerType P>
struct Codec<P> {
    using T = typename P::element_type;

    static void Write(const P& pointer, JsonWriter& writer, uint8_t options) {
        if (!pointer) {
            writer.Null();
            return;
        }
        if constexpr (std::is_polymorphic_v<T>) {
            const T& value = *pointer;
            const std::type_info& type = typeid(value);
            if (type != typeid(T)) {
                bool written = TypesBelow<T>::FindType([&]<class D>(D*) {
                    if (type != typeid(D)) return false;
                    WriteRecord(RecordOf<D>(), static_cast<const D*>(&value), writer,
                                writer.Style().typeNames);
                    return true;
                });
                if (!written) ThrowUnlisted(type, typeid(T));
                return;
            }
        }
        Json::Write(*pointer, writer, options);
    }
    static void Read(P& pointer, JsonNode node, const JsonStyle& style) {
        if (node.IsNull()) return pointer.reset();
        if (style.typeNames) {
            JsonNode typeName = node["$type"];
            bool read = !typeName.IsNull() && TypesBelow<T>::FindType([&]<class D>(D*) {
                if (!NamesType(typeName, typeid(D))) return false;
                auto value = std::make_unique<D>();
                Json::Read(*value, node, style);
                pointer = std::move(value);
                return true;
            });
            if (read) return;
        }
        if constexpr (std::is_abstract_v<T>) {
            throw node.Error("its \"$type\" is missing or fits nothing that may stand here");
        } else {
            auto value = std::make_unique<T>();
            Json::Read(*value, node, style);
            pointer = std::move(value);
        }
    }
};

template <class T>
Content ContentOf(const T& value) {
    if constexpr (IsA<T, std::optional> || PointerType<T>) {
        return value ? Content::Something : Content::Null;
    } else if constexpr (std::is_same_v<T, JsonValue>) {
        return value.IsNull() ? Content::Null : Content::Something;
    } else if constexpr (std::is_arithmetic_v<T>) {
        return value != T() ? Content::Something : Content::Empty;
    } else if constexpr (requires { value.empty(); }) {
        return value.empty() ? Content::Empty : Content::Something;
    } else if constexpr (requires { value.HasValue(); }) {
        return value.HasValue() ? Content::Something : Content::Empty;
    } else {
        return Content::Something;
    }
}

template <class T, class Converter>
inline constexpr MemberType MemberTypeOf = {
    [](const void* member, JsonWriter& writer, uint8_t) {
        Converter::Write(writer, *static_cast<const T*>(member));
    },
    [](void* member, JsonNode node, const JsonStyle&) { Converter::Read(*static_cast<T*>(member), node); },
    [](const void* member) { return ContentOf(*static_cast<const T*>(member)); },
};
template <class T>
inline constexpr MemberType MemberTypeOf<T, Standard> = {
    [](const void* member, JsonWriter& writer, uint8_t options) {
        Json::Write(*static_cast<const T*>(member), writer, options);
    },
    [](void* member, JsonNode node, const JsonStyle& style) {
        Json::Read(*static_cast<T*>(member), node, style);
    },
    [](const void* member) { return ContentOf(*static_cast<const T*>(member)); },
};

// Collects a record's fields. Where a member lies is found by looking at it in storage that holds no object
// yet.
template <class T>
struct Collector {
    Record& record;

    template <class Part>
    static ptrdiff_t Distance(Part T::* member) {
        alignas(T) static char storage[sizeof(T)];
        const T* object = reinterpret_cast<const T*>(storage);
        return reinterpret_cast<const char*>(&(object->*member)) - storage;
    }
    template <class Parent>
    static ptrdiff_t DistanceOfBase() {
        alignas(T) static char storage[sizeof(T)];
        return reinterpret_cast<char*>(static_cast<Parent*>(reinterpret_cast<T*>(storage))) - storage;
    }

    template <class M, class Owner, class Converter, class Condition>
    void operator()(const FieldOf<M, Owner, Converter, Condition>& field) const {
        bool (*condition)(const void*) = nullptr;
        if constexpr (!std::is_same_v<Condition, Always>) {
            condition = [](const void* member) { return Condition()(*static_cast<const M*>(member)); };
        }
        record.fields.push_back({field.name, Distance<M>(field.member), &MemberTypeOf<M, Converter>,
                                 condition, field.options, field.range});
    }
    template <class Parent>
    void operator()(const BaseFields<Parent>&) const {
        for (RecordField field : RecordOf<Parent>().fields) {
            field.offset += DistanceOfBase<Parent>();
            record.fields.push_back(field);
        }
    }
};

template <class T>
const Record& RecordOf() {
    static const Record record = [] {
        Record made{&typeid(T), {}};
        FieldsOf<T>::Fields()(Collector<T>{made});
        if constexpr (requires(T value) { value.OnDeserialized(); }) {
            made.onDeserialized = [](void* object) { static_cast<T*>(object)->OnDeserialized(); };
        }
        return made;
    }();
    return record;
}

}  // namespace Json

// Into an existing object; what the text does not name stays.
template <class T>
void PopulateJson(JsonNode node, T& object, const JsonStyle& style = JsonStyle::Shared) {
    if constexpr (JsonRecordType<T>) {
        if (node.IsNull()) throw node.Unexpected("an object");
    }
    Json::Read(object, node, style);
}
template <class T>
void PopulateJson(std::string_view text, T& object, const JsonStyle& style = JsonStyle::Shared) {
    PopulateJson(static_cast<JsonNode>(JsonValue::Parse(text)), object, style);
}

template <class T>
T FromJson(JsonNode node, const JsonStyle& style = JsonStyle::Shared) {
    T value{};
    PopulateJson(node, value, style);
    return value;
}
template <class T>
T FromJson(std::string_view text, const JsonStyle& style = JsonStyle::Shared) {
    return FromJson<T>(static_cast<JsonNode>(JsonValue::Parse(text)), style);
}

template <class T>
std::string ToJson(const T& value, const JsonStyle& style = JsonStyle::Shared) {
    JsonWriter writer(style);
    Json::Write(value, writer);
    return writer.Take();
}

template <>
struct FieldsOf<Vec2> {
    static constexpr auto Fields() { return FieldList(Field("x", &Vec2::x), Field("y", &Vec2::y)); }
};
template <>
struct FieldsOf<Vec3> {
    static constexpr auto Fields() {
        return FieldList(Field("x", &Vec3::x), Field("y", &Vec3::y), Field("z", &Vec3::z));
    }
};
template <>
struct FieldsOf<Vec4> {
    static constexpr auto Fields() {
        return FieldList(Field("x", &Vec4::x), Field("y", &Vec4::y), Field("z", &Vec4::z),
                         Field("w", &Vec4::w));
    }
};
template <>
struct FieldsOf<Quat> {
    static constexpr auto Fields() {
        return FieldList(Field("x", &Quat::x), Field("y", &Quat::y), Field("z", &Quat::z),
                         Field("w", &Quat::w));
    }
};
template <>
struct FieldsOf<Color> {
    static constexpr auto Fields() {
        return FieldList(Field("r", &Color::r), Field("g", &Color::g), Field("b", &Color::b),
                         Field("a", &Color::a));
    }
};

}  // namespace Engine
