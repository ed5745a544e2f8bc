// The pictures of the interface, composed as content/pictures/*.json tells from installed pictures and drawn
// discs.
#pragma once

#include <filesystem>
#include <map>

#include "bake/PictureTools.h"
#include "engine/assets/ContentFolder.h"

namespace Bake {

struct PictureLayer {
    std::string picture;                          // an installed one, by code point
    std::optional<std::pair<Color, Color>> disc;  // or a disc, its colours from top to bottom
    std::optional<Color> paint;                   // one colour for the whole shape
    std::vector<Recolour> recolour;
    Vec2 at{0.5f, 0.5f};
    float size = 1;    // width in shares of the whole
    float height = 1;  // of a disc, in shares of its width
    float turn = 0;
};

class PictureBook {
public:
    static constexpr int Size = 256;

    // Pictures that are seen together.
    struct File {
        std::string name;
        std::vector<std::string> pictures;
    };

    PictureBook(const std::filesystem::path& recipes, const std::filesystem::path& installed);

    const std::vector<File>& Files() const { return files_; }
    // A composed picture by its name, or an installed one by its code point.
    Picture Load(const std::string& name) const;

private:
    Picture LoadInstalled(const std::string& codePoint) const;
    Picture Compose(const std::vector<PictureLayer>& layers) const;

    ContentFolder installed_;
    std::map<std::string, std::vector<PictureLayer>> composed_;
    std::vector<File> files_;
};

}  // namespace Bake
