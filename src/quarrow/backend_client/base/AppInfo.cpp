#include "quarrow/backend_client/base/AppInfo.h"

namespace Velmora::Services {

const std::string& RequireAppKey(const std::string& appKey) {
    if (appKey.empty()) throw std::logic_error("AppKey is null or empty.");
    return appKey;
}

VelmoraAppInfo& VelmoraAppInfo::Instance() {
    static VelmoraAppInfo instance;
    return instance;
}

EngineEventsHandler& EngineEventsHandler::Instance() {
    static EngineEventsHandler instance;
    return instance;
}

}  // namespace Velmora::Services
