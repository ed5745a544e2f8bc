// An HTTP request and its answer as plain values: what the client sends, what a server behind it answers.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Engine {

struct HttpHeader {
    std::string name;
    std::string value;
};
using HttpHeaders = std::vector<HttpHeader>;

// The first value under the name, compared without case; null when there is none.
const std::string* FindHeader(const HttpHeaders& headers, std::string_view name);

struct HttpRequest {
    std::string method = "GET";
    std::string url;
    // Sent exactly as they stand, and no others but those that HTTP itself needs.
    HttpHeaders headers;
    std::string body;
    // For the whole exchange, the answer's last byte included.
    double timeoutSeconds = 15;
    // The limit holds for each pause between two bytes instead: for a large file on a slow line.
    bool isLimitForPauses = false;
    bool followRedirects = false;
};

struct HttpResponse {
    int status = 0;
    std::string reason;
    HttpHeaders headers;
    // Unpacked already when it came compressed.
    std::string body;
};

// "Not Found"; empty for a status that has no phrase.
std::string_view ReasonPhrase(int status);

}  // namespace Engine
