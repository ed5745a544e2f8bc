// What a content server offers: files by their paths, each with what tells whether a copy is whole and new.
// The server hands the list out as "catalog.json", and each file under its path.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"

namespace Engine {

struct ContentCatalogFile {
    std::string path;
    int64_t size = 0;
    std::string sha256;  // in hexadecimal digits
    std::vector<std::string> labels;

    static constexpr auto Fields() {
        using F = ContentCatalogFile;
        return FieldList(Field("path", &F::path), Field("size", &F::size), Field("sha256", &F::sha256),
                         Field("labels", &F::labels));
    }
};

struct ContentCatalog {
    std::vector<ContentCatalogFile> files;

    static constexpr auto Fields() { return FieldList(Field("files", &ContentCatalog::files)); }
};

}  // namespace Engine
