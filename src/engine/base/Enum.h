// Enumerations that know their names, declared once:
//
//     ENGINE_ENUM(CurrencyType, int32_t, None = 0, Coins = 1, Life = 2);
//
// declares `enum class CurrencyType : int32_t` and serves logs, JSON, tables and analytics, which all write
// values by name. Values are whole-number literals or left out (one more than the value before).
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_map>
#include <vector>

namespace Engine {

class EnumTable {
public:
    struct Entry {
        std::string name;
        int64_t value;
    };

    // Reads the text between the braces of an enumeration.
    explicit EnumTable(std::string_view declaration);

    const std::vector<Entry>& Entries() const { return entries_; }
    // Empty when no entry has the value.
    std::string_view NameOf(int64_t value) const;
    std::optional<int64_t> ValueOf(std::string_view name) const;

private:
    std::vector<Entry> entries_;
    std::unordered_map<int64_t, size_t> byValue_;
    std::unordered_map<std::string_view, size_t> byName_;
};

#define ENGINE_ENUM(Name, Width, ...)             \
    enum class Name : Width { __VA_ARGS__ };      \
    constexpr const char* EnumDeclaration(Name) { \
        return #__VA_ARGS__;                      \
    }

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) { EnumDeclaration(e); };

template <NamedEnum E>
const EnumTable& TableOf() {
    static const EnumTable table(EnumDeclaration(E{}));
    return table;
}

// The value's name, or its number for a value that has none.
template <NamedEnum E>
std::string EnumName(E value) {
    std::string_view name = TableOf<E>().NameOf(static_cast<int64_t>(value));
    return name.empty() ? std::to_string(static_cast<int64_t>(value)) : std::string(name);
}

template <NamedEnum E>
std::optional<E> EnumFromName(std::string_view name) {
    if (auto value = TableOf<E>().ValueOf(name)) return static_cast<E>(*value);
    return std::nullopt;
}

// Every declared value, in order.
template <NamedEnum E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const auto& entry : TableOf<E>().Entries()) values.push_back(static_cast<E>(entry.value));
    return values;
}

}  // namespace Engine
