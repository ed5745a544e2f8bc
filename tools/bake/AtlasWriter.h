// Lays pictures of one size in rows on pages, and writes the pages and the index that Engine::Atlas
// reads.
#pragma once

#include <filesystem>

#include "engine/assets/Picture.h"

namespace Bake {

class AtlasWriter {
public:
    // Pages are named `name`-0.picture and so on.
    void Add(const std::string& name, const std::vector<std::pair<std::string, Engine::Picture>>& pictures,
             int size);
    void Write(const std::filesystem::path& folder, const std::string& indexName) const;

private:
    struct Page {
        std::string file;
        Engine::Picture picture;
        std::string lines;  // of the index
    };
    std::vector<Page> pages_;
};

}  // namespace Bake
