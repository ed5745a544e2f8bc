#include "stand_ins/game_server/ContentServer.h"

#include <filesystem>
#include <fstream>
#include <iterator>

#include "engine/json/Json.h"
#include "engine/net/ContentCatalog.h"
#include "engine/net/Encoding.h"

namespace StandIns {
namespace {

namespace fs = std::filesystem;

std::string ReadFile(const fs::path& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

Engine::ContentCatalog ListFiles(const fs::path& folder) {
    Engine::ContentCatalog catalog;
    std::error_code error;
    for (const auto& entry : fs::recursive_directory_iterator(folder, error)) {
        if (!entry.is_regular_file()) continue;
        std::string text = ReadFile(entry.path());
        catalog.files.push_back({entry.path().lexically_relative(folder).generic_string(),
                                 static_cast<int64_t>(text.size()),
                                 Engine::ToHex(Engine::Sha256(text)),
                                 {"remote"}});
    }
    return catalog;
}

}  // namespace

Engine::LocalAnswer ContentServer::Handle(const Engine::HttpRequest& request) const {
    auto answer = [](int status, std::string body) {
        Engine::LocalAnswer made;
        made.status = status;
        made.reason = Engine::ReasonPhrase(status);
        made.body = std::move(body);
        return made;
    };
    auto url = Engine::SplitUrl(request.url);
    auto path = url ? Engine::UnescapeDataString(url->path) : std::nullopt;
    if (!path) return answer(404, {});
    Engine::ContentCatalog catalog = ListFiles(folder_);
    if (*path == "/catalog.json") return answer(200, Engine::ToJson(catalog));
    for (const auto& file : catalog.files) {
        if ("/" + file.path == *path) return answer(200, ReadFile(fs::path(folder_) / file.path));
    }
    return answer(404, {});
}

}  // namespace StandIns
