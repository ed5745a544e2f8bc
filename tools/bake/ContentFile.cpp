#include "bake/ContentFile.h"

#include <fstream>
#include <map>

namespace Bake {

namespace fs = std::filesystem;

namespace {

Json Resolve(const Json& all, const std::string& name, int depth) {
    if (depth > 8) throw std::runtime_error("'like' goes round in a circle");
    if (!all.contains(name)) throw std::runtime_error(fmt::format("there is no '{}' to be like", name));
    const Json& own = all.at(name);
    if (!own.contains("like")) return own;
    Json full = Resolve(all, own.at("like").get<std::string>(), depth + 1);
    for (const auto& [field, value] : own.items()) {
        if (field == "like") continue;
        if (value.is_object() && full.contains(field) && full[field].is_object())
            full[field].update(value);
        else
            full[field] = value;
    }
    return full;
}

// All members, and the file that each stands in.
Json ReadFiles(const fs::path& folder, std::map<std::string, std::string>& fileOf, Mistakes& mistakes) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".json") files.push_back(entry.path());
    }
    std::ranges::sort(files);

    Json all = Json::object();
    for (const fs::path& file : files) {
        mistakes.Catch(file.string(), [&] {
            // The parser itself keeps the last of two members with one name.
            auto takeName = [&](int depth, Json::parse_event_t event, const Json& parsed) {
                if (depth != 1 || event != Json::parse_event_t::key) return true;
                auto [other, isNew] = fileOf.emplace(parsed.get<std::string>(), file.string());
                if (!isNew)
                    mistakes.Add(fmt::format("{}: the name '{}' is taken: it stands in {} already",
                                             file.string(), other->first, other->second));
                return true;
            };
            std::ifstream stream(file);
            all.update(Json::parse(stream, takeName, true, true));
        });
    }
    return all;
}

}  // namespace

void Mistakes::Add(std::string text) {
    std::scoped_lock lock(mutex_);
    texts_.push_back(std::move(text));
}

void Mistakes::Catch(const std::string& where, const std::function<void()>& check) {
    try {
        check();
    } catch (const std::exception& error) {
        Add(fmt::format("{}: {}", where, error.what()));
    }
}

void Mistakes::Throw() {
    std::scoped_lock lock(mutex_);
    if (texts_.empty()) return;
    if (texts_.size() == 1) throw std::runtime_error(texts_[0]);
    std::ranges::sort(texts_);
    std::string list;
    for (const std::string& text : texts_) {
        list += "\n  ";
        // A list within moves in.
        for (char letter : text) list += letter == '\n' ? "\n  " : std::string(1, letter);
    }
    throw std::runtime_error(list);
}

std::vector<Entry> ReadEntries(const fs::path& folder, Mistakes& mistakes) {
    std::map<std::string, std::string> fileOf;
    const Json all = ReadFiles(folder, fileOf, mistakes);
    std::vector<Entry> entries;
    for (const auto& [name, json] : all.items()) {
        if (name.starts_with('_')) continue;
        const std::string& file = fileOf.at(name);
        const std::string where = file + ": " + name;
        mistakes.Catch(where, [&] {
            entries.push_back({name, ResolveLike(all, name), where, fs::path(file).stem().string()});
        });
    }
    return entries;
}

Json ResolveLike(const Json& all, const std::string& name) {
    return Resolve(all, name, 0);
}

Engine::Color ColourFrom(const Json& json) {
    const auto text = json.get<std::string>();
    if (text.size() != 7 || text[0] != '#' ||
        text.find_first_not_of("0123456789abcdefABCDEF", 1) != text.npos) {
        throw std::runtime_error(fmt::format("'{}' is no colour like #FF8800", text));
    }
    return Engine::Color::Rgb(static_cast<uint32_t>(std::stoul(text.substr(1), nullptr, 16)));
}

Engine::Vec2 PairFrom(const Json& json) {
    return {json.at(0).get<float>(), json.at(1).get<float>()};
}

void UnknownField(const std::string& field) {
    throw std::runtime_error(fmt::format("there is no field '{}'", field));
}

}  // namespace Bake
