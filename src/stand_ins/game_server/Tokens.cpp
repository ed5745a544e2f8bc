#include "stand_ins/game_server/Tokens.h"

#include <openssl/crypto.h>

#include "engine/net/Encoding.h"

namespace StandIns {
namespace {

std::string WebBase64(std::string_view bytes) {
    std::string text = Engine::ToBase64(bytes);
    while (!text.empty() && text.back() == '=') text.pop_back();
    std::replace(text.begin(), text.end(), '+', '-');
    std::replace(text.begin(), text.end(), '/', '_');
    return text;
}

std::optional<std::string> FromWebBase64(std::string text) {
    std::replace(text.begin(), text.end(), '-', '+');
    std::replace(text.begin(), text.end(), '_', '/');
    text.resize((text.size() + 3) / 4 * 4, '=');
    return Engine::FromBase64(text);
}

std::string Signature(std::string_view key, TokenKind kind, std::string_view signedPart) {
    // Each kind has a key of its own, so that neither passes for the other.
    std::string kindKey = Engine::HmacSha256(key, kind == TokenKind::Session ? "session" : "refresh");
    return WebBase64(Engine::HmacSha256(kindKey, signedPart));
}

}  // namespace

std::string SignToken(std::string_view key, TokenKind kind, const TokenClaims& claims) {
    Json payload = {
        {"tid", claims.id}, {"uid", claims.user}, {"usn", claims.username}, {"exp", claims.expires}};
    if (!claims.vars.empty()) payload["vrs"] = claims.vars;
    std::string text = WebBase64(R"({"alg":"HS256","typ":"JWT"})") + "." + WebBase64(payload.dump());
    return text + "." + Signature(key, kind, text);
}

std::optional<TokenClaims> CheckToken(std::string_view key, TokenKind kind, std::string_view token,
                                      Engine::DateTime now) {
    size_t last = token.rfind('.');
    if (last == std::string_view::npos) return std::nullopt;
    std::string expected = Signature(key, kind, token.substr(0, last));
    std::string_view given = token.substr(last + 1);
    if (given.size() != expected.size() || CRYPTO_memcmp(given.data(), expected.data(), given.size()) != 0) {
        return std::nullopt;
    }
    auto text = FromWebBase64(std::string(token.substr(token.find('.') + 1, last - token.find('.') - 1)));
    if (!text) return std::nullopt;
    Json payload = Json::parse(*text);
    TokenClaims claims{payload["tid"], payload["uid"], payload["usn"], payload.value("vrs", Json::object()),
                       payload["exp"]};
    if (claims.expires <= now.WholeUnixSeconds()) return std::nullopt;
    return claims;
}

}  // namespace StandIns
