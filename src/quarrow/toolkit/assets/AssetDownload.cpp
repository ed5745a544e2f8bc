#include "quarrow/toolkit/assets/AssetDownload.h"

#include "engine/base/Log.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/toolkit/assets/RemoteContent.h"

namespace Infrastructure {

void AssetDownloadReporter::Report(float value) {
    if (std::abs(progress_ - value) < UpdateThreshold) return;
    progress_ = value;
    ProgressUpdated.Raise();
}

Engine::Task<> AddressableAssetDownloadServiceLabeled::InitializeAsync(Engine::CancellationToken token) {
    co_await remoteContent_.UpdateCatalogsAsync(token);
    if (remoteContent_.GetDownloadSize(RemoteLabel) > 0) co_await UpdateContentAsync(std::move(token));
    configProvider_.ReadUpdates();
}

Engine::Task<> AddressableAssetDownloadServiceLabeled::UpdateContentAsync(Engine::CancellationToken token) {
    try {
        co_await remoteContent_.DownloadDependenciesAsync(
            RemoteLabel, [this](float share) { downloadReporter_.Report(share); }, token);
        downloadReporter_.Report(1);
    } catch (...) {
        Engine::Log::Exception("Error while downloading catalog dependencies", std::current_exception());
        if (token.IsCancelled()) co_return;
    }
    downloadReporter_.Reset();
}

}  // namespace Infrastructure
