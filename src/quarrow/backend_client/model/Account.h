// What the backend sends and takes: sessions, accounts, users and stored objects. A text that the server
// leaves out reads as empty; `Text` marks those where missing and empty mean different things.
//
// Some records carry JSON that only the game understands. Their GetDeserialized functions read it as a type
// of the caller's own (include model/Deserialize.h there):
//
//     if (auto reward = letter.GetDeserializedAttachment<Reward>()) Give(*reward);
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"
#include "engine/json/JsonWriter.h"

namespace Velmora::Services::Model {

using Engine::Field;
using Engine::FieldList;

using Text = std::optional<std::string>;
// What a date is until one is read.
inline constexpr Engine::DateTime Earliest(-62135596800 * Engine::DateTime::TicksPerSecond);

// Nothing when there is no JSON or it is null; throws Engine::JsonError when it does not fit.
template <class T, class Source>
std::optional<T> Deserialize(const Source& json, const Engine::JsonStyle& style);

// The answer to a log-in or a refresh: two signed tokens.
struct WebApiSession {
    bool created = false;  // the log-in made the account
    std::string refreshToken;
    std::string token;

    static constexpr auto Fields() {
        return FieldList(Field("created", &WebApiSession::created),
                         Field("refresh_token", &WebApiSession::refreshToken),
                         Field("token", &WebApiSession::token));
    }
};

struct User {
    std::string appleId;
    Text avatarUrl;  // the game keeps a player's looks here, as JSON
    std::string createTime;
    Text displayName;
    int32_t edgeCount = 0;  // number of friends
    std::string facebookId;
    std::string facebookInstantGameId;
    std::string gameCenterId;
    std::string googleId;
    std::string id;
    std::string langTag;
    std::string location;
    Text metadata;  // JSON text
    bool online = false;
    std::string steamId;
    std::string timezone;
    std::string updateTime;
    std::string username;
    int64_t rating = 0;
    int64_t level = 0;
    std::map<std::string, int32_t> resorceRequestHelpCount;
    bool isCheater = false;

    template <class T>
    std::optional<T> GetDeserializedMetadata(
        const Engine::JsonStyle& style = Engine::JsonStyle::Plain) const {
        return Deserialize<T>(metadata, style);
    }
    // For logs.
    std::string ToString() const;

    static constexpr auto Fields() {
        return FieldList(
            Field("apple_id", &User::appleId), Field("avatar_url", &User::avatarUrl),
            Field("create_time", &User::createTime), Field("display_name", &User::displayName),
            Field("edge_count", &User::edgeCount), Field("facebook_id", &User::facebookId),
            Field("facebook_instant_game_id", &User::facebookInstantGameId),
            Field("gamecenter_id", &User::gameCenterId), Field("google_id", &User::googleId),
            Field("id", &User::id), Field("lang_tag", &User::langTag), Field("location", &User::location),
            Field("metadata", &User::metadata), Field("online", &User::online),
            Field("steam_id", &User::steamId), Field("timezone", &User::timezone),
            Field("update_time", &User::updateTime), Field("username", &User::username),
            Field("rating", &User::rating), Field("level", &User::level),
            Field("resource_request_help", &User::resorceRequestHelpCount), Field("c", &User::isCheater));
    }
};

struct UserCollection {
    std::vector<User> users;

    static constexpr auto Fields() { return FieldList(Field("Users", &UserCollection::users)); }
};

struct AccountDevice {
    std::string id;
    std::map<std::string, std::string> vars;

    static constexpr auto Fields() {
        return FieldList(Field("id", &AccountDevice::id), Field("vars", &AccountDevice::vars));
    }
};

struct Account {
    std::string customId;
    std::vector<AccountDevice> devices;
    std::string disableTime;
    std::string email;
    std::optional<User> user;
    std::string verifyTime;
    std::string wallet;  // JSON text

    static constexpr auto Fields() {
        return FieldList(Field("custom_id", &Account::customId), Field("devices", &Account::devices),
                         Field("disable_time", &Account::disableTime), Field("email", &Account::email),
                         Field("user", &Account::user), Field("verify_time", &Account::verifyTime),
                         Field("wallet", &Account::wallet));
    }
};

struct UserPurchaseData {
    int32_t count = 0;
    std::optional<Engine::DateTime> lastTime;
    float moneySpent = 0;
    float avgPeriod = 0;
    float maxValue = 0;
    float avgValue = 0;
    // The server writes the earliest date for "never".
    void OnDeserialized() {
        if (lastTime == Earliest) lastTime.reset();
    }

    static constexpr auto Fields() {
        return FieldList(Field("purchases_count", &UserPurchaseData::count),
                         Field("last_purchase_time", &UserPurchaseData::lastTime, Engine::LeaveOutNull),
                         Field("money_spent", &UserPurchaseData::moneySpent),
                         Field("avg_purchase_time", &UserPurchaseData::avgPeriod),
                         Field("max_purchase_value", &UserPurchaseData::maxValue),
                         Field("avg_purchase_value", &UserPurchaseData::avgValue));
    }
};

struct UserTradeStats {
    int64_t tradesLeft = 0;
    int64_t maxTrades = 0;
    Engine::DateTime lastTradesReset = Earliest;

    static constexpr auto Fields() {
        return FieldList(Field("trades_left", &UserTradeStats::tradesLeft),
                         Field("max_trades", &UserTradeStats::maxTrades),
                         Field("last_trades_reset", &UserTradeStats::lastTradesReset));
    }
};

// Names an object to read, delete or spare.
struct StorageObjectIdentifier {
    std::string collection;
    std::string key;
    Text version;  // the expected one; any without it
    Text userId;   // the owner; the session's user without it

    static constexpr auto Fields() {
        return FieldList(Field("collection", &StorageObjectIdentifier::collection),
                         Field("key", &StorageObjectIdentifier::key),
                         Field("version", &StorageObjectIdentifier::version),
                         Field("user_id", &StorageObjectIdentifier::userId));
    }
};

// An object to write.
struct StorageObjectUpdate {
    std::string collection;
    std::string key;
    std::string value;            // a JSON document
    Text version;                 // the expected present one; without it the object is replaced in any case
    int32_t permissionRead = 1;   // 0 no one, 1 the owner, 2 everyone
    int32_t permissionWrite = 1;  // 0 no one, 1 the owner

    static constexpr auto Fields() {
        return FieldList(Field("collection", &StorageObjectUpdate::collection),
                         Field("key", &StorageObjectUpdate::key), Field("value", &StorageObjectUpdate::value),
                         Field("version", &StorageObjectUpdate::version),
                         Field("permission_read", &StorageObjectUpdate::permissionRead),
                         Field("permission_write", &StorageObjectUpdate::permissionWrite));
    }
};

struct StorageObject {
    std::string collection;
    std::string key;
    std::string userId;
    std::string version;
    std::string createTime;
    int32_t permissionRead = 0;
    int32_t permissionWrite = 0;
    std::string updateTime;
    std::string value;  // a JSON document

    static constexpr auto Fields() {
        return FieldList(Field("collection", &StorageObject::collection), Field("key", &StorageObject::key),
                         Field("user_id", &StorageObject::userId), Field("version", &StorageObject::version),
                         Field("create_time", &StorageObject::createTime),
                         Field("permission_read", &StorageObject::permissionRead),
                         Field("permission_write", &StorageObject::permissionWrite),
                         Field("update_time", &StorageObject::updateTime),
                         Field("value", &StorageObject::value));
    }
};

struct StorageObjectCollection {
    std::string cursor;
    std::vector<StorageObject> objects;

    static constexpr auto Fields() {
        return FieldList(Field("cursor", &StorageObjectCollection::cursor),
                         Field("objects", &StorageObjectCollection::objects));
    }
};

struct StorageObjectAcknowledgement {
    std::string collection;
    std::string key;
    std::string userId;
    std::string version;  // the new one

    static constexpr auto Fields() {
        return FieldList(Field("collection", &StorageObjectAcknowledgement::collection),
                         Field("key", &StorageObjectAcknowledgement::key),
                         Field("user_id", &StorageObjectAcknowledgement::userId),
                         Field("version", &StorageObjectAcknowledgement::version));
    }
};

struct StorageObjectUpdateAcknowledgements {
    std::vector<StorageObjectAcknowledgement> acknowledgements;

    static constexpr auto Fields() {
        return FieldList(Field("acks", &StorageObjectUpdateAcknowledgements::acknowledgements));
    }
};

// A stored object without its value.
struct StorageDeclaration {
    std::string collection;
    std::string key;
    Engine::DateTime createTime = Earliest;
    Engine::DateTime updateTime = Earliest;

    static constexpr auto Fields() {
        return FieldList(Field("collection", &StorageDeclaration::collection),
                         Field("key", &StorageDeclaration::key),
                         Field("create_time", &StorageDeclaration::createTime),
                         Field("update_time", &StorageDeclaration::updateTime));
    }
};

struct StorageDeclarationCollection {
    std::string cursor;
    std::vector<StorageDeclaration> declarations;

    static constexpr auto Fields() {
        return FieldList(Field("cursor", &StorageDeclarationCollection::cursor),
                         Field("objects", &StorageDeclarationCollection::declarations));
    }
};

struct StorageKeysAmount {
    int32_t amount = 0;

    static constexpr auto Fields() { return FieldList(Field("amount", &StorageKeysAmount::amount)); }
};

}  // namespace Velmora::Services::Model
