#include "engine/net/Network.h"

#include "engine/net/Encoding.h"

namespace Engine {

void CheckRequest(const HttpRequest& request) {
    auto check = [](std::string_view what, std::string_view text) {
        if (text.find_first_of(std::string_view("\r\n\0", 3)) != std::string_view::npos) {
            throw std::invalid_argument(fmt::format("an HTTP {} holds a line end or a zero byte", what));
        }
    };
    check("method", request.method);
    check("address", request.url);
    for (const HttpHeader& header : request.headers) {
        check("header", header.name);
        check("header", header.value);
        if (header.name.empty() || header.name.find_first_of(": ") != std::string::npos) {
            throw std::invalid_argument(fmt::format("\"{}\" is no name for an HTTP header", header.name));
        }
    }
    auto url = SplitUrl(request.url);
    if (!url || (url->scheme != "http" && url->scheme != "https")) {
        // The query may hold secrets, so it stays out of the message.
        throw std::invalid_argument("not an HTTP address: " + request.url.substr(0, request.url.find('?')));
    }
}

void UnpackBody(HttpResponse& response) {
    const std::string* encoding = FindHeader(response.headers, "Content-Encoding");
    if (!encoding || response.body.empty() || EqualWithoutCase(*encoding, "identity")) return;
    if (!EqualWithoutCase(*encoding, "gzip") && !EqualWithoutCase(*encoding, "deflate")) {
        throw NetworkError("the answer is encoded in an unknown way: " + *encoding);
    }
    try {
        response.body = Decompress(response.body);
    } catch (const std::runtime_error& error) {
        throw NetworkError(fmt::format("the answer cannot be unpacked: {}", error.what()));
    }
}

}  // namespace Engine
