#include "quarrow/core/config/BuildInformationService.h"

#include "engine/json/Json.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/publisher_sdk/SdkService.h"

namespace Infrastructure {
namespace {

struct BuildNumberData {
    std::string buildNumber;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("buildNumber", &BuildNumberData::buildNumber));
    }
};

}  // namespace

void BuildNumberConfig::ReplaceData(std::string_view json) {
    buildNumber_ = Engine::FromJson<BuildNumberData>(json).buildNumber;
}

BuildInformationService::BuildInformationService(SdkService& sdkService, ConfigProvider& configProvider)
    : sdkService_(sdkService), buildNumberConfig_(configProvider.Get<BuildNumberConfig>()) {}

std::string BuildInformationService::GetBuildInfo() const {
    return sdkService_.BuildVersion() + " (" + GetBuildNumber() + ")";
}

}  // namespace Infrastructure
