#include "quarrow/backend_client/base/Session.h"

#include "engine/json/Json.h"
#include "engine/net/Encoding.h"
#include "quarrow/backend_client/base/Errors.h"

namespace Velmora::Services {
namespace {

Engine::DateTime Now() {
    return Engine::SystemClock().UtcNow();
}

Engine::DateTime FromSeconds(int64_t seconds) {
    return Engine::DateTime(seconds * Engine::DateTime::TicksPerSecond);
}

Engine::JsonValue DecodePayload(std::string_view token) {
    size_t first = token.find('.');
    if (first == std::string_view::npos) throw Exceptions::VMRException("The token has no payload.");
    std::string payload(token.substr(first + 1, token.find('.', first + 1) - first - 1));
    std::replace(payload.begin(), payload.end(), '-', '+');
    std::replace(payload.begin(), payload.end(), '_', '/');
    payload.resize((payload.size() + 3) / 4 * 4, '=');
    auto text = Engine::FromBase64(payload);
    if (!text) throw Exceptions::VMRException("The token's payload is not base64.");
    Engine::JsonValue claims = Engine::JsonValue::Parse(*text);
    if (!claims.IsObject()) throw Exceptions::VMRException("The token's payload is not an object.");
    return claims;
}

}  // namespace

TokenPayload TokenPayload::Decode(std::string_view token, bool isRefreshToken) {
    Engine::JsonValue claims = DecodePayload(token);
    auto require = [&](const char* name) {
        if (!claims.Has(name)) throw Exceptions::VMRException(fmt::format("The token lacks \"{}\".", name));
        return claims[name];
    };
    TokenPayload payload;
    payload.expires = Engine::FromJson<Engine::DateTime>(require("exp")).WholeUnixSeconds();
    if (isRefreshToken) return payload;
    payload.username = require("usn").AsText();
    payload.userId = require("uid").AsText();
    if (claims["vrs"].IsObject()) {
        for (Engine::JsonNode entry : claims["vrs"]) payload.vars[std::string(entry.Name())] = entry.AsText();
    }
    return payload;
}

Session::Session(const std::string& authToken, const std::string& refreshToken, bool created,
                 std::optional<Engine::DateTime> createTime)
    : created(created), createTime(createTime ? *createTime : Now()) {
    Refresh(authToken, refreshToken);
}

void Session::Refresh(const std::string& newAuthToken, const std::string& newRefreshToken) {
    TokenPayload payload = TokenPayload::Decode(newAuthToken);
    if (!newRefreshToken.empty()) {
        refreshExpireTime = FromSeconds(TokenPayload::Decode(newRefreshToken, true).expires);
    }
    authToken = newAuthToken;
    refreshToken = newRefreshToken;
    expireTime = FromSeconds(payload.expires);
    username = payload.username;
    userId = payload.userId;
    for (auto& [name, value] : payload.vars) vars[name] = value;
}

bool Session::HasExpired() const {
    return WillExpire(Now());
}
bool Session::HasRefreshExpired() const {
    return WillRefreshExpire(Now());
}

}  // namespace Velmora::Services
