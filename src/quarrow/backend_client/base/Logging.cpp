#include "quarrow/backend_client/base/Logging.h"

#include "engine/base/Log.h"
#include "engine/base/TypeName.h"
#include "quarrow/backend_client/base/AppInfo.h"

namespace Velmora::Services::Logging {

void DebugEngineLogger::LogDebug(const std::string& message) {
    Engine::Log::Info("[Backend] {}", message);
}
void DebugEngineLogger::LogInfo(const std::string& message) {
    Engine::Log::Info("[Backend] {}", message);
}
void DebugEngineLogger::LogWarning(const std::string& message) {
    Engine::Log::Warning("[Backend] {}", message);
}
void DebugEngineLogger::LogError(const std::string& message) {
    Engine::Log::Error("[Backend] {}", message);
}
void DebugEngineLogger::LogException(const std::exception_ptr& error) {
    Engine::Log::Exception("[Backend]", error);
}

std::shared_ptr<ILogger> LoggerFactory::GetServiceLogger(const std::type_info& service) {
    auto logger = VelmoraAppInfo::Instance().Logger();
    if (!logger) return std::make_shared<NullLogger>();
    return std::make_shared<ServiceLogger>(logger, std::string(Engine::FullTypeName(service)));
}

}  // namespace Velmora::Services::Logging
