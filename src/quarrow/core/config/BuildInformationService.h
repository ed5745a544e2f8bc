// Which build this is: "1.4.2 (318)", for the settings and for reports.
#pragma once

#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

class ConfigProvider;
class SdkService;

class BuildNumberConfig final : public JsonConvertableConfig {
public:
    const std::string& BuildNumber() const { return buildNumber_; }
    void ReplaceData(std::string_view json) override;
    bool IsRemote() const override { return false; }

private:
    std::string buildNumber_;
};

class BuildInformationService {
public:
    BuildInformationService(SdkService& sdkService, ConfigProvider& configProvider);

    std::string GetBuildInfo() const;
    const std::string& GetBuildNumber() const { return buildNumberConfig_.BuildNumber(); }

private:
    SdkService& sdkService_;
    const BuildNumberConfig& buildNumberConfig_;
};

}  // namespace Infrastructure
