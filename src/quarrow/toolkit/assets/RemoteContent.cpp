#include "quarrow/toolkit/assets/RemoteContent.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/FrameClock.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/net/Encoding.h"
#include "engine/net/Network.h"
#include "engine/platform/Files.h"

namespace Infrastructure {

using Engine::CancellationToken;
using Engine::Task;

namespace {

const std::string InstalledList = "quarrow-content.json";
const std::string CatalogFile = "catalog.json";
// The start waits for the list no longer than this, and for a file as long as it comes.
constexpr double Patience = 3;
// Seconds in which a server that didn't answer isn't asked again on demand: the player would wait each time.
constexpr double SilenceTime = 5;

std::string PlaceOf(const Engine::ContentCatalogFile& file) {
    return std::string(RemoteContent::Folder) + "/" + file.path;
}

bool IsAcceptable(const Engine::ContentCatalogFile& file) {
    return Engine::ContentFolder::IsInside(file.path) && file.size >= 0 &&
           file.size <= RemoteContent::LargestFile;
}

const Engine::ContentCatalogFile* Find(const Engine::ContentCatalog& catalog, const std::string& path) {
    auto found = std::ranges::find(catalog.files, path, &Engine::ContentCatalogFile::path);
    return found == catalog.files.end() ? nullptr : &*found;
}

}  // namespace

// ---- What the server has

Task<std::string> RemoteContent::FetchAsync(std::string path, CancellationToken token) {
    std::string url = Address;
    for (char c : path) url += c == '/' ? "/" : Engine::EscapeDataString(std::string_view(&c, 1));
    Engine::HttpRequest request{
        .url = url, .timeoutSeconds = Patience, .isLimitForPauses = path != CatalogFile};
    try {
        Engine::HttpResponse answer = co_await network_.SendAsync(std::move(request), token);
        if (answer.status != 200) throw std::runtime_error(fmt::format("{}: status {}", url, answer.status));
        co_return std::move(answer.body);
    } catch (const Engine::OperationCancelled&) {
        token.ThrowIfCancelled();
    }
    silentUntil_ = clock_.UnscaledTime() + SilenceTime;
    throw Engine::NetworkError(url + ": no answer in time");
}

Task<Engine::ContentCatalog> RemoteContent::FetchCatalogAsync(CancellationToken token) {
    auto catalog =
        Engine::FromJson<Engine::ContentCatalog>(co_await FetchAsync(CatalogFile, std::move(token)));
    std::erase_if(catalog.files, [](const File& file) {
        if (IsAcceptable(file)) return false;
        Engine::Log::Error("[RemoteContent] '{}' is refused; mend its path or its size in the catalogue",
                           file.path);
        return true;
    });
    co_return catalog;
}

Task<> RemoteContent::UpdateCatalogsAsync(CancellationToken token) {
    ReadInstalled();
    catalog_ = installed_;
    try {
        catalog_ = co_await FetchCatalogAsync(token);
        DropWhatIsNotListed();
    } catch (const std::exception& error) {
        token.ThrowIfCancelled();
        Engine::Log::Info("[RemoteContent] No updates: {}", error.what());
    }
}

// ---- What is on the device

// The folder tells what lies there; the list, which may be lost, only adds the versions.
void RemoteContent::ReadInstalled() {
    Engine::ContentCatalog noted;
    try {
        if (auto text = files_.Read(InstalledList)) noted = Engine::FromJson<Engine::ContentCatalog>(*text);
    } catch (const std::exception& error) {
        Engine::Log::Warning("[RemoteContent] {} can't be read and is made anew: {}", InstalledList,
                             error.what());
    }
    installed_.files.clear();
    const std::string folder = PlaceOf({});
    for (const std::string& place : files_.List(folder)) {
        const std::string path = place.substr(folder.size());
        const File* known = Find(noted, path);
        installed_.files.push_back(known ? *known : File{.path = path});
    }
}

void RemoteContent::WriteInstalled() {
    try {
        files_.WriteSpare(InstalledList, Engine::ToJson(installed_));
    } catch (const std::exception& error) {
        Engine::Log::Warning("[RemoteContent] What was loaded is checked at the next start: {}",
                             error.what());
    }
}

void RemoteContent::DropWhatIsNotListed() {
    std::vector<File> kept;
    for (File& file : installed_.files) {
        IsStillGood(file) ? kept.push_back(file) : files_.Delete(PlaceOf(file));
    }
    installed_.files = std::move(kept);
}

// One of an unknown version may be half a file, and then only takes the room that others need.
bool RemoteContent::IsStillGood(File& file) const {
    const File* listed = Find(catalog_, file.path);
    if (!listed || !file.sha256.empty()) return listed != nullptr;
    if (Engine::ToHex(Engine::Sha256(files_.Read(PlaceOf(file)).value_or(""))) != listed->sha256)
        return false;
    file = *listed;
    return true;
}

std::vector<RemoteContent::File> RemoteContent::Missing(std::string_view label) const {
    std::vector<File> missing;
    for (const File& file : catalog_.files) {
        const File* here = Find(installed_, file.path);
        const bool isWanted = here || std::ranges::count(file.labels, label) > 0;
        if (isWanted && (!here || here->sha256 != file.sha256)) missing.push_back(file);
    }
    return missing;
}

int64_t RemoteContent::GetDownloadSize(std::string_view label) const {
    int64_t size = 0;
    for (const File& file : Missing(label)) size += file.size;
    return size;
}

// ---- From there to here

Task<> RemoteContent::DownloadDependenciesAsync(std::string label, std::function<void(float)> onProgress,
                                                CancellationToken token) {
    const auto total = static_cast<float>(GetDownloadSize(label));
    float done = 0;
    int missed = 0;
    for (const File& file : Missing(label)) {
        try {
            co_await InstallAsync(file, token);
        } catch (const Engine::NetworkError&) {
            throw;  // the others can't be had either
        } catch (const std::runtime_error& error) {
            ++missed;
            Engine::Log::Error("[RemoteContent] '{}' stays as it was: {}", file.path, error.what());
        }
        done += static_cast<float>(file.size);
        onProgress(done / total);
    }
    if (missed > 0) throw std::runtime_error(fmt::format("{} files are missing", missed));
}

Task<> RemoteContent::InstallAsync(File file, CancellationToken token) {
    files_.CheckSpareRoom(static_cast<uint64_t>(file.size));
    const std::string body = co_await FetchAsync(file.path, std::move(token));
    if (static_cast<int64_t>(body.size()) != file.size || Engine::ToHex(Engine::Sha256(body)) != file.sha256)
        throw std::runtime_error("it is not what the catalogue promised; publish it anew");
    files_.WriteSpare(PlaceOf(file), body);
    std::erase_if(installed_.files, [&](const File& old) { return old.path == file.path; });
    installed_.files.push_back(file);
    WriteInstalled();
}

Task<> RemoteContent::FetchMissingAsync(std::string path, CancellationToken token) {
    if (clock_.UnscaledTime() < silentUntil_)
        throw std::runtime_error("the server had no answer a moment ago");
    catalog_ = co_await FetchCatalogAsync(token);
    if (const File* file = Find(catalog_, path)) co_await InstallAsync(*file, token);
}

}  // namespace Infrastructure
