// Logging in, linked identities, sessions, and what an account shows.
#include <openssl/crypto.h>
#include <openssl/evp.h>

#include "engine/net/Encoding.h"
#include "stand_ins/game_server/Route.h"
#include "stand_ins/game_server/Tokens.h"

namespace StandIns {
namespace {

constexpr const char* UserColumns =
    "id, username, display_name, avatar_url, lang_tag, location, timezone, metadata, rating, level, cheater "
    "AS c, "
    "create_time, update_time";

std::string HashPassword(const std::string& password, std::string_view salt) {
    unsigned char key[32];
    PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                      reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                      100'000, EVP_sha256(), sizeof key, key);
    return Engine::ToHex(salt) + ":" + Engine::ToHex({reinterpret_cast<char*>(key), sizeof key});
}

bool IsPassword(const std::string& password, const std::string& stored) {
    std::string salt;
    for (size_t i = 0; i + 1 < stored.size() && stored[i] != ':'; i += 2) {
        salt += static_cast<char>(std::stoi(stored.substr(i, 2), nullptr, 16));
    }
    std::string given = HashPassword(password, salt);
    return given.size() == stored.size() && CRYPTO_memcmp(given.data(), stored.data(), given.size()) == 0;
}

// An identity that a player claims. Tokens of other services cannot be checked here, so each token is its own
// identity.
struct Identity {
    std::string type;
    std::string id;
    std::optional<std::string> password;
    Json vars;
};

Identity ReadIdentity(Call& call) {
    Identity identity{call.path[0], "", std::nullopt, call.body.Object("vars")};
    if (identity.type == "device" || identity.type == "custom") {
        identity.id = call.body.RequiredText("id");
        if (identity.id.size() > 128) throw Refusal(400, "the id is longer than 128 bytes");
    } else if (identity.type == "email") {
        identity.id = call.body.RequiredText("email");
        identity.password = call.body.RequiredText("password");
    } else if (identity.type == "gamecenter") {
        identity.id = call.body.RequiredText("player_id");
        for (const char* name : {"bundle_id", "public_key_url", "salt", "signature", "timestamp_seconds"}) {
            call.body.RequiredText(name);
        }
    } else if (identity.type == "facebookinstantgame") {
        identity.id = call.body.RequiredText("signed_player_info");
    } else if (identity.type == "apple" || identity.type == "google" || identity.type == "steam" ||
               identity.type == "facebook") {
        identity.id = call.body.RequiredText("token");
    } else {
        throw Refusal(404, "no way to log in is called " + identity.type);
    }
    return identity;
}

void Link(Call& call, const Identity& identity, const std::string& user) {
    std::optional<std::string> secret;
    if (identity.password) secret = HashPassword(*identity.password, call.randomBytes(16));
    call.data.Run("INSERT INTO identity (type, id, user_id, secret, vars) VALUES (?, ?, ?, ?, ?)",
                  identity.type, identity.id, user, secret,
                  identity.vars.is_null() ? Json("{}") : Json(identity.vars.dump()));
}

void CheckUsername(Call& call, const std::string& username) {
    bool plain =
        !username.empty() && username.size() <= 128 &&
        std::none_of(username.begin(), username.end(), [](unsigned char c) { return c < 0x20 || c == 0x7f; });
    if (!plain) throw Refusal(400, "the user name is not usable");
    if (!call.data.First("SELECT id FROM account WHERE username = ? AND id <> ?", username, call.user)
             .is_null()) {
        throw Refusal(409, "the user name is taken");
    }
}

std::string Generate(Call& call) {
    static constexpr char Letters[] = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ";
    std::string name;
    for (unsigned char byte : call.randomBytes(10)) name += Letters[byte % 52];
    return name;
}

Json NewSession(Call& call, const std::string& user, const Json& vars, bool created) {
    Json account = call.data.First("SELECT username FROM account WHERE id = ?", user);
    TokenClaims claims{call.NewId(), user, account["username"], vars.is_null() ? Json::object() : vars,
                       call.now.WholeUnixSeconds() + static_cast<int64_t>(call.settings.sessionSeconds)};
    std::string token = SignToken(call.serverKey, TokenKind::Session, claims);
    claims.expires += 30 * 86400;
    return {{"created", created},
            {"token", token},
            {"refresh_token", SignToken(call.serverKey, TokenKind::Refresh, claims)}};
}

Json Authenticate(Call& call) {
    Identity identity = ReadIdentity(call);
    auto username = call.query.Text("username");
    auto create = call.query.Flag("create");
    call.query.Flag("sync");
    Json known = call.data.First("SELECT user_id, secret FROM identity WHERE type = ? AND id = ?",
                                 identity.type, identity.id);
    if (!known.is_null()) {
        if (identity.password && !IsPassword(*identity.password, known["secret"])) {
            throw Refusal(401, "wrong password");
        }
        return NewSession(call, known["user_id"], identity.vars, false);
    }
    if (create == false) throw Refusal(404, "no account has this identity");

    if (username) CheckUsername(call, *username);
    std::string user = call.NewId();
    call.data.Run("INSERT INTO account (id, username, create_time, update_time) VALUES (?, ?, ?, ?)", user,
                  username ? *username : Generate(call), call.Now(), call.Now());
    Link(call, identity, user);
    return NewSession(call, user, identity.vars, true);
}

Json LinkIdentity(Call& call) {
    Identity identity = ReadIdentity(call);
    call.query.Flag("sync");
    Json known =
        call.data.First("SELECT user_id FROM identity WHERE type = ? AND id = ?", identity.type, identity.id);
    if (known.is_null()) {
        Link(call, identity, call.user);
    } else if (known["user_id"] != call.user) {
        throw Refusal(409, "another account has this identity");
    }
    return Json::object();
}

Json UnlinkIdentity(Call& call) {
    Identity identity = ReadIdentity(call);
    if (call.data.First("SELECT COUNT(*) AS n FROM identity WHERE user_id = ?", call.user)["n"] == 1) {
        throw Refusal(403, "an account keeps its last identity");
    }
    if (call.data.Run("DELETE FROM identity WHERE type = ? AND id = ? AND user_id = ?", identity.type,
                      identity.id, call.user) == 0) {
        throw Refusal(404, "the account has no such identity");
    }
    return Json::object();
}

Json ForceLink(Call& call) {
    Identity identity{
        call.query.RequiredText("serviceName"), call.query.RequiredText("serviceId"), std::nullopt, {}};
    call.data.Run("DELETE FROM identity WHERE type = ? AND id = ?", identity.type, identity.id);
    Link(call, identity, call.user);
    call.plainText = NewSession(call, call.user, {}, false)["token"].get<std::string>();
    return {};
}

Json RefreshSession(Call& call) {
    call.body.RequiredInteger("AuthenticationType");
    auto claims = CheckToken(call.serverKey, TokenKind::Refresh, call.body.RequiredText("token"), call.now);
    Json vars = call.body.Object("vars");
    bool ended =
        claims && !call.data.First("SELECT id FROM ended_session WHERE id = ?", claims->id).is_null();
    if (!claims || ended) throw Refusal(401, "the refresh token is not valid");
    return NewSession(call, claims->user, vars.is_null() ? claims->vars : vars, false);
}

Json LogOut(Call& call) {
    if (call.body.Text("token") != call.token) throw Refusal(400, "the token is not that of the session");
    call.body.Text("refresh_token");
    auto claims = CheckToken(call.serverKey, TokenKind::Session, call.token, call.now);
    call.data.Run("INSERT OR IGNORE INTO ended_session (id) VALUES (?)", claims->id);
    return Json::object();
}

Json GetUsers(Call& call) {
    Json users = Json::array();
    auto add = [&](std::string_view column, const std::vector<std::string>& values) {
        for (const std::string& value : values) {
            Json found = call.data.First(fmt::format("SELECT id FROM account WHERE {} = ?", column), value);
            if (!found.is_null()) users.push_back(PublicUser(call.data, found["id"]));
        }
    };
    add("id", call.query.List("ids"));
    add("username", call.query.List("usernames"));
    for (const std::string& id : call.query.List("facebook_ids")) {
        Json found = call.data.First("SELECT user_id FROM identity WHERE type = 'facebook' AND id = ?", id);
        if (!found.is_null()) users.push_back(PublicUser(call.data, found["user_id"]));
    }
    return {{"users", users}};
}

// Changes what the body names and leaves the rest.
void UpdateAccount(Call& call) {
    if (auto username = call.body.Text("username")) {
        CheckUsername(call, *username);
        call.data.Run("UPDATE account SET username = ? WHERE id = ?", *username, call.user);
    }
    if (auto name = call.body.Text("display_name")) {
        bool refused =
            std::any_of(call.refusedNames.begin(), call.refusedNames.end(),
                        [&](const std::string& word) { return name->find(word) != std::string::npos; });
        call.data.Run("UPDATE account SET display_name = ? WHERE id = ?", refused ? "***" : *name, call.user);
    }
    for (const char* column : {"avatar_url", "lang_tag", "location", "timezone"}) {
        if (auto value = call.body.Text(column)) {
            call.data.Run(fmt::format("UPDATE account SET {} = ? WHERE id = ?", column), *value, call.user);
        }
    }
    for (const char* column : {"rating", "level"}) {
        if (auto value = call.body.Integer(column)) {
            call.data.Run(fmt::format("UPDATE account SET {} = ? WHERE id = ?", column), *value, call.user);
        }
    }
    call.data.Run("UPDATE account SET update_time = ? WHERE id = ?", call.Now(), call.user);
}

Json UpdateProfile(Call& call) {
    UpdateAccount(call);
    return PublicUser(call.data, call.user);
}

Json UpdateStandardAccount(Call& call) {
    if (call.body.Has("rating") || call.body.Has("level")) throw Refusal(400, "body: not for this route");
    UpdateAccount(call);
    return Json::object();
}

Json ChangeRating(Call& call) {
    call.data.Run("UPDATE account SET rating = rating + ? WHERE id = ?", call.body.RequiredInteger("delta"),
                  call.user);
    return Json::object();
}

Json GetAccount(Call& call) {
    Json account = {{"user", PublicUser(call.data, call.user)}, {"wallet", "{}"}};
    account["devices"] =
        call.data.Rows("SELECT id, vars FROM identity WHERE user_id = ? AND type = 'device'", call.user);
    for (auto [type, name] : {std::pair{"email", "email"}, std::pair{"custom", "custom_id"}}) {
        Json linked =
            call.data.First("SELECT id FROM identity WHERE user_id = ? AND type = ?", call.user, type);
        if (!linked.is_null()) account[name] = linked["id"];
    }
    return account;
}

Json DeleteAccount(Call& call) {
    call.data.Run("DELETE FROM account WHERE id = ?", call.user);
    return Json::object();
}

Json WriteMetadata(Call& call) {
    Json metadata = call.body.TakeAll();
    call.data.Run("UPDATE account SET metadata = ? WHERE id = ?", metadata.dump(), call.user);
    return Json::object();
}

Json MergeMetadata(Call& call) {
    Json metadata = Json::parse(PublicUser(call.data, call.user)["metadata"].get<std::string>());
    metadata.merge_patch(call.body.TakeAll());
    call.data.Run("UPDATE account SET metadata = ? WHERE id = ?", metadata.dump(), call.user);
    return metadata;
}

// Nothing is sold here.
Json GetPurchases(Call&) {
    return {{"purchases_count", 0},      {"last_purchase_time", "0001-01-01T00:00:00"},
            {"money_spent", 0.0},        {"avg_purchase_time", 0.0},
            {"max_purchase_value", 0.0}, {"avg_purchase_value", 0.0}};
}

}  // namespace

Json PublicUser(Database& data, const std::string& id) {
    Json user = data.First(fmt::format("SELECT {} FROM account WHERE id = ?", UserColumns), id);
    if (user.is_null()) return user;
    user["online"] = false;
    user["edge_count"] =
        data.First("SELECT COUNT(*) AS n FROM friend WHERE user_id = ? AND state = 0", id)["n"];
    return user;
}

void AddAccountRoutes(Routes& routes) {
    routes.insert(routes.end(),
                  {
                      {"POST", "/v2/account/authenticate/{type}", Access::LogIn, Authenticate},
                      {"POST", "/v2/account/link/{type}", Access::Session, LinkIdentity},
                      {"POST", "/v2/account/unlink/{type}", Access::Session, UnlinkIdentity},
                      {"POST", "/api/{app}/v1/login/force_link", Access::Session, ForceLink},
                      {"POST", "/v2/account/session/refresh", Access::LogIn, RefreshSession},
                      {"POST", "/v2/session/logout", Access::Session, LogOut},
                      {"GET", "/v2/user", Access::Session, GetUsers},
                      {"PUT", "/api/{app}/v1/user/profile", Access::Session, UpdateProfile},
                      {"PUT", "/api/{app}/v1/user/profile/rating", Access::Session, ChangeRating},
                      {"GET", "/v2/account", Access::Session, GetAccount},
                      {"PUT", "/v2/account", Access::Session, UpdateStandardAccount},
                      {"DELETE", "/v2/account", Access::Session, DeleteAccount},
                      {"GET", "/api/{app}/v1/account", Access::Session, GetAccount},
                      {"PUT", "/api/{app}/v1/user", Access::Session, WriteMetadata},
                      {"PATCH", "/api/{app}/v1/user", Access::Session, MergeMetadata},
                      {"GET", "/api/{app}/v1/user/money", Access::Session, GetPurchases},
                  });
}

}  // namespace StandIns
