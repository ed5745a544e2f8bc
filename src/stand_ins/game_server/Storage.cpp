// JSON documents that belong to players, filed under a collection and a key.
#include "engine/net/Encoding.h"
#include "stand_ins/game_server/Route.h"

namespace StandIns {
namespace {

constexpr const char* ObjectColumns =
    "collection, key, user_id, value, version, permission_read, permission_write, create_time, update_time";
// 0 no one, 1 the owner, 2 everyone.
constexpr const char* MayRead = "((user_id = ? AND permission_read >= 1) OR permission_read = 2)";

struct ObjectId {
    std::string collection;
    std::string key;
    std::optional<std::string> version;
    std::string owner;
};

ObjectId ReadId(Fields& fields, const std::string& user) {
    ObjectId id{fields.RequiredText("collection"), fields.RequiredText("key"), fields.Text("version"), user};
    if (auto owner = fields.Text("user_id")) id.owner = *owner;
    return id;
}

Json ReadObjects(Call& call) {
    Json objects = Json::array();
    call.body.Each("object_ids", [&](Fields& fields) {
        ObjectId id = ReadId(fields, call.user);
        Json object = call.data.First(
            fmt::format("SELECT {} FROM object WHERE collection = ? AND key = ? AND user_id = ? AND {}",
                        ObjectColumns, MayRead),
            id.collection, id.key, id.owner, call.user);
        if (!object.is_null()) objects.push_back(std::move(object));
    });
    return {{"objects", objects}};
}

Json WriteObjects(Call& call) {
    if (call.query.RequiredText("app_key") != call.settings.appKey)
        throw Refusal(400, "query: wrong \"app_key\"");
    call.query.RequiredText("device_id");
    call.query.Text("build_version");
    call.query.Text("idfa");
    auto level = call.query.Integer("level");
    if (!level || !call.query.Integer("ptime"))
        throw Refusal(400, "query: \"level\" or \"ptime\" is missing");
    call.data.Run("UPDATE account SET level = ? WHERE id = ?", *level, call.user);

    Json acks = Json::array();
    call.body.Each("objects", [&](Fields& fields) {
        ObjectId id = ReadId(fields, call.user);
        std::string value = fields.RequiredText("value");
        int64_t read = fields.RequiredInteger("permission_read"),
                write = fields.RequiredInteger("permission_write");
        if (read < 0 || read > 2 || write < 0 || write > 1) throw Refusal(400, "no such permission");
        if (!Json::parse(value, nullptr, false).is_object()) {
            throw Refusal(400, fmt::format("the value of {}/{} is not a JSON object", id.collection, id.key));
        }
        Json old = call.data.First(
            "SELECT version, permission_write FROM object WHERE collection = ? AND key = ? AND user_id = ?",
            id.collection, id.key, call.user);
        // "*" writes only what is not there yet; another version has to be the present one.
        bool fits = !id.version ||
                    (*id.version == "*" ? old.is_null() : !old.is_null() && old["version"] == *id.version);
        if (!fits) throw Refusal(400, "the object has another version");
        if (!old.is_null() && old["permission_write"] == 0)
            throw Refusal(403, "the object may not be written");

        std::string version = Engine::ToHex(Engine::Md5(value));
        call.data.Run(
            "INSERT INTO object (collection, key, user_id, value, version, permission_read, "
            "permission_write, "
            "create_time, update_time) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?) ON CONFLICT DO UPDATE SET "
            "value = excluded.value, version = excluded.version, permission_read = excluded.permission_read, "
            "permission_write = excluded.permission_write, update_time = excluded.update_time",
            id.collection, id.key, call.user, value, version, read, write, call.Now(), call.Now());
        acks.push_back(
            {{"collection", id.collection}, {"key", id.key}, {"version", version}, {"user_id", call.user}});
    });
    return {{"acks", acks}};
}

Json DeleteObjects(Call& call) {
    call.body.Each("object_ids", [&](Fields& fields) {
        ObjectId id = ReadId(fields, call.user);
        Json old =
            call.data.First("SELECT version FROM object WHERE collection = ? AND key = ? AND user_id = ?",
                            id.collection, id.key, call.user);
        if (id.version && (old.is_null() || old["version"] != *id.version)) {
            throw Refusal(400, "the object has another version");
        }
        call.data.Run("DELETE FROM object WHERE collection = ? AND key = ? AND user_id = ?", id.collection,
                      id.key, call.user);
    });
    return Json::object();
}

// A missing list deletes nothing; an empty one spares nothing.
Json DeleteAllExcept(Call& call) {
    std::vector<ObjectId> spared;
    call.body.Each("storages", [&](Fields& fields) { spared.push_back(ReadId(fields, call.user)); });
    for (const Json& object :
         call.data.Rows("SELECT collection, key FROM object WHERE user_id = ?", call.user)) {
        bool stays = std::any_of(spared.begin(), spared.end(), [&](const ObjectId& id) {
            return object["collection"] == id.collection && object["key"] == id.key;
        });
        if (stays) continue;
        call.data.Run("DELETE FROM object WHERE collection = ? AND key = ? AND user_id = ?",
                      object["collection"].get<std::string>(), object["key"].get<std::string>(), call.user);
    }
    return Json::object();
}

Json ListObjects(Call& call, const std::optional<std::string>& owner) {
    int64_t limit = ReadLimit(call.query.Integer("limit")), skipped = ReadCursor(call.query.Text("cursor"));
    Json objects = call.data.Rows(
        fmt::format("SELECT {} FROM object WHERE collection = ? AND {} AND (? IS NULL OR user_id = ?) "
                    "ORDER BY key, user_id LIMIT ? OFFSET ?",
                    ObjectColumns, MayRead),
        call.path[0], call.user, owner, owner, limit, skipped);
    Json answer = {{"objects", objects}};
    if (static_cast<int64_t>(objects.size()) == limit) answer["cursor"] = WriteCursor(skipped + limit);
    return answer;
}

Json ListCollection(Call& call) {
    return ListObjects(call, call.query.Text("user_id"));
}
Json ListUsersCollection(Call& call) {
    return ListObjects(call, call.path[1]);
}

Json CountKeys(Call& call) {
    return call.data.First("SELECT COUNT(*) AS amount FROM object WHERE user_id = ?", call.user);
}

Json ListKeys(Call& call) {
    int64_t limit = ReadLimit(call.body.RequiredInteger("limit")),
            skipped = ReadCursor(call.body.Text("cursor"));
    Json objects = call.data.Rows(
        "SELECT collection, key, create_time, update_time FROM object WHERE user_id = ? "
        "ORDER BY collection, key LIMIT ? OFFSET ?",
        call.user, limit, skipped);
    Json answer = {{"objects", objects}};
    if (static_cast<int64_t>(objects.size()) == limit) answer["cursor"] = WriteCursor(skipped + limit);
    return answer;
}

}  // namespace

void AddStorageRoutes(Routes& routes) {
    routes.insert(routes.end(),
                  {
                      {"POST", "/v2/storage", Access::Session, ReadObjects},
                      {"PUT", "/v2/storage", Access::Session, WriteObjects},
                      {"PUT", "/v2/storage/delete", Access::Session, DeleteObjects},
                      {"DELETE", "/api/{app}/v1/storage/except", Access::Session, DeleteAllExcept},
                      {"GET", "/v2/storage/{collection}", Access::Session, ListCollection},
                      {"GET", "/v2/storage/{collection}/{user}", Access::Session, ListUsersCollection},
                      {"GET", "/api/{app}/v1/storage/keys/amount", Access::Session, CountKeys},
                      {"POST", "/api/{app}/v1/storage/keys", Access::Session, ListKeys},
                  });
}

}  // namespace StandIns
