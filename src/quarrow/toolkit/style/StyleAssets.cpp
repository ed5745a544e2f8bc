#include "quarrow/toolkit/style/StyleAssets.h"

#include "quarrow/toolkit/style/Style.h"

namespace Style {

std::unique_ptr<Engine::Font> LoadFont(const Engine::ContentFolder& content,
                                       const Engine::SpriteAtlas& pictures) {
    // A file is named by its weight and its letters. The first that has a letter draws it, so the game's own
    // typeface, which has the short names, goes before those that complete it.
    std::vector<Engine::FontFile> files;
    for (const std::string& name : content.List("fonts")) {
        files.push_back(
            {.name = name, .weight = std::atoi(name.c_str()), .bytes = content.ReadBytes("fonts/" + name)});
    }
    std::ranges::sort(files, {}, [](const auto& file) { return std::pair(file.name.size(), file.name); });
    auto font = std::make_unique<Engine::Font>(std::move(files));
    font->SetSprites([&pictures](std::string_view name) { return pictures.Find(name); });
    // Everything on a keyboard, and the letters that join.
    std::u32string letters = U"ff fi fl ft tt ll jj ";
    for (char32_t letter = U'!'; letter <= U'~'; ++letter) letters += {letter, U' '};
    for (int weight : {Medium, SemiBold, Bold}) font->Prepare(letters, weight);
    return font;
}

std::unique_ptr<Engine::SpriteAtlas> LoadPictures(const Engine::ContentFolder& content) {
    return std::make_unique<Engine::SpriteAtlas>(Engine::Atlas(content, "pictures.atlas"));
}

}  // namespace Style
