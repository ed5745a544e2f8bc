#include "bake/Recipe.h"

#include <fstream>
#include <nlohmann/json.hpp>

namespace Bake {

namespace {

using Json = nlohmann::ordered_json;

constexpr std::array<std::pair<std::string_view, Look>, 5> Looks{{{"happy", Look::Happy},
                                                                  {"smile", Look::Smile},
                                                                  {"joy", Look::Joy},
                                                                  {"wink", Look::Wink},
                                                                  {"tongue", Look::Tongue}}};

Color ColourFrom(const Json& json) {
    const std::string text = json.get<std::string>();
    if (text.size() != 7 || text[0] != '#')
        throw std::runtime_error(fmt::format("'{}' is no colour like #FF8800", text));
    return Color::Rgb(static_cast<uint32_t>(std::stoul(text.substr(1), nullptr, 16)));
}

Vec2 PairFrom(const Json& json) {
    return {json.at(0).get<float>(), json.at(1).get<float>()};
}

Look LookFrom(const std::string& name) {
    for (const auto& [known, look] : Looks) {
        if (known == name) return look;
    }
    throw std::runtime_error(fmt::format("no face looks '{}'", name));
}

// Kinds that leave the choice to the tool get different looks, always the same for the same name.
Look LookFor(const std::string& name) {
    uint32_t sum = 0;
    for (char c : name) sum = sum * 31 + static_cast<uint8_t>(c);
    constexpr std::array<Look, 8> Mix{Look::Happy, Look::Happy, Look::Smile, Look::Joy,
                                      Look::Happy, Look::Smile, Look::Wink,  Look::Tongue};
    return Mix[(sum >> 3) % Mix.size()];
}

std::vector<Recolour> RecolourFrom(const Json& json) {
    std::vector<Recolour> list;
    for (const Json& entry : json) {
        list.push_back(
            {ColourFrom(entry.at("from")), ColourFrom(entry.at("to")), entry.value("reach", 180.0f)});
    }
    return list;
}

std::optional<FaceRecipe> FaceFrom(const Json& json, const std::string& name) {
    if (json.is_boolean() && !json.get<bool>()) return std::nullopt;
    FaceRecipe face{LookFor(name)};
    if (!json.is_object()) return face;
    for (const auto& [field, value] : json.items()) {
        if (field == "look")
            face.look = LookFrom(value.get<std::string>());
        else if (field == "at")
            face.at = PairFrom(value);
        else if (field == "size")
            face.size = value.get<float>();
        else if (field == "turn")
            face.turn = value.get<float>();
        else
            throw std::runtime_error(fmt::format("a face has no field '{}'", field));
    }
    return face;
}

Recipe RecipeFrom(const std::string& name, const Json& json) {
    Recipe recipe;
    recipe.name = name;
    if (name.ends_with("Smile")) recipe.face = FaceRecipe{LookFor(name)};
    for (const auto& [field, value] : json.items()) {
        if (field == "picture")
            recipe.picture = value.get<std::string>();
        else if (field == "recolour")
            recipe.recolour = RecolourFrom(value);
        else if (field == "crop")
            recipe.crop = value.get<std::array<float, 4>>();
        else if (field == "turn")
            recipe.turn = value.get<float>();
        else if (field == "plump")
            recipe.cushion.plumpness = value.get<float>();
        else if (field == "thickness")
            recipe.cushion.thickness = value.get<float>();
        else if (field == "face")
            recipe.face = FaceFrom(value, name);
        else if (field == "size")
            recipe.size = value.get<float>();
        else
            throw std::runtime_error(fmt::format("there is no field '{}'", field));
    }
    return recipe;
}

// Fills in what a kind takes over from the one that it is like.
Json Resolve(const Json& all, const std::string& name, int depth = 0) {
    if (depth > 8) throw std::runtime_error("'like' goes round in a circle");
    if (!all.contains(name)) throw std::runtime_error(fmt::format("there is no kind '{}' to be like", name));
    const Json& own = all.at(name);
    if (!own.contains("like")) return own;
    Json full = Resolve(all, own.at("like").get<std::string>(), depth + 1);
    for (const auto& [field, value] : own.items()) {
        if (field != "like") full[field] = value;
    }
    return full;
}

}  // namespace

std::vector<Recipe> ReadRecipes(const std::filesystem::path& folder) {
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
            for (const auto& [name, recipe] : json.items()) {
                if (all.contains(name))
                    throw std::runtime_error(fmt::format("{} was described before", name));
                all[name] = recipe;
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
        }
    }

    std::vector<Recipe> recipes;
    for (const auto& [name, json] : all.items()) {
        try {
            recipes.push_back(RecipeFrom(name, Resolve(all, name)));
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}: {}", folder.string(), name, error.what()));
        }
    }
    return recipes;
}

}  // namespace Bake
