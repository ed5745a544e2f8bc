// Reading what designers write: a folder of JSON files whose members are named things. Comments are allowed.
// Every error names the file or folder, the entry and the field.
#pragma once

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/base/Math.h"

namespace Bake {

using Json = nlohmann::ordered_json;

// All members of all files; a name may be used only once.
Json ReadContentFolder(const std::filesystem::path& folder);

// One entry, with what it takes over from the entry that it is "like".
Json ResolveLike(const Json& all, const std::string& name);

// Calls `read(name, entry)` for every entry and says which one was at fault. Names that start with an
// underscore are only there for others to be like.
template <class Read>
void ForEachEntry(const std::filesystem::path& folder, Read read) {
    const Json all = ReadContentFolder(folder);
    for (const auto& [name, json] : all.items()) {
        if (name.starts_with('_')) continue;
        try {
            read(name, ResolveLike(all, name));
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}: {}", folder.string(), name, error.what()));
        }
    }
}

Engine::Color ColourFrom(const Json& json);  // "#FF8800"
Engine::Vec2 PairFrom(const Json& json);     // [0.5, 0.25]
[[noreturn]] void UnknownField(const std::string& field);

}  // namespace Bake
