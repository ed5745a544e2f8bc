#include "engine/base/Enum.h"

#include <cstdlib>

namespace Engine {
namespace {

std::string_view Trim(std::string_view text) {
    size_t first = text.find_first_not_of(" \t\n");
    if (first == std::string_view::npos) return {};
    return text.substr(first, text.find_last_not_of(" \t\n") - first + 1);
}

}  // namespace

EnumTable::EnumTable(std::string_view declaration) {
    int64_t next = 0;
    while (!declaration.empty()) {
        size_t comma = declaration.find(',');
        std::string_view item = Trim(declaration.substr(0, comma));
        declaration = comma == std::string_view::npos ? std::string_view() : declaration.substr(comma + 1);
        if (item.empty()) continue;
        size_t equals = item.find('=');
        if (equals != std::string_view::npos) {
            next = std::strtoll(std::string(Trim(item.substr(equals + 1))).c_str(), nullptr, 0);
        }
        entries_.push_back({std::string(Trim(item.substr(0, equals))), next++});
    }
    for (size_t i = 0; i < entries_.size(); ++i) {
        byValue_.emplace(entries_[i].value, i);
        byName_.emplace(entries_[i].name, i);
    }
}

std::string_view EnumTable::NameOf(int64_t value) const {
    auto found = byValue_.find(value);
    return found == byValue_.end() ? std::string_view() : entries_[found->second].name;
}

std::optional<int64_t> EnumTable::ValueOf(std::string_view name) const {
    auto found = byName_.find(name);
    if (found == byName_.end()) return std::nullopt;
    return entries_[found->second].value;
}

}  // namespace Engine
