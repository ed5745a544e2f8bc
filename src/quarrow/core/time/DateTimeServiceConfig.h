// Where trusted time comes from, and how patiently it is asked for.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

struct DateTimeServiceData {
    bool showLogs = false;
    float synchronizationTimeMaxSec = 10;  // for one synchronisation, all attempts together
    int32_t ntpServerCooldownSec = 64;     // before the same server may be asked again
    int32_t networkTimeoutMs = 2000;
    int32_t ntpRequestMaxFails = 2;  // has no effect: a server that failed before may answer now
    int32_t allowedPauseSec = 5;     // a longer absence makes the time untrusted
    float waitForNetworkMinSec = 1;  // between two rounds over the servers; each lost round adds a second
    float waitForNetworkMaxSec = 30;
    float syncMaxTryCount = 1;    // rounds
    float allowedOffSyncSec = 1;  // how far the device's clock may drift from the running server time

    static constexpr auto Fields() {
        using Engine::Field;
        using D = DateTimeServiceData;
        return Engine::FieldList(Field("showLogs", &D::showLogs),
                                 Field("synchronizationTimeMaxSec", &D::synchronizationTimeMaxSec),
                                 Field("ntpServerCooldownSec", &D::ntpServerCooldownSec),
                                 Field("networkTimeoutMs", &D::networkTimeoutMs),
                                 Field("ntpRequestMaxFails", &D::ntpRequestMaxFails),
                                 Field("allowedPauseSec", &D::allowedPauseSec),
                                 Field("waitForNetworkMinSec", &D::waitForNetworkMinSec),
                                 Field("waitForNetworkMaxSec", &D::waitForNetworkMaxSec),
                                 Field("syncMaxTryCount", &D::syncMaxTryCount),
                                 Field("allowedOffSyncSec", &D::allowedOffSyncSec));
    }
};

struct DateTimeServerData {
    std::string address;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("address", &DateTimeServerData::address));
    }
};

struct DateTimeServiceDataConfig {
    std::vector<DateTimeServiceData> datas;
    std::vector<DateTimeServerData> nptServers;  // in the order in which they are asked

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &DateTimeServiceDataConfig::datas),
                                 Engine::Field("nptServers", &DateTimeServiceDataConfig::nptServers));
    }
};

class DateTimeServiceConfig final : public JsonConvertableConfig {
public:
    const DateTimeServiceData& ServiceData() const { return configData_.datas[0]; }
    const std::vector<DateTimeServerData>& NtpServers() const { return configData_.nptServers; }

    void ReplaceData(std::string_view json) override;

private:
    DateTimeServiceDataConfig configData_{{{}}, {}};
};

}  // namespace Infrastructure
