// The coins that welcome a new player: paid while the loaded progress counts no launch.
#pragma once

#include "quarrow/core/lifecycle/Contracts.h"

namespace Infrastructure {
class ConfigProvider;
}

namespace Features::Economy {

class Wallet;

class FirstLaunchHandler final : public Infrastructure::ISystemInitializable,
                                 public Infrastructure::ISavable {
public:
    FirstLaunchHandler(Wallet& wallet, const Infrastructure::ConfigProvider& configProvider)
        : wallet_(wallet), configProvider_(configProvider) {}

    void Load(Infrastructure::Progress& progress) override;
    // The settings count the launches.
    void Save(Infrastructure::Progress&) override {}
    void Initialize() override;

private:
    Wallet& wallet_;
    const Infrastructure::ConfigProvider& configProvider_;
    int launchCount_ = 0;
};

}  // namespace Features::Economy
