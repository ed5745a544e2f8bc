#include "engine/assets/Atlas.h"

#include <sstream>

namespace Engine {

Atlas::Atlas(const ContentFolder& content, const std::string& index) : content_(content) {
    std::istringstream lines{content.ReadText(index)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        auto fail = [&](std::string_view what) {
            throw AtlasError(fmt::format("Atlas {}, line {}: {}: '{}'", index, number, what, line));
        };
        std::istringstream words(line);
        std::string name;
        if (!(words >> name)) continue;
        if (name == "page") {
            Page page;
            if (!(words >> page.file >> page.width >> page.height))
                fail("a page needs a file, a width and a height");
            pages_.push_back(page);
            continue;
        }
        Rect area;
        if (!(words >> area.min.x >> area.min.y >> area.size.x >> area.size.y))
            fail("a picture needs four numbers");
        if (pages_.empty()) fail("a picture comes before the first page");
        const Vec2 page(pages_.back().width, pages_.back().height);
        if (area.min.x < 0 || area.min.y < 0 || area.Max().x > page.x || area.Max().y > page.y) {
            fail("the picture leaves its page");
        }
        regions_[name] = {static_cast<int>(pages_.size()) - 1, area};
    }
}

const Atlas::Region* Atlas::Find(std::string_view name) const {
    const auto found = regions_.find(name);
    return found == regions_.end() ? nullptr : &found->second;
}

PackedPicture Atlas::LoadPage(int page) const {
    const Page& known = pages_.at(static_cast<size_t>(page));
    PackedPicture picture{known.width, known.height, content_.ReadBytes(known.file)};
    if (const size_t bytes = PackedPicture::BytesOf(known.width, known.height);
        picture.blocks.size() != bytes) {
        throw AtlasError(fmt::format("Atlas page {} has {} bytes, but {} x {} pixels take {}", known.file,
                                     picture.blocks.size(), known.width, known.height, bytes));
    }
    return picture;
}

}  // namespace Engine
