// A player's log-in as the backend client uses it: two signed tokens and what they say. The game holds a
// GameServer::Session, which is turned into one of these for every call.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"

namespace Velmora::Services {

// What the middle part of a signed token says. Signatures are the server's business.
struct TokenPayload {
    int64_t expires = 0;  // Unix seconds
    std::string username;
    std::string userId;
    std::map<std::string, std::string> vars;

    // Throws when the token can't be decoded or, for a session token, misses one of the first three.
    static TokenPayload Decode(std::string_view token, bool isRefreshToken = false);
};

class Session {
public:
    Session() = default;
    // Throws for tokens that can't be read.
    Session(const std::string& authToken, const std::string& refreshToken, bool created,
            std::optional<Engine::DateTime> createTime = std::nullopt);
    void Refresh(const std::string& authToken, const std::string& refreshToken);

    bool HasExpired() const;
    bool WillExpire(Engine::DateTime at) const { return at > expireTime; }
    bool HasRefreshExpired() const;
    bool WillRefreshExpire(Engine::DateTime at) const { return at > refreshExpireTime; }

    std::string authToken;
    std::string refreshToken;
    bool created = false;  // the log-in made the account
    Engine::DateTime createTime;
    Engine::DateTime expireTime;
    std::string username;
    std::string userId;
    std::map<std::string, std::string> vars;
    Engine::DateTime refreshExpireTime;
};

}  // namespace Velmora::Services
