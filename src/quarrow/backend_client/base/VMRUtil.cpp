#include "quarrow/backend_client/base/VMRUtil.h"

#include <atomic>

#include "engine/net/Encoding.h"

namespace Velmora::Services::VMRUtil {

std::string BuildBasicAuthHeader(std::string_view userName, std::string_view password) {
    return "Basic " + Engine::ToBase64(fmt::format("{}:{}", userName, password));
}

std::string CalculateHash(std::string_view text) {
    return text.empty() ? "" : Engine::ToHex(Engine::Md5(text));
}

std::string GenerateCID() {
    static std::atomic<int32_t> last = 0;
    return std::to_string(++last);
}

std::string GetETag(const Engine::HttpResponse& response) {
    const std::string* tag = Engine::FindHeader(response.headers, "etag");
    return tag ? *tag : "";
}

Engine::JsonValue ConvertToJObject(std::string_view text) {
    if (text.find_first_not_of(" \t\r\n") == std::string_view::npos) return {};
    std::string reason = "not an object";
    try {
        Engine::JsonValue value = Engine::JsonValue::Parse(text);
        if (value.IsObject()) return value;
    } catch (const Engine::JsonError& error) {
        reason = error.what();
    }
    throw Exceptions::VMRException("Failed to convert string to json object. " + reason);
}

}  // namespace Velmora::Services::VMRUtil
