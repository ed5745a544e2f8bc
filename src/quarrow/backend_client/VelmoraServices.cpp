/*
 * Starts and stops the backend client and runs its requests through one chain of middleware.
 * Initialize first hands the application's details to VelmoraAppInfo and then builds the chain,
 * whose presence marks the client as started. Shutdown drops the chain and clears those details,
 * after which Initialize works again.
 */
#include "quarrow/backend_client/VelmoraServices.h"

#include "quarrow/backend_client/base/Errors.h"
#include "quarrow/backend_client/middleware/Middleware.h"

namespace Velmora::Services {

class VelmoraServices::Chain final : public Middleware::MiddlewarePipeline {};

VelmoraServices& VelmoraServices::Instance() {
    static VelmoraServices instance;
    return instance;
}

VelmoraServices::VelmoraServices() = default;
VelmoraServices::~VelmoraServices() = default;

void VelmoraServices::Initialize(VelmoraServicesConfig config) {
    if (chain_) return;
    if (config.appKey.empty()) throw Exceptions::ArgumentNullException("AppKey");
    if (!config.network) throw Exceptions::ArgumentNullException("network");
    auto logger = config.logger ? config.logger : std::make_shared<Logging::NullLogger>();
    if (!config.getIdfa) logger->LogWarning("Idfa not specified.");
    VelmoraAppInfo::Instance().SetAppInfo({config.appKey, config.appVersion, config.deviceId, config.getIdfa,
                                           config.getLevel, config.getPlayingTime, logger});

    // The steps take their loggers from the application's, which has to be known by now.
    using namespace Middleware;
    auto chain = std::make_shared<Chain>();
    chain->AddMiddleWare<GameServerErrorHandlingMiddleware>();
    chain->AddMiddleWare<ValidationMiddleware>();
    chain->AddMiddleWare<RetryMiddleware>();
    chain->AddMiddleWare<StaticCachingMiddleware>(std::make_unique<EngineStaticCacheProvider>(config.files));
    chain->AddMiddleWare<HashMiddleware>();
    chain->AddMiddleWare<ResponseParseMiddleware>();
    chain->AddMiddleWare<WebApiSendMiddleware>(*config.network);
    // Set only when every step is in place: if something above throws, the client still counts as
    // not started and Initialize can be tried again.
    chain_ = std::move(chain);
    appKey_ = VelmoraAppInfo::Instance().AppKey();
}

void VelmoraServices::Shutdown() {
    if (!chain_) return;
    chain_.reset();
    appKey_.clear();
    VelmoraAppInfo::Instance().SetAppInfo({});
}

Engine::Task<std::unique_ptr<Responses::HttpResponseBase<>>> VelmoraServices::RunAsync(
    Requests::Http::RequestSettings& request, const Requests::Http::RequestDescription& description) {
    // This copy keeps the chain alive while the request is suspended, even if Shutdown resets
    // chain_ meanwhile.
    auto chain = chain_;
    // Thrown outside the try block, so OnRequestException isn't raised for it.
    if (!chain) throw std::logic_error("VelmoraServices are not initialized!");
    try {
        co_return co_await chain->Run({&request, &description});
    } catch (...) {
        OnRequestException.Raise(std::current_exception());
        throw;
    }
}

}  // namespace Velmora::Services
