#include "bake/ContentFile.h"

#include <fstream>

namespace Bake {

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

}  // namespace

Json ReadContentFolder(const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() == ".json") files.push_back(entry.path());
    }
    std::ranges::sort(files);

    Json all = Json::object();
    for (const auto& file : files) {
        std::ifstream stream(file);
        try {
            const Json json = Json::parse(stream, nullptr, true, true);
            for (const auto& [name, entry] : json.items()) {
                if (all.contains(name))
                    throw std::runtime_error(fmt::format("{} was described before", name));
                all[name] = entry;
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
        }
    }
    return all;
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
