#include "quarrow/backend_client/requests/RequestDescription.h"

#include "engine/net/Encoding.h"
#include "quarrow/backend_client/base/AppInfo.h"
#include "quarrow/backend_client/base/VMRUtil.h"

namespace Velmora::Services::Requests::Http {
namespace {

// One segment of a path: it can neither end the segment nor lead to another path.
std::string EncodeSegment(const std::string& value) {
    if (value == "." || value == "..") {
        throw Exceptions::ArgumentException(fmt::format("\"{}\" can't be part of an address", value));
    }
    return Engine::EscapeDataString(value);
}

// What may not stand in an address is escaped; what is escaped already stays.
std::string EncodeWholePath(std::string_view path) {
    while (path.starts_with('/')) path.remove_prefix(1);
    while (path.ends_with('/')) path.remove_suffix(1);
    std::string encoded = "/";
    for (char c : path)
        encoded += c == '/' || c == '%' ? std::string(1, c) : Engine::EscapeDataString({&c, 1});
    return encoded;
}

std::string BuildPath(const RequestSettings& request, const RequestDescription& description) {
    if (!request.customPath.empty()) return EncodeWholePath(request.customPath);
    std::string path;
    auto value = description.pathValues.begin();
    std::string_view rest = description.path;
    while (!rest.empty()) {
        size_t brace = std::min(rest.find('{'), rest.size());
        path += rest.substr(0, brace);
        rest.remove_prefix(brace);
        if (rest.starts_with("{}")) {
            path += EncodeSegment((value++)->get(request));
            rest.remove_prefix(2);
        } else if (rest.starts_with("{app}")) {
            const std::string& appKey = VelmoraAppInfo::Instance().AppKey();
            if (appKey.empty()) throw Exceptions::VMRException("AppKey is not set!");
            path += EncodeSegment(appKey);
            rest.remove_prefix(5);
        }
    }
    return path;
}

}  // namespace

RequestSettings::RequestSettings() : requestId(Engine::ToUuid(Engine::RandomBytes(16))) {}

void QueryWriter::Add(std::string_view name, const std::string& value) {
    if (value.empty()) return;
    if (!text.empty()) text += '&';
    text.append(name).append("=").append(Engine::EscapeDataString(value));
}

void RequestDescription::Validate(Request request) const {
    for (const PathValue& value : pathValues) {
        if (value.ifEmpty == IfEmpty::Fine || !value.get(request).empty()) continue;
        if (value.ifEmpty == IfEmpty::Error) throw Exceptions::ArgumentException(std::string(value.name));
        throw Exceptions::ArgumentNullException(std::string(value.name));
    }
    for (const auto& check : checks) check(request);
}

std::string HttpRequestParser::GetRequestUri(const RequestSettings& request,
                                             const RequestDescription& description) {
    if (!request.serverInfo) throw Exceptions::ArgumentNullException("ServerInfo");
    const ServerCredentials& server = *request.serverInfo;
    QueryWriter query;
    for (const auto& add : description.query) add(request, query);
    std::string uri =
        fmt::format("{}://{}:{}{}", server.scheme, server.host, server.port, BuildPath(request, description));
    if (!query.text.empty()) uri += "?" + query.text;
    return uri;
}

HttpRequestMessage HttpRequestParser::ParseRequest(const RequestSettings& request,
                                                   const RequestDescription& description) {
    HttpRequestMessage message;
    message.requestUri = GetRequestUri(request, description);
    message.method = request.customMethod.empty() ? std::string(description.method) : request.customMethod;
    if (message.method.empty())
        throw Exceptions::ArgumentNullException("HttpMethod", "Http Method is not specified in the request");

    const std::string& serverKey = request.serverInfo->serverKey;
    auto add = [&](std::string_view name, std::string value) {
        message.headers.push_back({std::string(name), std::move(value)});
    };
    add("X-Serverkey", serverKey);
    if (const std::string& appKey = VelmoraAppInfo::Instance().AppKey(); !appKey.empty())
        add("X-Appkey", appKey);
    add("X-SDK-Version", VelmoraAppInfo::SDKVersion);
    if (description.isSessionRequest)
        add("Authorization", "Bearer " + (request.session ? request.session->authToken : ""));
    if (description.logsIn) add("Authorization", VMRUtil::BuildBasicAuthHeader(serverKey, ""));
    for (const auto& header : description.headers) add(header.name, header.get(request));
    for (const Engine::HttpHeader& header : request.customHeaders) message.headers.push_back(header);
    if (description.devOnly) {
        for (const char* name : {"Request-Type", "Request-Type2", "Request-Type3"}) add(name, "customDev");
    }
    if (description.body) message.body = description.body(request);
    return message;
}

}  // namespace Velmora::Services::Requests::Http
