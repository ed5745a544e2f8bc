// The way of every request. Each step may act before and after the rest of the chain, outermost first:
//
//   GameServerErrorHandlingMiddleware   an error status becomes the error that the game knows
//   ValidationMiddleware            what misses something is not sent
//   RetryMiddleware                 sends again, when the request says how often
//   StaticCachingMiddleware         answers that change rarely, kept with their entity tag
//   HashMiddleware                  hashes of lists
//   ResponseParseMiddleware         reads the answer; a bad status is an error, with any body
//   WebApiSendMiddleware            builds the message and sends it
//
// The steps are made once and keep nothing of a call.
#pragma once

#include <memory>
#include <typeinfo>
#include <vector>

#include "engine/net/Network.h"
#include "quarrow/backend_client/base/Logging.h"
#include "quarrow/backend_client/base/StaticCache.h"
#include "quarrow/backend_client/requests/RequestDescription.h"

namespace Velmora::Services::Middleware {

// One request on its way. The facade keeps both parts until the chain has ended.
struct Call {
    Requests::Http::RequestSettings* request;
    const Requests::Http::RequestDescription* description;
};
using Response = std::unique_ptr<Responses::HttpResponseBase<>>;

class BaseMiddleware {
public:
    explicit BaseMiddleware(const std::type_info& type)
        : logger_(Logging::LoggerFactory::GetServiceLogger(type)) {}
    virtual ~BaseMiddleware() = default;

    virtual Engine::Task<Response> InvokeAsync(Call call) = 0;

protected:
    Engine::Task<Response> InvokeNextAsync(Call call) const { return next_->InvokeAsync(call); }
    Logging::ILogger& Logger() const { return *logger_; }

private:
    friend class MiddlewarePipeline;
    std::shared_ptr<Logging::ILogger> logger_;
    BaseMiddleware* next_ = nullptr;
};

class MiddlewarePipeline {
public:
    template <class T, class... Args>
    void AddMiddleWare(Args&&... args) {
        auto step = std::make_unique<T>(std::forward<Args>(args)...);
        if (!steps_.empty()) steps_.back()->next_ = step.get();
        steps_.push_back(std::move(step));
    }
    Engine::Task<Response> Run(Call call) const { return steps_.front()->InvokeAsync(call); }

private:
    std::vector<std::unique_ptr<BaseMiddleware>> steps_;
};

class GameServerErrorHandlingMiddleware final : public BaseMiddleware {
public:
    GameServerErrorHandlingMiddleware() : BaseMiddleware(typeid(*this)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;
};

class ValidationMiddleware final : public BaseMiddleware {
public:
    ValidationMiddleware() : BaseMiddleware(typeid(*this)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;
};

class RetryMiddleware final : public BaseMiddleware {
public:
    RetryMiddleware() : BaseMiddleware(typeid(*this)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;
};

class StaticCachingMiddleware final : public BaseMiddleware {
public:
    explicit StaticCachingMiddleware(std::unique_ptr<IStaticCacheProvider> cache)
        : BaseMiddleware(typeid(*this)), cache_(std::move(cache)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;

private:
    std::unique_ptr<IStaticCacheProvider> cache_;
};

class HashMiddleware final : public BaseMiddleware {
public:
    HashMiddleware() : BaseMiddleware(typeid(*this)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;
};

class ResponseParseMiddleware final : public BaseMiddleware {
public:
    ResponseParseMiddleware() : BaseMiddleware(typeid(*this)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;
};

class WebApiSendMiddleware final : public BaseMiddleware {
public:
    explicit WebApiSendMiddleware(Engine::Network& network)
        : BaseMiddleware(typeid(*this)), network_(network) {}
    Engine::Task<Response> InvokeAsync(Call call) override;

private:
    Engine::Network& network_;
};

// Two steps for chains of one's own; the facade's has neither. A session lasts a whole run of the game.

// Renews a session that ends within five minutes before the request that uses it goes out.
class SessionRefreshMiddleware final : public BaseMiddleware {
public:
    SessionRefreshMiddleware() : BaseMiddleware(typeid(*this)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;
    static bool IsSessionRefreshRequired(const std::optional<Session>& session);
};

// Logs every error.
class ErrorHandlingMiddleware final : public BaseMiddleware {
public:
    ErrorHandlingMiddleware() : BaseMiddleware(typeid(*this)) {}
    Engine::Task<Response> InvokeAsync(Call call) override;
};

}  // namespace Velmora::Services::Middleware
