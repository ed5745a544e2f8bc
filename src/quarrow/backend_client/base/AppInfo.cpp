/*
 * Checks the application's key, filters the advertising id and holds the two shared objects, each
 * built at first use.
 */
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

std::string VelmoraAppInfo::Idfa() const {
    // Asked anew each time, because the id may become known only after the start.
    std::string id = values_.getIdfa ? values_.getIdfa() : std::string();
    // This id means that the owner doesn't want to be recognised.
    return id == "00000000-0000-0000-0000-000000000000" ? std::string() : id;
}

EngineEventsHandler& EngineEventsHandler::Instance() {
    static EngineEventsHandler instance;
    return instance;
}

}  // namespace Velmora::Services
