// Content that was published after the build: new levels, better tables. It lands in the application's data
// folder, from where the ContentFolder takes it in place of the shipped files. A copy that differs from what
// the catalogue says is refused. A file stays until its new version is there; what the server no longer lists
// makes room for the shipped file again, at the next start.
#pragma once

#include <functional>

#include "engine/net/ContentCatalog.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"

namespace Engine {
class Files;
class FrameClock;
class Network;
}  // namespace Engine

namespace Infrastructure {

class RemoteContent {
public:
    static constexpr const char* Address = "https://content.quarrow.test/";
    // In the data folder, where players may keep things of their own: what isn't listed is deleted from it.
    static constexpr const char* Folder = "quarrow-content";
    static constexpr int64_t LargestFile = 64 << 20;

    RemoteContent(Engine::Network& network, Engine::Files& files, const Engine::FrameClock& clock)
        : network_(network), files_(files), clock_(clock) {}

    // Without an answer from the server, or a disk that can be written, everything stays as it is.
    Engine::Task<> UpdateCatalogsAsync(Engine::CancellationToken token);
    // Bytes of the label's files that are not on the device yet.
    int64_t GetDownloadSize(std::string_view label) const;
    // Tells how far it is, from 0 to 1. Throws in the end when a file was refused or damaged, and at once when
    // the server doesn't answer.
    Engine::Task<> DownloadDependenciesAsync(std::string label, std::function<void(float)> onProgress,
                                             Engine::CancellationToken token);

    // Brings a file that isn't on the device: its download has failed, or it was published since the start. The
    // player waits meanwhile, so a server that says nothing is given up soon, and not asked again at once.
    Engine::Task<> FetchMissingAsync(std::string path, Engine::CancellationToken token = {});

private:
    using File = Engine::ContentCatalogFile;
    Engine::Task<Engine::ContentCatalog> FetchCatalogAsync(Engine::CancellationToken token);
    Engine::Task<> InstallAsync(File file, Engine::CancellationToken token);
    Engine::Task<std::string> FetchAsync(std::string path, Engine::CancellationToken token);
    void ReadInstalled();
    void WriteInstalled();
    void DropWhatIsNotListed();
    bool IsStillGood(File& file) const;
    std::vector<File> Missing(std::string_view label) const;

    Engine::Network& network_;
    Engine::Files& files_;
    const Engine::FrameClock& clock_;
    Engine::ContentCatalog catalog_;
    Engine::ContentCatalog installed_;  // what lies there; without a sha256 where that isn't known
    double silentUntil_ = 0;            // the server had no answer a moment ago
};

}  // namespace Infrastructure
