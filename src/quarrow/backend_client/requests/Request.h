// Every endpoint of the backend is one request class: its parameters as members and, once, the list of what
// becomes of them. That list is all the client reads (RequestDescription.h).
//
//     struct GetLeaderboardRecordsRequest : HttpSessionRequest<GetLeaderboardRecordsResponse> {
//         std::string leaderboardId;
//         std::vector<std::string> ownerIDs;
//         static constexpr auto Parts() {
//             using R = GetLeaderboardRecordsRequest;
//             return RequestParts(Get("/v2/leaderboard/{}"), Path("LeaderboardId", &R::leaderboardId),
//                                 Query("owner_ids", &R::ownerIDs));
//         }
//     };
//
// Where a member stands, a member function or a lambda taking the request does as well.
#pragma once

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "engine/json/JsonFields.h"
#include "engine/net/HttpMessage.h"
#include "engine/tasks/Cancellation.h"
#include "engine/tasks/Task.h"
#include "quarrow/backend_client/base/Session.h"
#include "quarrow/backend_client/responses/Responses.h"

namespace Velmora::Services::Requests::Http {

// What every list of requests speaks of.
using namespace Responses;
using Engine::Field;
using Engine::FieldList;

// A text that may be missing, which is not the same as an empty one in a body. A query leaves both out.
using Text = std::optional<std::string>;

struct ServerCredentials {
    std::string scheme;
    std::string host;
    int port = 0;
    std::string serverKey;
};

// How often a failed request is sent again, and when.
class IRetrySettings {
public:
    virtual ~IRetrySettings() = default;
    // All sends together.
    virtual int AttemptCount() const = 0;
    // Milliseconds; asked once before each repetition.
    virtual int GetNextRetryInterval() = 0;
};

class ISessionRefreshProvider {
public:
    virtual ~ISessionRefreshProvider() = default;
    virtual Engine::Task<> Refresh(Session& session) = 0;
};

// What every call needs beside its parameters.
struct RequestSettings {
    RequestSettings();

    std::optional<ServerCredentials> serverInfo;
    Engine::CancellationToken cancellationToken;
    std::shared_ptr<IRetrySettings> retrySettings;  // none: sent once
    float timeoutSeconds = 15;
    std::shared_ptr<ISessionRefreshProvider> sessionRefreshProvider;
    Engine::HttpHeaders customHeaders;
    Engine::JsonStyle jsonSerializerSettings = Engine::JsonStyle::Plain;  // how the answer is read
    // For development: a verb and a path that replace those of the request's list.
    std::string customMethod;
    std::string customPath;
    std::string requestId;  // names the request in logs and diagnostics

    // The player on whose behalf the call is made.
    std::optional<Session> session;
};

template <class Response = HttpResponseBase<>>
struct HttpRequestBase : RequestSettings {
    using ResponseType = Response;
    static constexpr bool IsSessionRequest = false;
};

template <class Response = HttpResponseBase<>>
struct HttpSessionRequest : HttpRequestBase<Response> {
    static constexpr bool IsSessionRequest = true;
};

// The parts of a request's list.
struct VerbPart {
    std::string_view method;
    std::string_view path;
};
// "{}" in the path stands for the next Path value, encoded as one segment; "{app}" for the application's key.
constexpr VerbPart Get(std::string_view path) {
    return {"GET", path};
}
constexpr VerbPart Post(std::string_view path) {
    return {"POST", path};
}
constexpr VerbPart Put(std::string_view path) {
    return {"PUT", path};
}
constexpr VerbPart Patch(std::string_view path) {
    return {"PATCH", path};
}
constexpr VerbPart Delete(std::string_view path) {
    return {"DELETE", path};
}

enum class PartKind { Path, FreePath, ErrorPath, Query, Header, Body, TextBody, Required };
template <PartKind Kind, class Getter>
struct ValuePart {
    std::string_view name;
    Getter get;
};

// An empty value is refused with an error that names it.
template <class G>
constexpr auto Path(std::string_view name, G get) {
    return ValuePart<PartKind::Path, G>{name, get};
}
// The same with a plain argument error, whose message is the name.
template <class G>
constexpr auto PathOrError(std::string_view name, G get) {
    return ValuePart<PartKind::ErrorPath, G>{name, get};
}
// An empty value is the server's business.
template <class G>
constexpr auto FreePath(G get) {
    return ValuePart<PartKind::FreePath, G>{"", get};
}
// One pair a value; a list gives one for each element, in order.
template <class G>
constexpr auto Query(std::string_view name, G get) {
    return ValuePart<PartKind::Query, G>{name, get};
}
template <class G>
constexpr auto Header(std::string_view name, G get) {
    return ValuePart<PartKind::Header, G>{name, get};
}
// A record, sent as JSON without what is missing.
template <class G>
constexpr auto JsonBody(G get) {
    return ValuePart<PartKind::Body, G>{"", get};
}
// A text that is sent as it stands, or nothing.
template <class G>
constexpr auto TextBody(G get) {
    return ValuePart<PartKind::TextBody, G>{"", get};
}
// A text in the body that may not be empty.
template <class G>
constexpr auto Required(std::string_view name, G get) {
    return ValuePart<PartKind::Required, G>{name, get};
}

enum class RequestOption {
    LogsIn,            // authorised with the server key itself
    HoldsCredentials,  // neither its body nor its answer's goes into a log
    DevOnly,           // three development headers
    StaticCache,       // the answer may come from the local cache
};

template <class... Parts>
constexpr auto RequestParts(Parts... parts) {
    return [=](auto&& visitor) { (visitor(parts), ...); };
}

}  // namespace Velmora::Services::Requests::Http
