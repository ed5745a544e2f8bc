// The reader of request lists: turns a request's Parts() into a table once, and any request into an HTTP
// message from that table.
#pragma once

#include <functional>

#include "quarrow/backend_client/base/Errors.h"
#include "quarrow/backend_client/requests/Request.h"

namespace Velmora::Services::Requests::Http {

// Collects "name=value" pairs; what is missing or empty leaves none.
class QueryWriter {
public:
    void Add(std::string_view name, const std::string& value);
    void Add(std::string_view name, bool value) { Add(name, std::string(value ? "true" : "false")); }
    template <class T>
        requires std::integral<T>
    void Add(std::string_view name, T value) {
        Add(name, std::to_string(value));
    }
    template <class T>
        requires requires(const T& value) { value.ToText(); }
    void Add(std::string_view name, const T& value) {
        Add(name, value.ToText());
    }
    // A pair has a name of its own.
    void Add(std::string_view, const std::pair<std::string, std::string>& value) {
        Add(value.first, value.second);
    }
    template <class T>
    void Add(std::string_view name, const std::optional<T>& value) {
        if (value) Add(name, *value);
    }
    template <class T>
        requires(!std::is_same_v<T, std::string> && requires(const T& list) { *list.begin(); })
    void Add(std::string_view name, const T& list) {
        for (const auto& value : list) Add(name, value);
    }

    std::string text;
};

// A message about to be sent, before it is compressed.
struct HttpRequestMessage {
    std::string method;
    std::string requestUri;
    Engine::HttpHeaders headers;
    Text body;
};

struct RequestDescription {
    using Request = const RequestSettings&;
    enum class IfEmpty { NullError, Error, Fine };
    struct PathValue {
        std::string_view name;
        IfEmpty ifEmpty;
        std::function<std::string(Request)> get;
    };
    struct HeaderValue {
        std::string_view name;
        std::function<std::string(Request)> get;
    };

    std::string_view name;  // of the request class
    std::string_view method;
    std::string_view path;
    std::vector<PathValue> pathValues;
    std::vector<std::function<void(Request, QueryWriter&)>> query;
    std::vector<HeaderValue> headers;
    std::function<Text(Request)> body;
    std::vector<std::function<void(Request)>> checks;
    std::unique_ptr<HttpResponseBase<>> (*makeResponse)() = nullptr;
    bool isSessionRequest = false;
    bool logsIn = false;
    bool holdsCredentials = false;
    bool devOnly = false;
    bool staticCache = false;

    // Throws when something that the request needs is missing.
    void Validate(Request request) const;
};

class HttpRequestParser {
public:
    static HttpRequestMessage ParseRequest(const RequestSettings& request,
                                           const RequestDescription& description);
    static std::string GetRequestUri(const RequestSettings& request, const RequestDescription& description);
};

}  // namespace Velmora::Services::Requests::Http
