#include "quarrow/backend_client/AppInfo.h"

namespace Velmora::Services {

VelmoraAppInfo& VelmoraAppInfo::Instance() {
    static VelmoraAppInfo instance;
    return instance;
}

const std::string& VelmoraAppInfo::GetRequiredAppKey() const {
    if (values_.appKey.empty()) throw std::logic_error("AppKey is null or empty.");
    return values_.appKey;
}

EngineEventsHandler& EngineEventsHandler::Instance() {
    static EngineEventsHandler instance;
    return instance;
}

}  // namespace Velmora::Services
