// The signed tokens that stand for a log-in: "header.payload.signature", each part in the web's base64.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"
#include "stand_ins/game_server/Database.h"

namespace StandIns {

struct TokenClaims {
    std::string id;  // shared by a session token and its refresh token
    std::string user;
    std::string username;
    Json vars = Json::object();
    int64_t expires = 0;  // Unix seconds
};

enum class TokenKind { Session, Refresh };

std::string SignToken(std::string_view key, TokenKind kind, const TokenClaims& claims);
// Empty for a token of another kind, one that is expired, and one with another signature.
std::optional<TokenClaims> CheckToken(std::string_view key, TokenKind kind, std::string_view token,
                                      Engine::DateTime now);

}  // namespace StandIns
