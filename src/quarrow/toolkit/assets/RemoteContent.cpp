#include "quarrow/toolkit/assets/RemoteContent.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/net/Encoding.h"
#include "engine/net/Network.h"
#include "engine/platform/Files.h"

namespace Infrastructure {

using Engine::CancellationToken;
using Engine::Task;

namespace {

const std::string InstalledList = "content.json";
const std::string CatalogFile = "catalog.json";
// The start waits for the list no longer than this, and for a file as long as it comes.
constexpr double Patience = 3;

std::string PlaceOf(const Engine::ContentCatalogFile& file) {
    return std::string(RemoteContent::Folder) + "/" + file.path;
}

// This one can't be had, the others may.
struct FileError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

bool IsAcceptable(const Engine::ContentCatalogFile& file) {
    return Engine::ContentFolder::IsInside(file.path) && file.size >= 0 &&
           file.size <= RemoteContent::LargestFile;
}

const Engine::ContentCatalogFile* Find(const Engine::ContentCatalog& catalog,
                                       const Engine::ContentCatalogFile& file) {
    for (const auto& listed : catalog.files) {
        if (listed.path == file.path && listed.sha256 == file.sha256) return &listed;
    }
    return nullptr;
}

}  // namespace

Task<std::string> RemoteContent::FetchAsync(std::string path, CancellationToken token) {
    std::string url = Address;
    for (char c : path) url += c == '/' ? "/" : Engine::EscapeDataString(std::string_view(&c, 1));
    Engine::HttpRequest request{
        .url = url, .timeoutSeconds = Patience, .isLimitForPauses = path != CatalogFile};
    Engine::HttpResponse answer = co_await network_.SendAsync(std::move(request), token);
    if (answer.status != 200) throw FileError(fmt::format("{}: status {}", url, answer.status));
    co_return std::move(answer.body);
}

Task<> RemoteContent::UpdateCatalogsAsync(CancellationToken token) {
    ReadInstalled();
    catalog_ = installed_;
    try {
        catalog_ = Engine::FromJson<Engine::ContentCatalog>(co_await FetchAsync(CatalogFile, token));
        std::erase_if(catalog_.files, [](const File& file) {
            if (IsAcceptable(file)) return false;
            Engine::Log::Error("[RemoteContent] '{}' is refused; mend its path or its size in the catalogue",
                               file.path);
            return true;
        });
        DropWhatIsNotListed();
    } catch (const std::exception& error) {
        token.ThrowIfCancelled();
        Engine::Log::Info("[RemoteContent] No updates: {}", error.what());
    }
}

void RemoteContent::ReadInstalled() {
    installed_ = {};
    try {
        if (auto text = files_.Read(InstalledList))
            installed_ = Engine::FromJson<Engine::ContentCatalog>(*text);
        std::erase_if(installed_.files,
                      [&](const File& file) { return !IsAcceptable(file) || !files_.Exists(PlaceOf(file)); });
    } catch (const std::exception& error) {
        Engine::Log::Warning("[RemoteContent] {} can't be read; its files are loaded anew: {}", InstalledList,
                             error.what());
    }
}

void RemoteContent::WriteInstalled() {
    files_.Write(InstalledList, Engine::ToJson(installed_));
}

void RemoteContent::DropWhatIsNotListed() {
    size_t dropped = std::erase_if(installed_.files, [&](const File& file) {
        if (std::ranges::count(catalog_.files, file.path, &File::path)) return false;
        files_.Delete(PlaceOf(file));
        return true;
    });
    if (dropped > 0) WriteInstalled();
}

std::vector<const RemoteContent::File*> RemoteContent::Missing(std::string_view label) const {
    std::vector<const File*> missing;
    for (const File& file : catalog_.files) {
        bool isLabelled = std::ranges::find(file.labels, label) != file.labels.end();
        const bool isOlderHere = std::ranges::count(installed_.files, file.path, &File::path) > 0;
        if ((isLabelled || isOlderHere) && !Find(installed_, file)) missing.push_back(&file);
    }
    return missing;
}

int64_t RemoteContent::GetDownloadSize(std::string_view label) const {
    int64_t size = 0;
    for (const File* file : Missing(label)) size += file->size;
    return size;
}

Task<> RemoteContent::DownloadDependenciesAsync(std::string label, std::function<void(float)> onProgress,
                                                CancellationToken token) {
    const auto total = static_cast<float>(GetDownloadSize(label));
    float done = 0;
    int missed = 0;
    for (const File* file : Missing(label)) {
        try {
            co_await InstallAsync(*file, token);
        } catch (const FileError& error) {
            ++missed;
            Engine::Log::Error("[RemoteContent] '{}' stays as it was; publish it anew: {}", file->path,
                               error.what());
        }
        done += static_cast<float>(file->size);
        onProgress(done / total);
    }
    if (missed > 0) throw std::runtime_error(fmt::format("{} files are missing", missed));
}

Task<> RemoteContent::InstallAsync(File file, CancellationToken token) {
    std::string body = co_await FetchAsync(file.path, token);
    if (static_cast<int64_t>(body.size()) != file.size || Engine::ToHex(Engine::Sha256(body)) != file.sha256)
        throw FileError("it is not what the catalogue promised");
    files_.WriteSpare(PlaceOf(file), body);
    std::erase_if(installed_.files, [&](const File& old) { return old.path == file.path; });
    installed_.files.push_back(file);
    WriteInstalled();
}

Task<> RemoteContent::FetchMissingAsync(std::string path, CancellationToken token) {
    try {
        // Published since the start, or while there was no network.
        if (std::ranges::count(catalog_.files, path, &File::path) == 0) co_await UpdateCatalogsAsync(token);
        auto file = std::ranges::find(catalog_.files, path, &File::path);
        if (file != catalog_.files.end() && !Find(installed_, *file)) co_await InstallAsync(*file, token);
    } catch (const Engine::OperationCancelled&) {
        token.ThrowIfCancelled();
        throw FileError(path + ": no answer in time");  // who waits for the file takes another one
    }
}

}  // namespace Infrastructure
