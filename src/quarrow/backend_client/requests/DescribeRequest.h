// Turns a request's Parts() into its table. Needed only where requests are sent (game_server/RunOperation.h).
#pragma once

#include "engine/base/TypeName.h"
#include "engine/json/Json.h"
#include "quarrow/backend_client/requests/RequestDescription.h"

namespace Velmora::Services::Requests::Http {

template <class RequestType>
struct DescriptionCollector {
    RequestDescription& description;

    static const RequestType& Cast(const RequestSettings& request) {
        return static_cast<const RequestType&>(request);
    }

    void operator()(const VerbPart& verb) const {
        description.method = verb.method;
        description.path = verb.path;
    }
    void operator()(RequestOption option) const {
        description.logsIn |= option == RequestOption::LogsIn;
        description.holdsCredentials |= option == RequestOption::HoldsCredentials;
        description.devOnly |= option == RequestOption::DevOnly;
        description.staticCache |= option == RequestOption::StaticCache;
    }
    template <PartKind Kind, class G>
    void operator()(const ValuePart<Kind, G>& part) const {
        auto get = [get = part.get](const RequestSettings& request) -> decltype(auto) {
            return std::invoke(get, Cast(request));
        };
        if constexpr (Kind == PartKind::Path || Kind == PartKind::ErrorPath || Kind == PartKind::FreePath) {
            using enum RequestDescription::IfEmpty;
            auto ifEmpty = Kind == PartKind::Path ? NullError : Kind == PartKind::ErrorPath ? Error : Fine;
            description.pathValues.push_back({part.name, ifEmpty, get});
        } else if constexpr (Kind == PartKind::Query) {
            description.query.push_back(
                [get, name = part.name](const RequestSettings& request, QueryWriter& query) {
                    query.Add(name, get(request));
                });
        } else if constexpr (Kind == PartKind::Header) {
            description.headers.push_back({part.name, get});
        } else if constexpr (Kind == PartKind::Body) {
            description.body = [get](const RequestSettings& request) -> Text {
                return Engine::ToJson(get(request), Engine::JsonStyle::Body);
            };
        } else if constexpr (Kind == PartKind::TextBody) {
            description.body = get;
        } else {
            description.checks.push_back([get, name = part.name](const RequestSettings& request) {
                if (get(request).empty()) throw Exceptions::ArgumentNullException(std::string(name));
            });
        }
    }
};

// The table of a request class, made when it is first needed.
template <class RequestType>
const RequestDescription& DescriptionOf() {
    static const RequestDescription description = [] {
        RequestDescription made;
        made.name = Engine::ShortTypeName<RequestType>();
        RequestType::Parts()(DescriptionCollector<RequestType>{made});
        made.isSessionRequest = RequestType::IsSessionRequest;
        made.makeResponse = []() -> std::unique_ptr<HttpResponseBase<>> {
            return std::make_unique<typename RequestType::ResponseType>();
        };
        if constexpr (requires(const RequestType& request) { request.ValidateRequest(); }) {
            made.checks.push_back([](const RequestSettings& request) {
                static_cast<const RequestType&>(request).ValidateRequest();
            });
        }
        return made;
    }();
    return description;
}

}  // namespace Velmora::Services::Requests::Http
