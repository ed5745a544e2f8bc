// Sends the request of an operation. Needed only where an operation of a new type is made.
#pragma once

#include "quarrow/backend_client/VelmoraServices.h"
#include "quarrow/backend_client/game_server/Operation.h"
#include "quarrow/backend_client/requests/DescribeRequest.h"

namespace GameServer {

namespace Util {
// Where the request goes, and how often and how long it is tried.
void SetGameServerCommonParameters(Velmora::Services::Requests::Http::RequestSettings& request,
                                   const Client& client, std::string_view jitterKey,
                                   const CallOptions& options);

// The whole answer.
template <class Request>
Engine::Task<typename Request::ResponseType> Send(const Client& client, std::string_view jitterKey,
                                                  Request request, const CallOptions& options) {
    // Must run before the request is moved. Send is no coroutine, so the client, key and options
    // are read before it returns its task.
    SetGameServerCommonParameters(request, client, jitterKey, options);
    return Velmora::Services::VelmoraServices::Instance().ExecuteRequestAsync(std::move(request),
                                                                              options.canceller);
}
}  // namespace Util

// Turns the whole response into what ResultOf promises the caller. The client and key are held by
// reference and may be gone after the wait, so use them only in the call to Send; request and
// options are the coroutine's own.
template <class Request>
Engine::Task<typename Operation<Request>::Result> Operation<Request>::Run(const Client& client,
                                                                          const std::string& jitterKey,
                                                                          Request request,
                                                                          CallOptions options) {
    using Response = typename Request::ResponseType;
    Response response = co_await Util::Send(client, jitterKey, std::move(request), options);
    // Here a missing result is a valid answer, so the optional goes out as it is instead of
    // throwing.
    if constexpr (std::is_same_v<Response, Velmora::Services::Responses::ResourceReqResponse>) {
        co_return std::move(response.result);
    } else if constexpr (!std::is_void_v<Result>) {
        // A call with a void result skips this branch: it just ends, and failures still arrive
        // through the co_await above.
        if (!response.result)
            throw Velmora::Services::Exceptions::VMRException("The server answered without a result.");
        // Chosen at compile time: a response with a hash member becomes a HashedList, filled in
        // the order items, hash. Others give their bare result.
        if constexpr (requires { response.hash; }) {
            co_return Result{std::move(*response.result), std::move(response.hash)};
        } else {
            co_return std::move(*response.result);
        }
    }
}

}  // namespace GameServer
