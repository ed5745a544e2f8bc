// JSON of the game's own: fragments for the extras of analytics events, and the vectors of level files, which
// keep few decimals and leave out what is next to nothing.
//
//     std::string extra = "{";
//     extra += JsonUtils::CreateValue("time_start", 90.0f);
//     extra += JsonUtils::CreateValue("winstreak_level", 2);
//     JsonUtils::AppendLast(extra, '}', ',');              // {"time_start":90.00,"winstreak_level":2}
#pragma once

#include <fmt/format.h>

#include <cmath>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Math.h"
#include "engine/json/JsonFields.h"

namespace Engine {
class JsonNode;
class JsonWriter;
}  // namespace Engine

namespace Infrastructure {

namespace JsonUtils {

// `"key":"value",` with the value escaped, or as it stands for JSON that the caller built.
std::string CreateValue(std::string_view key, std::string_view value, bool isAddQuotesToValue = true);
inline std::string CreateValue(std::string_view key, const char* value) {
    return CreateValue(key, std::string_view(value));
}
std::string CreateValue(std::string_view key, int32_t value);
// With two decimals; null when it is no number, as after a division by 0.
std::string CreateValue(std::string_view key, double value);

// The elements in one text, separated by commas; enumerations by name.
template <class T>
std::string CreateValue(std::string_view key, const std::vector<T>& list) {
    std::string joined;
    for (const T& element : list) {
        if (!joined.empty()) joined += ',';
        if constexpr (std::is_enum_v<T>) {
            joined += Engine::EnumName(element);
        } else {
            joined += fmt::format("{}", element);
        }
    }
    return CreateValue(key, joined);
}

// Closes what the fragments opened: takes the separator off the end when it is there and adds `closing`.
void AppendLast(std::string& json, char closing, char removedSeparator);

}  // namespace JsonUtils

// For `Using<Float2Json>()` on a field: at most that many decimals and no zeros at the end.
template <int Decimals>
struct ShortFloatJson {
    static void Write(Engine::JsonWriter& json, float value);
    static void Read(float& value, Engine::JsonNode node);
};
using Float2Json = ShortFloatJson<2>;
using Float4Json = ShortFloatJson<4>;

// A position, an angle in degrees or a scale inside level data. Components below `Min` are left out.
template <int Decimals>
struct SerializableVector {
    static constexpr float Min = Decimals == 2 ? 0.001f : 0.0001f;

    float x = 0;
    float y = 0;
    float z = 0;

    SerializableVector() = default;
    SerializableVector(float x, float y, float z) : x(x), y(y), z(z) {}
    SerializableVector(Engine::Vec3 vector) : x(vector.x), y(vector.y), z(vector.z) {}
    SerializableVector(Engine::Quat rotation) : SerializableVector(Engine::ToEuler(rotation)) {}

    Engine::Vec3 ToVector3() const { return {x, y, z}; }
    Engine::Quat ToQuaternion() const { return Engine::FromEuler({x, y, z}); }
    bool HasValue() const { return IsWorthWriting(x) || IsWorthWriting(y) || IsWorthWriting(z); }
    SerializableVector operator*(float factor) const { return {x * factor, y * factor, z * factor}; }
    bool operator==(const SerializableVector&) const = default;

    static constexpr auto Fields() {
        using Engine::Field;
        auto number = Engine::Using<ShortFloatJson<Decimals>>();
        auto present = Engine::WriteIf([](float value) { return IsWorthWriting(value); });
        return Engine::FieldList(Field("x", &SerializableVector::x, number, present),
                                 Field("y", &SerializableVector::y, number, present),
                                 Field("z", &SerializableVector::z, number, present));
    }

private:
    // JSON has no endless numbers, and no place on a table is that far away.
    static bool IsWorthWriting(float value) { return std::isfinite(value) && std::abs(value) >= Min; }
};
using SerializableVector3 = SerializableVector<2>;
using SerializableVector3F4 = SerializableVector<4>;

}  // namespace Infrastructure
