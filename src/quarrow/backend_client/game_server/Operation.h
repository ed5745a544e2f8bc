// A call of the game-server client is a constant of this type: it names the request that it sends, and the
// answer's type follows from that.
#pragma once

#include "quarrow/backend_client/game_server/Client.h"
#include "quarrow/backend_client/requests/Request.h"
#include "quarrow/backend_client/responses/Responses.h"

namespace GameServer {

// What a caller gets of a response: nothing, its record, or a list with its hash.
template <class Response>
struct ResultOf;
template <>
struct ResultOf<Velmora::Services::Responses::HttpResponseBase<>> {
    using Type = void;
};
template <class T>
struct ResultOf<Velmora::Services::Responses::HttpResponseBase<T>> {
    using Type = T;
};
template <class T>
struct ResultOf<Velmora::Services::Responses::DetailedListResponse<T>> {
    using Type = std::vector<T>;
};
template <>
struct ResultOf<Velmora::Services::Responses::ResourceReqResponse> {
    using Type = std::optional<Velmora::Services::Model::ResourceRequest>;
};
template <class T>
struct HashedList {
    std::vector<T> items;
    std::string hash;  // changes with the list
};
template <class T>
struct ResultOf<Velmora::Services::Responses::HashedListResponse<T>> {
    using Type = HashedList<T>;
};

template <class Request>
struct Operation {
    using Result = typename ResultOf<typename Request::ResponseType>::Type;

    // The client and the session are read before the call first waits.
    Engine::Task<Result> operator()(const Client& client, const Session& session, Request request = {},
                                    CallOptions options = {}) const
        requires Request::IsSessionRequest
    {
        request.session = session;
        return Run(client, session.authToken, std::move(request), std::move(options));
    }
    // A call without a player.
    Engine::Task<Result> operator()(const Client& client, Request request = {},
                                    CallOptions options = {}) const
        requires(!Request::IsSessionRequest)
    {
        return Run(client, "null", std::move(request), std::move(options));
    }

private:
    // Defined in RunOperation.h; compiled once for each request of the catalogue, by subject.
    static Engine::Task<Result> Run(const Client& client, const std::string& jitterKey, Request request,
                                    CallOptions options);
};

}  // namespace GameServer
