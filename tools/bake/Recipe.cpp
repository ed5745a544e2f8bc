#include "bake/Recipe.h"

namespace Bake {

namespace {

constexpr std::array<std::pair<std::string_view, Look>, 6> Looks{{{"happy", Look::Happy},
                                                                  {"smile", Look::Smile},
                                                                  {"joy", Look::Joy},
                                                                  {"wink", Look::Wink},
                                                                  {"tongue", Look::Tongue},
                                                                  {"eyes", Look::Eyes}}};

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

std::optional<FacePlan> FaceFrom(const Json& json, const std::string& name) {
    if (json.is_boolean() && !json.get<bool>()) return std::nullopt;
    FacePlan face{LookFor(name)};
    if (!json.is_object()) return face;
    for (const auto& [field, value] : json.items()) {
        if (field == "look")
            face.look = LookFrom(value.get<std::string>());
        else if (field == "at")
            face.at = PairFrom(value);
        else if (field == "size")
            face.size = value.get<float>();
        else if (field == "from")
            face.from = value.get<float>();
        else if (field == "turn")
            face.turn = value.get<float>();
        else
            UnknownField(field);
    }
    return face;
}

// A solid's colours may be names, so that kinds that differ only by colour share its shapes.
Json WithColours(Json part, const Json& recipe) {
    if (part.is_string()) {
        const auto colours = recipe.find("colours");
        const auto name = part.get<std::string>();
        return colours != recipe.end() && colours->contains(name) ? colours->at(name) : part;
    }
    if (part.is_structured()) {
        for (Json& inner : part) inner = WithColours(inner, recipe);
    }
    return part;
}

Json AllParts(const Json& recipe) {
    Json parts = recipe.at("solid");
    for (const Json& part : recipe.value("also", Json::array())) parts.push_back(part);
    return parts;
}

Vec3 PoseFrom(const Json& recipe) {
    const auto pose = recipe.value("pose", std::array<float, 3>{});
    return {pose[0], pose[1], pose[2]};
}

Recipe RecipeFrom(const std::string& name, const Json& json) {
    Recipe recipe;
    recipe.name = name;
    if (name.ends_with("Smile")) recipe.face = FacePlan{LookFor(name)};
    for (const auto& [field, value] : json.items()) {
        if (field == "picture")
            recipe.picture = value.get<std::string>();
        else if (field == "solid") {
            recipe.solid = Solid::FromJson(WithColours(AllParts(json), json), PoseFrom(json));
            recipe.tilt = PoseFrom(json).x;
        } else if (field == "also" || field == "colours" || field == "pose")
            continue;  // read with the solid
        else if (field == "recolour")
            recipe.recolour = RecolourFrom(value);
        else if (field == "light")
            recipe.light = value.get<float>();
        else if (field == "vivid")
            recipe.vivid = value.get<float>();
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
            UnknownField(field);
    }
    return recipe;
}

}  // namespace

std::vector<Recolour> RecolourFrom(const Json& json) {
    std::vector<Recolour> list;
    for (const Json& entry : json) {
        list.push_back(
            {ColourFrom(entry.at("from")), ColourFrom(entry.at("to")), entry.value("reach", 180.0f)});
    }
    return list;
}

std::vector<Recipe> ReadRecipes(const std::filesystem::path& folder) {
    std::vector<Recipe> recipes;
    ForEachEntry(folder, [&](const std::string& name, const Json& json) {
        recipes.push_back(RecipeFrom(name, json));
    });
    return recipes;
}

}  // namespace Bake
