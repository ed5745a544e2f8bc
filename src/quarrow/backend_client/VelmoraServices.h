// The one way into the backend client. The game starts it once, with who the application is and the network
// to use; from then on every request runs through its chain (middleware/Middleware.h).
//
//     VelmoraServices::Instance().Initialize({.appKey = key, .deviceId = id, .network = &network});
//     auto response = co_await VelmoraServices::Instance().ExecuteRequestAsync(std::move(request), token);
//
// Game code does not build requests itself: it calls the game-server client (game_server/Client.h).
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/base/Event.h"
#include "engine/net/Network.h"
#include "engine/platform/Files.h"
#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/middleware/Diagnostics.h"
#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services {

namespace Requests::Http {
struct RequestDescription;
template <class RequestType>
const RequestDescription& DescriptionOf();
}  // namespace Requests::Http

struct VelmoraServicesConfig {
    std::string appKey;
    std::string appVersion;
    std::string deviceId;                  // DeviceIdentity.h; never guessed
    std::function<std::string()> getIdfa;  // the advertising id, which is known some time after the start
    std::function<int()> getLevel;
    std::function<int()> getPlayingTime;
    std::shared_ptr<Logging::ILogger> logger;
    // Both outlive the client. Without files, cached answers last as long as the program.
    Engine::Network* network = nullptr;
    Engine::Files* files = nullptr;
};

class VelmoraServices {
public:
    static VelmoraServices& Instance();
    VelmoraServices();
    ~VelmoraServices();

    // Does nothing once it has succeeded. Throws when the application's key or the network is missing.
    void Initialize(VelmoraServicesConfig config);
    // Forgets everything, before the network goes.
    void Shutdown();
    bool IsInitialized() const { return chain_ != nullptr; }

    // Include requests/DescribeRequest.h where it is called.
    template <class Request>
    Engine::Task<typename Request::ResponseType> ExecuteRequestAsync(Request request,
                                                                     Engine::CancellationToken token = {}) {
        request.cancellationToken = token;
        auto response = co_await RunAsync(request, Requests::Http::DescriptionOf<Request>());
        co_return std::move(static_cast<typename Request::ResponseType&>(*response));
    }

    // The application as it was given to Initialize.
    const std::string& AppKey() const { return appKey_; }
    const std::string& AppVersion() const { return VelmoraAppInfo::Instance().AppVersion(); }
    const std::string& DeviceId() const { return VelmoraAppInfo::Instance().DeviceId(); }
    std::string Idfa() const { return VelmoraAppInfo::Instance().Idfa(); }
    int GetPlayingTime() const { return VelmoraAppInfo::Instance().GetPlayingTime(); }
    int GetLevel() const { return VelmoraAppInfo::Instance().GetLevel(); }
    std::shared_ptr<Logging::ILogger> Logger() const { return VelmoraAppInfo::Instance().Logger(); }
    static constexpr const char* SDKVersion = VelmoraAppInfo::SDKVersion;
    // For a tool that watches the traffic.
    IVMRDiagnostics& Diagnostics() const { return VMRDiagnostics::Instance(); }

    // What AppKey() answers from now on. Requests go on showing the key of the start.
    // Nothing in the game uses this yet: it waits for a second application on the same server.
    void ChangeAppKey(std::string appKey) { appKey_ = std::move(appKey); }
    // Throws while there is none.
    const std::string& GetRequiredAppKey() const { return RequireAppKey(appKey_); }

    // Raised with every error that ends a call.
    Engine::Event<std::exception_ptr> OnRequestException;

private:
    class Chain;
    Engine::Task<std::unique_ptr<Responses::HttpResponseBase<>>> RunAsync(
        Requests::Http::RequestSettings& request, const Requests::Http::RequestDescription& description);
    std::shared_ptr<Chain> chain_;
    std::string appKey_;
};

}  // namespace Velmora::Services
