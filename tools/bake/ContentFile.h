// Reading what designers write: a folder of JSON files whose members are named things. Comments are allowed.
// Every error names the file, the entry and the field, and a designer reads all of them at once.
#pragma once

#include <filesystem>
#include <functional>
#include <mutex>
#include <nlohmann/json.hpp>

#include "engine/base/Math.h"

namespace Bake {

using Json = nlohmann::ordered_json;

// What is wrong in many places; any thread may add to it.
class Mistakes {
public:
    void Add(std::string text);
    // Runs `check` and adds what it throws, with `where` before it.
    void Catch(const std::string& where, const std::function<void()>& check);
    // Throws all of them together, if there are any.
    void Throw();

private:
    std::mutex mutex_;
    std::vector<std::string> texts_;
};

// One entry, with what it takes over from the entry that it is "like".
Json ResolveLike(const Json& all, const std::string& name);

struct Entry {
    std::string name;
    Json json;
    std::string where;  // file and name
    std::string file;   // without its ending
};

// Every entry that can be read, with all that it takes over, file by file. A name may be used only once; those that
// start with an underscore are only there for others to be like.
std::vector<Entry> ReadEntries(const std::filesystem::path& folder, Mistakes& mistakes);

// Calls `read(name, entry)` for every entry.
template <class Read>
void ForEachEntry(const std::filesystem::path& folder, Read read) {
    Mistakes mistakes;
    for (const Entry& entry : ReadEntries(folder, mistakes))
        mistakes.Catch(entry.where, [&] { read(entry.name, entry.json); });
    mistakes.Throw();
}

Engine::Color ColourFrom(const Json& json);  // "#FF8800"
Engine::Vec2 PairFrom(const Json& json);     // [0.5, 0.25]
[[noreturn]] void UnknownField(const std::string& field);

}  // namespace Bake
