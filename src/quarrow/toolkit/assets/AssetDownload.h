// Brings the game's remote content up to date before anything else starts. Without a network the game starts
// all the same, with what is on the device.
#pragma once

#include "engine/base/Event.h"
#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {

class ConfigProvider;
class RemoteContent;

// How far the download is, from 0 to 1.
class AssetDownloadReporter {
public:
    static constexpr float UpdateThreshold = 0.01f;

    Engine::Event<> ProgressUpdated;

    float Progress() const { return progress_; }
    void Report(float value);
    // Without a notice to subscribers.
    void Reset() { progress_ = 0; }

private:
    float progress_ = 0;
};

class AddressableAssetDownloadServiceLabeled final : public ISystemInitializableAsync {
public:
    static constexpr const char* RemoteLabel = "remote";

    AddressableAssetDownloadServiceLabeled(RemoteContent& remoteContent,
                                           AssetDownloadReporter& downloadReporter,
                                           ConfigProvider& configProvider)
        : remoteContent_(remoteContent),
          downloadReporter_(downloadReporter),
          configProvider_(configProvider) {}

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;

private:
    Engine::Task<> UpdateContentAsync(Engine::CancellationToken token);

    RemoteContent& remoteContent_;
    AssetDownloadReporter& downloadReporter_;
    ConfigProvider& configProvider_;
};

}  // namespace Infrastructure
