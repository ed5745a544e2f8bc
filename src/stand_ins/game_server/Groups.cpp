// Groups of players. The standard routes and the publisher's own do the same things; the latter keep a player
// in one group at a time and know filters, experience and metadata.
#include "stand_ins/game_server/Route.h"

namespace StandIns {
namespace {

// A lower number means more power, and the checks below compare the numbers directly. States up to
// 2 are real members; a join request or a ban is also a row in the member table but doesn't count
// as membership. The queries write this bound as state <= 2, so order and values have to stay.
enum GroupState { Superadmin = 0, Admin = 1, Member = 2, JoinRequest = 3, Banned = 4 };
// What a group's chat tells of its members.
enum GroupNews {
    UserJoined = 3,
    UserAdded = 4,
    UserLeft = 5,
    UserKicked = 6,
    UserPromoted = 7,
    UserBanned = 8,
    UserDemoted = 9,
    ExperienceUpdate = 13,
    GroupUpdate = 15
};

// The edge_count leaves out join requests and bans. In the subquery id means the team's id, which
// holds only as long as the member table has no column of that name.
constexpr const char* GroupColumns =
    "id, creator_id, name, description, avatar_url, lang_tag, open, max_count, metadata, filters, rating, "
    "exp, "
    "create_time, update_time, (SELECT COUNT(*) FROM member WHERE group_id = id AND state <= 2) AS "
    "edge_count";

// Adds the fields that aren't stored. The level comes from whole thousands of experience: 0 to 999
// give level 1, 1000 gives 2 and 2500 gives 3.
void Describe(Json& group) {
    group["level"] = 1 + group["exp"].get<int64_t>() / 1000;
    group["resource_request_help_times"] = 0;
}

// Throws a 404 refusal for an unknown id, so callers also use it just to check that the group
// exists.
Json GetGroup(Call& call, const std::string& id) {
    Json group = call.data.First(fmt::format("SELECT {} FROM team WHERE id = ?", GroupColumns), id);
    if (group.is_null()) throw Refusal(404, "no group has this id");
    Describe(group);
    return group;
}

// Empty means that there is no row at all. A join request or a ban does give a state, so having a
// value doesn't yet mean being a member.
std::optional<int64_t> StateOf(Call& call, const std::string& group, const std::string& user) {
    Json row = call.data.First("SELECT state FROM member WHERE group_id = ? AND user_id = ?", group, user);
    if (row.is_null()) return std::nullopt;
    return row["state"].get<int64_t>();
}

// For an existing row only the state changes. The join_time stays, so a promoted member keeps
// their place in lists ordered by it, and an accepted request keeps the time when it was made.
void SetState(Call& call, const std::string& group, const std::string& user, GroupState state) {
    call.data.Run(
        "INSERT INTO member (group_id, user_id, state, join_time) VALUES (?, ?, ?, ?) "
        "ON CONFLICT DO UPDATE SET state = excluded.state",
        group, user, static_cast<int>(state), call.Now());
}

void Tell(Call& call, const std::string& group, GroupNews news, const std::string& user) {
    TellGroup(call, group, news, {{"user_id", user}});
}

// Join requests and bans don't count, so a player may wait for several groups and still join
// another one exclusively.
bool IsInAnyGroup(Call& call, const std::string& user) {
    return !call.data.First("SELECT group_id FROM member WHERE user_id = ? AND state <= 2", user).is_null();
}

// Lets the calling player in, or files a request if the group isn't open. The ban is checked
// first, then membership, so that a member who joins again gets no error even when the group is
// full.
void Enter(Call& call, const std::string& id) {
    Json group = GetGroup(call, id);
    auto state = StateOf(call, id, call.user);
    if (state == Banned) throw Refusal(403, "the player is banned from the group");
    // A pending request goes on from here. If the group has been opened since, trying again turns
    // the request into a membership.
    if (state && *state <= Member) return;
    // The limit holds for requests too: a full group takes none.
    if (group["edge_count"] >= group["max_count"]) throw Refusal(400, "the group is full");
    bool open = group["open"];
    SetState(call, id, call.user, open ? Member : JoinRequest);
    // The chat hears only of real members; a request is filed without news.
    if (open) Tell(call, id, UserJoined, call.user);
}

void Leave(Call& call, const std::string& id) {
    auto state = StateOf(call, id, call.user);
    // A ban counts as not being in the group, so a banned player can't shed the ban by leaving. A
    // player with a pending request passes and thereby withdraws it.
    if (!state || *state == Banned) throw Refusal(404, "the player is not in the group");
    Json others = call.data.First(
        "SELECT COUNT(*) AS n FROM member WHERE group_id = ? AND state <= 2 AND user_id <> ?", id, call.user);
    // The head may leave only when no other real member remains. Otherwise Transfer has to come
    // first, which makes the old head an Admin.
    if (*state == Superadmin && others["n"] > 0)
        throw Refusal(400, "the group's head must hand the group over before leaving");
    // The news goes out before the deletes, while the player's row and the group still exist.
    Tell(call, id, UserLeft, call.user);
    call.data.Run("DELETE FROM member WHERE group_id = ? AND user_id = ?", id, call.user);
    // The last member takes the group along. Pending requests and bans aren't counted among the
    // others, so they don't keep it alive.
    if (others["n"] == 0) call.data.Run("DELETE FROM team WHERE id = ?", id);
}

// Only the name and the creator are set here; the other columns start with what the table gives
// them. The creator becomes the head at once, so a new group has someone who passes the checks for
// changing it.
std::string Create(Call& call, const std::string& name) {
    if (!call.data.First("SELECT id FROM team WHERE name = ?", name).is_null())
        throw Refusal(409, "the name is taken");
    std::string id = call.NewId();
    call.data.Run("INSERT INTO team (id, creator_id, name, create_time, update_time) VALUES (?, ?, ?, ?, ?)",
                  id, call.user, name, call.Now(), call.Now());
    SetState(call, id, call.user, Superadmin);
    return id;
}

// Changes what the body names and leaves the rest.
void Update(Call& call, const std::string& id) {
    for (const char* column : {"name", "description", "avatar_url", "lang_tag"}) {
        if (auto value = call.body.Text(column)) {
            // A column name can't be bound as a value, so it is put into the text. It may come
            // only from the fixed list above, not from the request.
            call.data.Run(fmt::format("UPDATE team SET {} = ? WHERE id = ?", column), *value, id);
        }
    }
    if (auto open = call.body.Flag("open")) call.data.Run("UPDATE team SET open = ? WHERE id = ?", *open, id);
    // Both names set the same column. If the body has both, max_size is written last and wins.
    for (const char* name : {"max_count", "max_size"}) {
        if (auto size = call.body.Integer(name))
            call.data.Run("UPDATE team SET max_count = ? WHERE id = ?", *size, id);
    }
    // Metadata is replaced as a whole, unlike the filters below, which are merged field by field.
    if (Json metadata = call.body.Object("metadata"); !metadata.is_null()) {
        call.data.Run("UPDATE team SET metadata = ? WHERE id = ?", metadata.dump(), id);
    }
    // Starts from the stored filters, so fields the body doesn't name survive. With {"1":5,"2":7}
    // stored, filters {"2":9} and remove_filters [1] give {"2":9}.
    Json filters = GetGroup(call, id)["filters"];
    Json changed = call.body.Object("filters");
    for (const auto& [field, value] : changed.items()) filters[field] = value;
    // Removal comes after the merge, so a field that is both set and removed is gone. Filter keys
    // are texts, hence the conversion of the number.
    for (int64_t field : call.body.Integers("remove_filters")) filters.erase(std::to_string(field));
    call.data.Run("UPDATE team SET filters = ?, update_time = ? WHERE id = ?", filters.dump(), call.Now(),
                  id);
}

Json CreateStandard(Call& call) {
    // Create needs the name and writes the row; Update then applies the rest of the same body to
    // it. Reading the group back gives the answer its table defaults and its level.
    std::string id = Create(call, call.body.RequiredText("name"));
    Update(call, id);
    return GetGroup(call, id);
}

Json CreateExtended(Call& call) {
    // Being in another group matters only if the body asks for it; without the flag a player may
    // found several.
    if (call.body.Flag("exclusive").value_or(false) && IsInAnyGroup(call, call.user)) {
        throw Refusal(400, "the player has a group already");
    }
    return CreateStandard(call);
}

Json UpdateExtended(Call& call) {
    RequireGroupState(call, call.path[0], Admin);
    Update(call, call.path[0]);
    // Read again after the update, so that the chat and the caller both see the stored values,
    // including those the body didn't name.
    Json group = GetGroup(call, call.path[0]);
    TellGroup(call, call.path[0], GroupUpdate, group);
    return group;
}

Json UpdateStandard(Call& call) {
    // Same check, change and news as the other route; only the answer differs.
    UpdateExtended(call);
    return Json::object();
}

Json Delete(Call& call) {
    RequireGroupState(call, call.path[0], Superadmin);
    call.data.Run("DELETE FROM team WHERE id = ?", call.path[0]);
    return Json::object();
}

Json Join(Call& call) {
    Enter(call, call.path[0]);
    return Json::object();
}

Json JoinExclusive(Call& call) {
    // Also refuses a player who is already in this very group, where plain Join would quietly
    // succeed.
    if (IsInAnyGroup(call, call.user)) throw Refusal(400, "the player has a group already");
    return Join(call);
}

Json LeaveByPath(Call& call) {
    Leave(call, call.path[0]);
    return Json::object();
}

Json LeaveByBody(Call& call) {
    Leave(call, call.body.RequiredText("id"));
    return Json::object();
}

Json Change(Call& call) {
    // Read before anything changes, so that a body without an id is refused while the player is
    // still in the old group.
    std::string id = call.body.RequiredText("id");
    Json old = call.data.First("SELECT group_id FROM member WHERE user_id = ? AND state <= 2", call.user);
    // Leave may refuse, for instance a head with other members, and then nothing is entered. Enter
    // may refuse too, but after Leave has written, so the two steps hold together only within one
    // transaction.
    if (!old.is_null()) Leave(call, old["group_id"]);
    Enter(call, id);
    return Json::object();
}

// Makes the player a member without asking them. For someone with a pending request this accepts
// it: their row goes from 3 to 2.
void Add(Call& call, const std::string& user) {
    // Counted anew for each player, because every one added before has raised edge_count. A list
    // that is too long therefore fails at the first player without a place.
    if (GetGroup(call, call.path[0])["edge_count"] >= GetGroup(call, call.path[0])["max_count"]) {
        throw Refusal(400, "the group is full");
    }
    SetState(call, call.path[0], user, Member);
    Tell(call, call.path[0], UserAdded, user);
}

Json AddUsers(Call& call) {
    RequireGroupState(call, call.path[0], Admin);
    for (const std::string& user : call.query.List("user_ids")) Add(call, user);
    return Json::object();
}

Json AddUsersExclusive(Call& call) {
    RequireGroupState(call, call.path[0], Admin);
    // Maps a player's id to the reason why they weren't added. Such players don't stop the others,
    // and an empty object means that all were added; a full group still refuses the whole call.
    Json errors = Json::object();
    for (const std::string& user : call.body.Texts("user_ids")) {
        if (PublicUser(call.data, user).is_null()) {
            errors[user] = "no player has this id";
        } else if (IsInAnyGroup(call, user)) {
            errors[user] = "the player has a group already";
        } else {
            Add(call, user);
        }
    }
    return errors;
}

// Moves members up or down, or out. A member can't move those above, nor lift others above themselves.
void MoveMembers(Call& call, const std::vector<std::string>& users,
                 std::function<std::optional<GroupState>(int64_t)> next, GroupNews news) {
    RequireGroupState(call, call.path[0], Admin);
    // RequireGroupState has just refused callers without a row, so there is a state to read here.
    int64_t own = *StateOf(call, call.path[0], call.user);
    for (const std::string& user : users) {
        auto state = StateOf(call, call.path[0], user);
        // Passes over strangers, the caller and anyone with more power than the caller. Equals can
        // be moved: an Admin, 1, reaches 1 to 4 but not the head, 0.
        if (!state || *state < own || user == call.user) continue;
        // The given function maps the old state to the new one, and an empty result means that the
        // row is deleted.
        if (auto moved = next(*state)) {
            // Stops a caller from raising others above themselves. When an Admin promotes another
            // Admin, Up gives 0, which is below the caller's 1, so nothing happens and no news
            // goes out.
            if (*moved < own) continue;
            SetState(call, call.path[0], user, *moved);
        } else {
            call.data.Run("DELETE FROM member WHERE group_id = ? AND user_id = ?", call.path[0], user);
        }
        Tell(call, call.path[0], news, user);
    }
}

// One step up is one number less: 2 becomes 1, 1 becomes 0, and 0 stays. A join request goes from
// 3 to 2, so promoting it accepts it.
std::optional<GroupState> Up(int64_t state) {
    return static_cast<GroupState>(std::max<int64_t>(state - 1, Superadmin));
}
// Goes down no further than Member: 0 becomes 1, 1 becomes 2, and 2 stays. Without the bound,
// demoting a member would turn them into a join request.
std::optional<GroupState> Down(int64_t state) {
    return static_cast<GroupState>(std::min<int64_t>(state + 1, Member));
}

Json Ban(Call& call) {
    // The row stays with the state Banned, which is what Enter looks for later. MoveMembers passes
    // over players without a row, so only someone known to the group can be banned.
    MoveMembers(call, call.query.List("user_ids"), [](int64_t) { return Banned; }, UserBanned);
    return Json::object();
}
Json Kick(Call& call) {
    call.query.Flag("with_more_info");
    // Deletes the row, so a kicked player may join again. For a pending request this is a
    // rejection, and for a banned player it lifts the ban.
    MoveMembers(call, call.query.List("user_ids"), [](int64_t) { return std::nullopt; }, UserKicked);
    return Json::object();
}
Json Promote(Call& call) {
    MoveMembers(call, call.query.List("user_ids"), Up, UserPromoted);
    return Json::object();
}
Json Demote(Call& call) {
    MoveMembers(call, call.query.List("user_ids"), Down, UserDemoted);
    return Json::object();
}

// The publisher's routes name the state that the members get.
Json MoveTo(Call& call, GroupNews news) {
    int64_t state = call.body.RequiredInteger("state");
    // Only 0 to 2 are allowed, so this route can't ban anyone or turn a member into a request.
    // That an Admin can't hand out 0 is checked in MoveMembers.
    if (state < Superadmin || state > Member) throw Refusal(400, "no member can have this state");
    MoveMembers(
        call, call.body.Texts("user_ids"), [=](int64_t) { return static_cast<GroupState>(state); }, news);
    return Json::object();
}
Json PromoteTo(Call& call) {
    return MoveTo(call, UserPromoted);
}
Json DemoteTo(Call& call) {
    return MoveTo(call, UserDemoted);
}

Json Transfer(Call& call) {
    RequireGroupState(call, call.path[0], Superadmin);
    std::string target = call.body.RequiredText("target");
    if (!StateOf(call, call.path[0], target)) throw Refusal(404, "the player is not in the group");
    // The old head steps down first and the target is raised second. If players name themselves as
    // target, the second write wins and they stay head.
    SetState(call, call.path[0], call.user, Admin);
    SetState(call, call.path[0], target, Superadmin);
    return Json::object();
}

Json AddExperience(Call& call) {
    RequireGroupState(call, call.path[0], Member);
    // The sum is made inside the statement, on the stored value, so no earlier reading of it is
    // needed. Any real member may do this.
    call.data.Run("UPDATE team SET exp = exp + ? WHERE id = ?", call.body.RequiredInteger("delta"),
                  call.path[0]);
    // Read after the update, since the level follows from the new sum: 900 and a delta of 200 give
    // 1100 and therefore level 2.
    Json group = GetGroup(call, call.path[0]);
    TellGroup(call, call.path[0], ExperienceUpdate,
              {{"level", group["level"]}, {"exp", group["exp"]}, {"max_size", group["max_count"]}});
    return Json::object();
}

// Tells whether a group passes one filter, a JSON object with field, comparison and value. The
// comparison's number picks the operator, and the group's own value stands on the left: comparison
// 3 with value 5 keeps groups that have 5 or more.
bool Fits(const Json& group, const std::string& filter) {
    // With exceptions turned off, broken text gives a discarded value, which isn't an object. It
    // therefore ends in the same refusal as a filter with parts missing.
    Json wanted = Json::parse(filter, nullptr, false);
    if (!wanted.is_object() || !wanted.contains("field") || !wanted.contains("comparison") ||
        !wanted.contains("value")) {
        throw Refusal(400, "query: not a filter: " + filter);
    }
    // Stored filters are keyed by text, so the number 12 has to become "12" to be found.
    std::string field = wanted["field"].dump();
    // A group without the field doesn't fit under any comparison, not even "not equal".
    if (!group["filters"].contains(field)) return false;
    const Json &has = group["filters"][field], &value = wanted["value"];
    switch (wanted["comparison"].get<int>()) {
        case 1:
            return has == value;
        case 2:
            return has != value;
        case 3:
            return has >= value;
        case 4:
            return has <= value;
        case 5:
            return has > value;
        case 6:
            return has < value;
        default:
            throw Refusal(400, "query: no such comparison");
    }
}

// Reads all groups and tests them here instead of in SQL, then cuts the page from those that fit.
// The cursor therefore counts fitting groups, not rows of the table.
Json Search(Call& call) {
    int64_t limit = ReadLimit(call.query.Integer("limit")), skipped = ReadCursor(call.query.Text("cursor"));
    auto name = call.query.Text("name"), subname = call.query.Text("subname"),
         language = call.query.Text("lang_tag");
    auto size = call.query.Integer("size"), members = call.query.Integer("members");
    auto open = call.query.Flag("open"), full = call.query.Flag("is_full"),
         filtered = call.query.Flag("has_filters");
    bool notOwn = call.query.Flag("check_users_groups").value_or(false);
    call.query.Flag("shuffle_groups");
    auto filters = call.query.List("filter_fields"), ids = call.query.List("group_ids"),
         languages = call.query.List("lang_tags");
    // The single language joins the list, so a group fits if it has any of the languages from
    // either parameter.
    if (language) languages.push_back(*language);
    // An empty list sets no condition, so parameters that weren't given exclude nothing.
    auto contains = [](const std::vector<std::string>& list, const Json& text) {
        return list.empty() || std::find(list.begin(), list.end(), text.get<std::string>()) != list.end();
    };

    Json groups = Json::array();
    for (Json& group : call.data.Rows(fmt::format("SELECT {} FROM team ORDER BY name, id", GroupColumns))) {
        bool isFull = group["edge_count"] >= group["max_count"];
        // Each condition that wasn't given passes. The name must match exactly while subname may
        // stand anywhere in it; size must equal the limit, while members is an upper bound for the
        // count. The tests stop at the first failure, so the lookup in StateOf and the parsing of
        // filters come last and run only for groups still in question.
        bool fits = (!name || group["name"] == *name) && (!open || group["open"] == *open) &&
                    (!full || isFull == *full) &&
                    (!subname || group["name"].get<std::string>().find(*subname) != std::string::npos) &&
                    (!size || group["max_count"] == *size) && (!members || group["edge_count"] <= *members) &&
                    (!filtered || group["filters"].empty() != *filtered) && contains(ids, group["id"]) &&
                    contains(languages, group["lang_tag"]) &&
                    (!notOwn || !StateOf(call, group["id"], call.user)) &&
                    std::all_of(filters.begin(), filters.end(),
                                [&](const std::string& filter) { return Fits(group, filter); });
        if (!fits) continue;
        Describe(group);
        groups.push_back(std::move(group));
    }
    Json page = {{"groups", Json::array()}};
    // With 25 fitting groups and a limit of 10, skipping 20 gives the last five. Skipping more
    // than there are gives an empty page.
    for (int64_t i = skipped; i < std::min<int64_t>(skipped + limit, static_cast<int64_t>(groups.size()));
         ++i) {
        page["groups"].push_back(groups[static_cast<size_t>(i)]);
    }
    // The total is known here, so a cursor appears only when something is left: 10 skipped of 25
    // give a cursor for 20, and 20 skipped give none.
    if (skipped + limit < static_cast<int64_t>(groups.size())) page["cursor"] = WriteCursor(skipped + limit);
    return page;
}

Json ListUsers(Call& call) {
    // Called only for its refusal, so that an unknown group gives 404 and not an empty list.
    GetGroup(call, call.path[0]);
    int64_t limit = ReadLimit(call.query.Integer("limit")), skipped = ReadCursor(call.query.Text("cursor"));
    auto state = call.query.Integer("state");
    // The highest state to list. Without only_members, requests and bans are listed as well,
    // unless the state parameter narrows it down.
    int64_t last = call.query.Flag("only_members").value_or(false) ? Member : Banned;
    Json users = Json::array();
    // Ordered by power and then by time of joining. The user_id settles ties, so that the order
    // stays the same from one page to the next.
    for (const Json& row :
         call.data.Rows("SELECT user_id, state, join_time FROM member WHERE group_id = ? AND state <= ? AND "
                        "(? IS NULL OR state = ?) ORDER BY state, join_time, user_id LIMIT ? OFFSET ?",
                        call.path[0], last, state, state, limit, skipped)) {
        users.push_back({{"state", row["state"]},
                         {"user", PublicUser(call.data, row["user_id"])},
                         {"join_time", row["join_time"]},
                         {"online", false},
                         {"resource_request_help_times", 0}});
    }
    Json page = {{"group_users", users}};
    // A full page gets a cursor even if it happens to be the last one; the page after it is then
    // empty.
    if (static_cast<int64_t>(users.size()) == limit) page["cursor"] = WriteCursor(skipped + limit);
    return page;
}

// Lists every group in which the player has a row, so pending requests and bans appear too unless
// a state is given. The state that comes with each group tells them apart.
Json ListGroupsOf(Call& call, const std::string& user) {
    int64_t limit = ReadLimit(call.query.Integer("limit")), skipped = ReadCursor(call.query.Text("cursor"));
    auto state = call.query.Integer("state");
    Json groups = Json::array();
    for (const Json& row : call.data.Rows(
             "SELECT group_id, state, join_time FROM member WHERE user_id = ? AND (? IS NULL OR state = ?) "
             "ORDER BY join_time, group_id LIMIT ? OFFSET ?",
             user, state, state, limit, skipped)) {
        groups.push_back({{"group", GetGroup(call, row["group_id"])},
                          {"state", row["state"]},
                          {"join_time", row["join_time"]}});
    }
    Json page = {{"user_groups", groups}};
    if (static_cast<int64_t>(groups.size()) == limit) page["cursor"] = WriteCursor(skipped + limit);
    return page;
}
Json ListGroupsByPath(Call& call) {
    return ListGroupsOf(call, call.path[0]);
}
Json ListGroupsByQuery(Call& call) {
    return ListGroupsOf(call, call.query.RequiredText("id"));
}

}  // namespace

// The state is the highest number still allowed: for Admin, 0 and 1 pass and 2 is refused. Reading
// the group first makes an unknown one a 404 and not a 403. It stands outside the unnamed
// namespace so that other files can call it.
void RequireGroupState(Call& call, const std::string& group, int state) {
    GetGroup(call, group);
    auto own = StateOf(call, group, call.user);
    if (!own || *own > state) throw Refusal(403, "the player may not do this in the group");
}

// Routes that look alike don't always do the same. Under /v2, promote and demote move the players
// in the query by one step, while under /api the body names the new state. Likewise, join under
// /api refuses players who have a group already, and under /v2 it doesn't.
void AddGroupRoutes(Routes& routes) {
    routes.insert(routes.end(),
                  {
                      {"POST", "/api/{app}/v1/groups", Access::Session, CreateExtended},
                      {"GET", "/api/{app}/v1/groups", Access::Session, Search},
                      {"GET", "/api/{app}/v1/groups/acceptable", Access::Session, Search},
                      {"GET", "/api/{app}/v1/groups/list", Access::Session, ListGroupsByQuery},
                      {"GET", "/api/{app}/v1/groups/{id}/list", Access::Session, ListUsers},
                      {"POST", "/api/{app}/v1/groups/{id}/add", Access::Session, AddUsersExclusive},
                      {"POST", "/api/{app}/v1/groups/{id}/join", Access::Session, JoinExclusive},
                      {"POST", "/api/{app}/v1/groups/leave", Access::Session, LeaveByBody},
                      {"POST", "/api/{app}/v1/groups/change", Access::Session, Change},
                      {"POST", "/api/{app}/v1/groups/{id}/promote", Access::Session, PromoteTo},
                      {"POST", "/api/{app}/v1/groups/{id}/demote", Access::Session, DemoteTo},
                      {"POST", "/api/{app}/v1/groups/{id}/transfer", Access::Session, Transfer},
                      {"PUT", "/api/{app}/v1/groups/{id}/exp", Access::Session, AddExperience},
                      {"PUT", "/api/{app}/v1/groups/{id}", Access::Session, UpdateExtended},
                      {"POST", "/v2/group", Access::Session, CreateStandard},
                      {"GET", "/v2/group", Access::Session, Search},
                      {"PUT", "/v2/group/{id}", Access::Session, UpdateStandard},
                      {"DELETE", "/v2/group/{id}", Access::Session, Delete},
                      {"POST", "/v2/group/{id}/join", Access::Session, Join},
                      {"POST", "/v2/group/{id}/leave", Access::Session, LeaveByPath},
                      {"POST", "/v2/group/{id}/add", Access::Session, AddUsers},
                      {"POST", "/v2/group/{id}/ban", Access::Session, Ban},
                      {"POST", "/v2/group/{id}/kick", Access::Session, Kick},
                      {"POST", "/v2/group/{id}/promote", Access::Session, Promote},
                      {"POST", "/v2/group/{id}/demote", Access::Session, Demote},
                      {"GET", "/v2/group/{id}/user", Access::Session, ListUsers},
                      {"GET", "/v2/user/{id}/group", Access::Session, ListGroupsByPath},
                  });
}

}  // namespace StandIns
