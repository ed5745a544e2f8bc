#include "bake/AtlasWriter.h"

#include "bake/Output.h"
#include "bake/PictureTools.h"
#include "engine/assets/PackedPicture.h"
#include "engine/base/ForEach.h"

namespace Bake {

namespace {

// A phone reads a whole page for the first picture of it, at best between two frames.
constexpr glm::ivec2 PageSize(1024, 512);
// A clear rim keeps neighbours out of smaller levels of the page.
constexpr float Rim = 1.0f / 64.0f;

}  // namespace

void AtlasWriter::Add(const std::string& name, const std::vector<std::pair<std::string, Picture>>& pictures,
                      int size) {
    const size_t columns = PageSize.x / size, perPage = columns * (PageSize.y / size),
                 firstPage = pages_.size();
    for (size_t i = 0; i < pictures.size(); i += perPage) {
        const size_t rows = (std::min(pictures.size() - i, perPage) + columns - 1) / columns;
        pages_.push_back({fmt::format("{}-{}.picture", name, i / perPage),
                          Picture(PageSize.x, static_cast<int>(rows) * size), ""});
    }
    auto placeOf = [&](size_t i) { return glm::ivec2(i % columns, i % perPage / columns) * size; };
    ForEach(pictures.size(), [&](size_t i) {
        Picture cell(size, size);
        Place(pictures[i].second, cell, {0.5f, 0.5f}, 1.0f - 2.0f * Rim);
        Picture& page = pages_[firstPage + i / perPage].picture;
        const glm::ivec2 at = placeOf(i);
        for (int row = 0; row < size; ++row) {
            std::copy_n(cell.At(0, row), static_cast<size_t>(size) * 4, page.At(at.x, at.y + row));
        }
    });
    for (size_t i = 0; i < pictures.size(); ++i) {
        const glm::ivec2 at = placeOf(i);
        pages_[firstPage + i / perPage].lines +=
            fmt::format("{} {} {} {} {}\n", pictures[i].first, at.x, at.y, size, size);
    }
}

void AtlasWriter::Write(const std::filesystem::path& folder, const std::string& indexName) const {
    ForEach(pages_.size(),
            [&](size_t i) { WriteFile(folder / pages_[i].file, Pack(pages_[i].picture).blocks); });
    std::string index;
    for (const Page& page : pages_) {
        index +=
            fmt::format("page {} {} {}\n{}", page.file, page.picture.width, page.picture.height, page.lines);
    }
    WriteFile(folder / indexName, {reinterpret_cast<const uint8_t*>(index.data()), index.size()});
}

}  // namespace Bake
