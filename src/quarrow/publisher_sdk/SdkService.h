// What the game's own start needs to know of the publisher SDK, and the build text made of its version.
#pragma once

#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace Infrastructure {

class SdkService {
public:
    explicit SdkService(IPublisherSdk& sdk) : sdk_(sdk) {}

    bool IsInitialized() const { return sdk_.InitState() == EInitState::Done; }
    bool IsRemoteConfigLoaded() const { return sdk_.InitState() > EInitState::RemoteConfig; }
    std::string GetConfigText(std::string_view tableName) const { return sdk_.ConfigText(tableName); }
    void OpenSupportPage() { sdk_.OpenSupportPage(""); }
    std::string BuildVersion() const { return sdk_.BuildVersion(); }

private:
    IPublisherSdk& sdk_;
};

}  // namespace Infrastructure
