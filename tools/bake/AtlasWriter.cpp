#include "bake/AtlasWriter.h"

#include "bake/Output.h"
#include "bake/PictureTools.h"

namespace Bake {

namespace {

constexpr int PageSize = 2048;
// A clear rim keeps neighbours out of smaller levels of the page.
constexpr float Rim = 1.0f / 64.0f;

}  // namespace

void AtlasWriter::Add(const std::string& name, const std::vector<std::pair<std::string, Picture>>& pictures,
                      int size) {
    const int columns = PageSize / size;
    const int perPage = columns * columns;
    for (int i = 0; i < static_cast<int>(pictures.size()); ++i) {
        if (i % perPage == 0) {
            const int left = static_cast<int>(pictures.size()) - i;
            const int rows = std::min((left + columns - 1) / columns, columns);
            pages_.push_back(
                {fmt::format("{}-{}.webp", name, i / perPage), Picture(PageSize, rows * size), ""});
        }
        Page& page = pages_.back();
        const int x = i % columns * size, y = i % perPage / columns * size;
        Picture cell(size, size);
        Place(pictures[i].second, cell, {0.5f, 0.5f}, 1.0f - 2.0f * Rim);
        for (int row = 0; row < size; ++row) {
            std::copy_n(cell.At(0, row), static_cast<size_t>(size) * 4, page.picture.At(x, y + row));
        }
        page.lines += fmt::format("{} {} {} {} {}\n", pictures[i].first, x, y, size, size);
    }
}

void AtlasWriter::Write(const std::filesystem::path& folder, const std::string& indexName) const {
    std::string index;
    for (const Page& page : pages_) {
        WriteFile(folder / page.file, EncodeWebp(page.picture, 92));
        index +=
            fmt::format("page {} {} {}\n{}", page.file, page.picture.width, page.picture.height, page.lines);
    }
    WriteFile(folder / indexName, {reinterpret_cast<const uint8_t*>(index.data()), index.size()});
}

}  // namespace Bake
