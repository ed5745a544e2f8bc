// Friends, blocked players and the notifications that go with them.
#include "stand_ins/game_server/Route.h"

namespace StandIns {
namespace {

// A row is one player's view of another, so a friendship takes two rows. When A invites B, the row
// (A, B) holds 1 and the row (B, A) holds 2. The numbers are stored, and some queries below write
// 3 for Blocked, so they can't be renumbered freely.
enum FriendState { Friend = 0, InviteSent = 1, InviteReceived = 2, Blocked = 3 };

// Writes one direction only; a caller that changes both views calls it twice with the players
// swapped. An existing row is overwritten, whatever its state was.
void SetState(Call& call, const std::string& user, const std::string& other, FriendState state) {
    call.data.Run(
        "INSERT INTO friend (user_id, other_id, state, update_time) VALUES (?, ?, ?, ?) "
        "ON CONFLICT DO UPDATE SET state = excluded.state, update_time = excluded.update_time",
        user, other, static_cast<int>(state), call.Now());
}

// Without a row the result is empty, and an empty optional equals no state, so callers can compare
// it directly.
std::optional<int64_t> GetState(Call& call, const std::string& user, const std::string& other) {
    Json row = call.data.First("SELECT state FROM friend WHERE user_id = ? AND other_id = ?", user, other);
    if (row.is_null()) return std::nullopt;
    return row["state"].get<int64_t>();
}

// The sender is the calling player and the user is the one who gets to read it. The content is an
// empty JSON object.
void Notify(Call& call, const std::string& user, int code, const std::string& subject) {
    call.data.Run(
        "INSERT INTO notification (id, user_id, code, subject, content, sender_id, create_time) VALUES (?, "
        "?, ?, ?, '{}', ?, ?)",
        call.NewId(), user, code, subject, call.user, call.Now());
}

// Turns ids and usernames into one list of ids. The ids are taken by value because the ones found
// by name are appended to them; a name without an account is passed over without an error.
std::vector<std::string> FindOthers(Call& call, std::vector<std::string> ids,
                                    const std::vector<std::string>& names) {
    for (const std::string& name : names) {
        Json found = call.data.First("SELECT id FROM account WHERE username = ?", name);
        if (!found.is_null()) ids.push_back(found["id"]);
    }
    // Drops the caller, so that no one befriends or blocks themselves, and ids for which
    // PublicUser finds no player.
    std::erase_if(
        ids, [&](const std::string& id) { return id == call.user || PublicUser(call.data, id).is_null(); });
    return ids;
}
std::vector<std::string> ReadOthers(Call& call) {
    auto ids = call.query.List("ids"), names = call.query.List("usernames");
    return FindOthers(call, ids, names);
}

Json AddFriends(Call& call) {
    for (const std::string& other : ReadOthers(call)) {
        // The other player's row is the one to ask, since a block is stored with the one who set
        // it. The caller gets the same empty answer as after a success.
        if (GetState(call, other, call.user) == Blocked) continue;
        // An invitation from the other side makes this call an acceptance. If B invited A, the row
        // (A, B) holds 2; when A adds B, both rows become 0 and B is notified with -3. With no
        // rows yet, A gets 1, B gets 2 and the code is -2.
        bool invited = GetState(call, call.user, other) == InviteReceived;
        SetState(call, call.user, other, invited ? Friend : InviteSent);
        SetState(call, other, call.user, invited ? Friend : InviteReceived);
        Notify(call, other, invited ? -3 : -2,
               invited ? "accepted your invitation" : "wants to be your friend");
    }
    return Json::object();
}

// Removes the caller's row whatever its state, but the other player's row only if it isn't a
// block. So nobody can lift a block set against them by ending the friendship.
void Part(Call& call, const std::string& other) {
    call.data.Run("DELETE FROM friend WHERE user_id = ? AND other_id = ?", call.user, other);
    call.data.Run("DELETE FROM friend WHERE user_id = ? AND other_id = ? AND state <> 3", other, call.user);
}

Json DeleteFriends(Call& call) {
    for (const std::string& other : ReadOthers(call)) Part(call, other);
    return Json::object();
}

void Block(Call& call, const std::vector<std::string>& others) {
    for (const std::string& other : others) {
        // Clears the friendship or invitation on both sides first. After that only the caller has
        // a row, unless the other player has blocked them too.
        Part(call, other);
        SetState(call, call.user, other, Blocked);
    }
}

Json BlockFriends(Call& call) {
    Block(call, ReadOthers(call));
    return Json::object();
}

// Does what BlockFriends does, but takes the players from the body instead of the query.
Json BlockUsers(Call& call) {
    auto ids = call.body.Texts("ids"), names = call.body.Texts("usernames");
    Block(call, FindOthers(call, ids, names));
    return Json::object();
}

Json UnblockUsers(Call& call) {
    auto ids = call.body.Texts("ids"), names = call.body.Texts("usernames");
    for (const std::string& other : FindOthers(call, ids, names)) {
        // The state in the condition keeps friends and invitations out of reach of this route. A
        // friendship that the block ended doesn't come back, since Block removed the other side's
        // row.
        call.data.Run("DELETE FROM friend WHERE user_id = ? AND other_id = ? AND state = 3", call.user,
                      other);
    }
    return Json::object();
}

Json ListBlocked(Call& call) {
    Json ids = Json::array();
    for (const Json& row : call.data.Rows(
             "SELECT other_id FROM friend WHERE user_id = ? AND state = 3 ORDER BY other_id", call.user)) {
        ids.push_back(row["other_id"]);
    }
    return ids;
}

Json ListFriends(Call& call) {
    int64_t limit = ReadLimit(call.query.Integer("limit")), skipped = ReadCursor(call.query.Text("cursor"));
    auto state = call.query.Integer("state");
    Json friends = Json::array();
    // The state is bound twice, once for the IS NULL test and once for the comparison. Without a
    // state both are NULL, and the first test lets every row through.
    for (const Json& row : call.data.Rows(
             "SELECT other_id, state, update_time FROM friend WHERE user_id = ? AND (? IS NULL OR state = ?) "
             "ORDER BY state, other_id LIMIT ? OFFSET ?",
             call.user, state, state, limit, skipped)) {
        friends.push_back({{"state", row["state"]},
                           {"update_time", row["update_time"]},
                           {"user", PublicUser(call.data, row["other_id"])}});
    }
    Json page = {{"friends", friends}};
    // A full page may have more behind it: with 20 skipped and a limit of 10, ten rows give a
    // cursor for 30. If those were the last ones, the next page is empty and has no cursor.
    if (static_cast<int64_t>(friends.size()) == limit) page["cursor"] = WriteCursor(skipped + limit);
    return page;
}

Json ListNotifications(Call& call) {
    int64_t limit = ReadLimit(call.query.Integer("limit")),
            skipped = ReadCursor(call.query.Text("cacheable_cursor"));
    Json notifications = call.data.Rows(
        "SELECT id, code, subject, content, sender_id, persistent, create_time FROM notification "
        "WHERE user_id = ? ORDER BY create_time, rowid LIMIT ? OFFSET ?",
        call.user, limit, skipped);
    auto count = static_cast<int64_t>(notifications.size());
    // The cursor is given even for an empty page, because it marks where a later read goes on: 20
    // skipped and 3 found give 23. Rows are ordered by time, oldest first, so newer notifications
    // come after that point.
    return {{"notifications", notifications}, {"cacheable_cursor", WriteCursor(skipped + count)}};
}

Json DeleteNotifications(Call& call) {
    for (const std::string& id : call.query.List("ids")) {
        // The user is part of the condition, so the id of someone else's notification deletes
        // nothing and raises no error.
        call.data.Run("DELETE FROM notification WHERE id = ? AND user_id = ?", id, call.user);
    }
    return Json::object();
}

}  // namespace

void AddFriendRoutes(Routes& routes) {
    routes.insert(routes.end(), {
                                    {"POST", "/v2/friend", Access::Session, AddFriends},
                                    {"POST", "/v2/friend/block", Access::Session, BlockFriends},
                                    {"DELETE", "/v2/friend", Access::Session, DeleteFriends},
                                    {"GET", "/v2/friend", Access::Session, ListFriends},
                                    {"POST", "/api/{app}/v1/users/block", Access::Session, BlockUsers},
                                    {"POST", "/api/{app}/v1/users/unblock", Access::Session, UnblockUsers},
                                    {"GET", "/api/{app}/v1/users/block/list", Access::Session, ListBlocked},
                                    {"GET", "/v2/notification", Access::Session, ListNotifications},
                                    {"DELETE", "/v2/notification", Access::Session, DeleteNotifications},
                                });
}

}  // namespace StandIns
