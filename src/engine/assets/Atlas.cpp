#include "engine/assets/Atlas.h"

#include <sstream>

#include "engine/assets/File.h"

namespace Engine {

Atlas Atlas::Read(const std::string& indexPath) {
    const auto bytes = ReadWholeFile(indexPath);
    if (!bytes) throw AtlasError(fmt::format("Atlas {} can't be read; build the target 'baked'", indexPath));
    const size_t slash = indexPath.find_last_of('/');
    return Atlas({reinterpret_cast<const char*>(bytes->data()), bytes->size()},
                 slash == std::string::npos ? "." : indexPath.substr(0, slash));
}

Atlas::Atlas(std::string_view index, std::string folder) : folder_(std::move(folder)) {
    std::istringstream lines{std::string(index)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        auto fail = [&](std::string_view what) {
            throw AtlasError(fmt::format("Atlas in {}, line {}: {}: '{}'", folder_, number, what, line));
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

Picture Atlas::LoadPage(int page) const {
    const Page& known = pages_.at(static_cast<size_t>(page));
    const std::string path = folder_ + "/" + known.file;
    const auto bytes = ReadWholeFile(path);
    if (!bytes) throw AtlasError(fmt::format("Atlas page {} can't be read", path));
    Picture picture = DecodePicture(*bytes, path);
    if (picture.width != known.width || picture.height != known.height) {
        throw AtlasError(fmt::format("Atlas page {} has {} x {} pixels, the index says {} x {}", path,
                                     picture.width, picture.height, known.width, known.height));
    }
    return picture;
}

}  // namespace Engine
