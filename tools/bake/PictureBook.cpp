#include "bake/PictureBook.h"

#include "bake/ContentFile.h"
#include "bake/Recipe.h"

namespace Bake {

namespace {

PictureLayer LayerFrom(const Json& json) {
    PictureLayer layer;
    for (const auto& [field, value] : json.items()) {
        if (field == "picture") {
            layer.picture = value.get<std::string>();
        } else if (field == "disc") {
            layer.disc = {ColourFrom(value.at(0)), ColourFrom(value.at(1))};
        } else if (field == "paint") {
            layer.paint = ColourFrom(value);
        } else if (field == "recolour") {
            layer.recolour = RecolourFrom(value);
        } else if (field == "at") {
            layer.at = PairFrom(value);
        } else if (field == "size") {
            layer.size = value.get<float>();
        } else if (field == "height") {
            layer.height = value.get<float>();
        } else if (field == "turn") {
            layer.turn = value.get<float>();
        } else {
            UnknownField(field);
        }
    }
    return layer;
}

// A text is short for one whole picture.
std::vector<PictureLayer> LayersFrom(const Json& json) {
    if (json.is_string()) return {PictureLayer{json.get<std::string>()}};
    if (json.is_object()) return {LayerFrom(json)};
    std::vector<PictureLayer> layers;
    for (const Json& layer : json) layers.push_back(LayerFrom(layer));
    return layers;
}

Picture Disc(const PictureLayer& layer) {
    Picture picture(PictureBook::Size, PictureBook::Size);
    const Vec2 radius = 0.5f * PictureBook::Size * Vec2(1, layer.height);
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            const Vec2 offset = Vec2(x, y) + 0.5f - 0.5f * Vec2(PictureBook::Size);
            const float outside = (glm::length(offset / radius) - 1.0f) * radius.y;
            const float down = 0.5f + 0.5f * offset.y / radius.y;
            const Color colour = Lerp(layer.disc->first, layer.disc->second, std::clamp(down, 0.0f, 1.0f));
            BlendPixel(picture.At(x, y), {colour.r, colour.g, colour.b},
                       std::clamp(0.5f - outside, 0.0f, 1.0f));
        }
    }
    return picture;
}

}  // namespace

PictureBook::PictureBook(const std::filesystem::path& recipes, const std::filesystem::path& installed)
    : installed_(installed.string()) {
    Mistakes mistakes;
    for (const Entry& entry : ReadEntries(recipes, mistakes)) {
        mistakes.Catch(entry.where, [&] {
            composed_[entry.name] = LayersFrom(entry.json);
            if (files_.empty() || files_.back().name != entry.file) files_.push_back({entry.file, {}});
            files_.back().pictures.push_back(entry.name);
        });
    }
    mistakes.Throw();
}

Picture PictureBook::Load(const std::string& name) const {
    const auto composed = composed_.find(name);
    return composed == composed_.end() ? LoadInstalled(name) : Compose(composed->second);
}

Picture PictureBook::LoadInstalled(const std::string& codePoint) const {
    for (const char* ending : {".webp", "-fe0f.webp"}) {
        const std::string file = codePoint + ending;
        if (installed_.Has(file)) return DecodePicture(installed_.ReadBytes(file), codePoint);
    }
    throw std::runtime_error(fmt::format("there is no picture '{}' in {}", codePoint, installed_.Root()));
}

Picture PictureBook::Compose(const std::vector<PictureLayer>& layers) const {
    Picture whole(Size, Size);
    for (const PictureLayer& layer : layers) {
        Picture part = layer.disc ? Disc(layer) : LoadInstalled(layer.picture);
        if (layer.turn != 0) part = Turn(part, layer.turn);
        for (const Recolour& recolour : layer.recolour) Apply(recolour, part);
        if (layer.paint) Fill(part, *layer.paint);
        Place(part, whole, layer.at, layer.size);
    }
    return whole;
}

}  // namespace Bake
