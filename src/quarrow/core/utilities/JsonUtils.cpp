#include "quarrow/core/utilities/JsonUtils.h"

#include "engine/json/JsonWriter.h"

namespace Infrastructure {
namespace JsonUtils {

std::string CreateValue(std::string_view key, std::string_view value, bool isAddQuotesToValue) {
    std::string json = fmt::format("\"{}\":", key);
    if (isAddQuotesToValue) {
        json += '"';
        Engine::JsonWriter::Escape(json, value);
        json += '"';
    } else {
        json += value;
    }
    return json + ',';
}

std::string CreateValue(std::string_view key, int32_t value) {
    return CreateValue(key, std::to_string(value), false);
}
std::string CreateValue(std::string_view key, double value) {
    return CreateValue(key, std::isfinite(value) ? fmt::format("{:.2f}", value) : "null", false);
}

void AppendLast(std::string& json, char closing, char removedSeparator) {
    if (json.ends_with(removedSeparator)) json.pop_back();
    json += closing;
}

}  // namespace JsonUtils

template <int Decimals>
void ShortFloatJson<Decimals>::Write(Engine::JsonWriter& json, float value) {
    std::string digits = fmt::format("{:.{}f}", value, Decimals);
    digits.erase(digits.find_last_not_of('0') + 1);
    if (digits.ends_with('.')) digits.pop_back();
    json.Raw(digits == "-0" ? "0" : digits);
}

template <int Decimals>
void ShortFloatJson<Decimals>::Read(float& value, Engine::JsonNode node) {
    value = node.AsFloat();
}

template struct ShortFloatJson<2>;
template struct ShortFloatJson<4>;

}  // namespace Infrastructure
