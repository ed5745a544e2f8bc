// Many pictures on a few large pages, found by name. The bake tool writes the index as lines of text:
//
//     page menu-0.picture 1024 512
//     coin 0 0 256 256
//
// A picture lies on the last page named before it; its numbers are left, top, width and height in pixels.
#pragma once

#include <map>

#include "engine/assets/ContentFolder.h"
#include "engine/assets/PackedPicture.h"
#include "engine/base/Math.h"

namespace Engine {

class AtlasError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Atlas {
public:
    struct Page {
        std::string file;
        int width = 0;
        int height = 0;
    };
    struct Region {
        int page = 0;
        Rect area;  // pixels, from the page's top left
    };

    Atlas() = default;
    // The content folder holds the index and its pages. Throws AtlasError when a line is out of order.
    Atlas(const ContentFolder& content, const std::string& index);

    const std::vector<Page>& Pages() const { return pages_; }
    const std::map<std::string, Region, std::less<>>& Regions() const { return regions_; }
    const Region* Find(std::string_view name) const;  // null when there is none

    PackedPicture LoadPage(int page) const;

private:
    ContentFolder content_{""};
    std::vector<Page> pages_;
    std::map<std::string, Region, std::less<>> regions_;
};

}  // namespace Engine
