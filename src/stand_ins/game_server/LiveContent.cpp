// Offers, events, giveaways, requests for help, trades and free-form configurations. What a designer would
// set on the real server comes from the settings' configurations: "offers", "events", "trades",
// "group_levels" and "lives_config"; without them the lists are empty.
#include "stand_ins/game_server/Route.h"

namespace StandIns {
namespace {

// The first configuration of the name wins, and its text replaces the default as a whole; the two
// are not merged. A text that is not JSON throws out of the handler.
Json Configuration(const Call& call, std::string_view name, Json otherwise) {
    for (const NamedText& configuration : call.settings.configurations) {
        if (configuration.name == name) return Json::parse(configuration.text);
    }
    return otherwise;
}

// Live content of the asked versions.
Json Generate(Call& call, const char* name) {
    auto versions = call.query.List("version");
    // Read and dropped. After the handler the server calls RefuseRest on the query and the body,
    // so a parameter that has no use here still has to be asked for, or the request would be
    // refused.
    call.query.Text("abGroup");
    Json all = Configuration(call, name, Json::array()), chosen = Json::array();
    for (const Json& item : all) {
        // dump() turns the item's version into text for the comparison. The number 3 becomes 3 and
        // matches an asked 3, while the text "3" keeps its quotes and does not. An item without a
        // version counts as version 0.
        if (std::find(versions.begin(), versions.end(), item.value("version", Json(0)).dump()) !=
            versions.end())
            chosen.push_back(item);
    }
    return chosen;
}
Json GenerateOffers(Call& call) {
    call.query.Text("deviceId");
    call.query.Text("idfa");
    return Generate(call, "offers");
}
Json GenerateEvents(Call& call) {
    return Generate(call, "events");
}
// Serves the routes that would clear something on offers, user events and trade limits. It stores
// and deletes nothing, and the empty object is the whole answer.
Json Reset(Call&) {
    return Json::object();
}

// Shared by Give and ListGiveaways, so that a giveaway looks the same in both answers.
constexpr const char* GiveawayColumns = "message_id, user_id, metadata, created_at, updated_at, is_closed";

Json Give(Call& call) {
    const std::string& group = call.path[0];
    RequireGroupState(call, group, 2);
    std::string message = call.NewId(), reward = call.body.RequiredText("reward");
    int64_t count = call.body.RequiredInteger("item_count");
    for (const char* name : {"transaction_id", "product_id", "token"}) call.body.Text(name);
    // The state of the giveaway lives in this JSON: itemCount goes down with each claim, while
    // itemMaxCount keeps the number first given. ClaimGiveaway reads and rewrites the same names,
    // so they have to agree in both places.
    Json details = {{"channelId", "group." + group},
                    {"messageId", message},
                    {"winners", Json::array()},
                    {"itemCount", count},
                    {"reward", reward},
                    {"itemMaxCount", count}};
    call.data.Run(
        "INSERT INTO giveaway (message_id, group_id, user_id, metadata, created_at, updated_at) VALUES (?, "
        "?, ?, ?, ?, ?)",
        message, group, call.user, details.dump(), call.Now(), call.Now());
    TellGroup(call, group, 14,
              {{"code", 0},
               {"sender", call.user},
               {"reward", reward},
               {"itemCount", count},
               {"maxCount", count},
               {"winners", Json::array()}});
    // Read back from the table, so that columns the insert leaves out, such as is_closed, come
    // with their defaults.
    return call.data.First(fmt::format("SELECT {} FROM giveaway WHERE message_id = ?", GiveawayColumns),
                           message);
}

Json ClaimGiveaway(Call& call) {
    RequireGroupState(call, call.path[0], 2);
    std::string message = call.body.RequiredText("message_id");
    call.body.RequiredText("user_id");
    // The group is part of the condition, so a giveaway can be claimed only through the path of
    // its own group. An unknown, closed or foreign one gives no row and ends in the same 404.
    Json giveaway = call.data.First(
        "SELECT metadata FROM giveaway WHERE message_id = ? AND group_id = ? AND is_closed = 0", message,
        call.path[0]);
    if (giveaway.is_null()) throw Refusal(404, "the giveaway is over");
    Json& details = giveaway["metadata"];
    // One share for each player. The test comes before any change, so a second claim leaves the
    // count as it was.
    for (const Json& winner : details["winners"]) {
        if (winner["id"] == call.user) throw Refusal(409, "the player has had a share");
    }
    details["winners"].push_back(
        {{"id", call.user}, {"displayName", PublicUser(call.data, call.user)["display_name"]}});
    // With an item_count of 2, the first claim leaves 1 and the giveaway open; the second leaves
    // 0, which sets is_closed, and from then on the query above finds nothing.
    details["itemCount"] = details["itemCount"].get<int64_t>() - 1;
    call.data.Run("UPDATE giveaway SET metadata = ?, updated_at = ?, is_closed = ? WHERE message_id = ?",
                  details.dump(), call.Now(), details["itemCount"] <= 0, message);
    return Json::object();
}

Json ListGiveaways(Call& call) {
    RequireGroupState(call, call.path[0], 2);
    return call.data.Rows(
        fmt::format("SELECT {} FROM giveaway WHERE group_id = ? AND is_closed = 0 ORDER BY created_at",
                    GiveawayColumns),
        call.path[0]);
}

constexpr const char* RequestColumns =
    "message_id AS messageId, user_id AS userId, metadata, created_at, updated_at, is_closed";

// Gives a closed request too, because RequestHelp needs its next timestamp. A user without a
// request gets null.
Json GetRequest(Call& call) {
    return call.data.First(fmt::format("SELECT {} FROM help_request WHERE user_id = ?", RequestColumns),
                           call.user);
}

Json RequestHelp(Call& call) {
    std::string channel = call.body.RequiredText("channelId"), item = call.body.RequiredText("itemKey");
    // A "lives_config" that is set replaces both defaults, so it has to bring its own
    // requestTimeLimit. The limit is in seconds; 14400 are four hours.
    Json rules =
        Configuration(call, "lives_config", {{"requestTimeLimit", 14400}, {"resources", Json::object()}});
    // An item that the resources do not name may receive up to 5.
    int64_t most =
        rules["resources"].contains(item) ? rules["resources"][item]["maxCount"].get<int64_t>() : 5;
    Json old = GetRequest(call);
    // The wait counts from the last request, whether it was filled or not. One made at second 1000
    // with the limit 14400 refuses the next up to 15399 and lets it through at 15400.
    if (!old.is_null() && old["metadata"]["requestHelpNextTimestamp"] > call.now.WholeUnixSeconds()) {
        throw Refusal(400, "the next request has to wait");
    }
    Json details = {
        {"requestHelpChannelId", channel},
        {"requestHelpUserIds", Json::array()},
        {"requestItemId", item},
        {"requestItemCount", 0},
        {"requestItemMaxCount", most},
        {"requestHelpNextTimestamp", call.now.WholeUnixSeconds() + rules["requestTimeLimit"].get<int64_t>()}};
    // user_id is the primary key, so REPLACE drops the user's earlier request together with its
    // helpers and count, and is_closed starts again at 0.
    call.data.Run(
        "INSERT OR REPLACE INTO help_request (user_id, message_id, metadata, created_at, updated_at) VALUES "
        "(?, ?, ?, ?, ?)",
        call.user, call.NewId(), details.dump(), call.Now(), call.Now());
    return GetRequest(call);
}

Json Help(Call& call) {
    std::string channel = call.body.RequiredText("channelId"), item = call.body.RequiredText("itemKey");
    std::string recipient = call.body.RequiredText("userId");
    int64_t given = call.body.RequiredInteger("itemCount");
    Json request =
        call.data.First("SELECT metadata FROM help_request WHERE user_id = ? AND is_closed = 0", recipient);
    // Item and channel both have to be those of the open request, so that help meant for another
    // request is not booked on this one.
    if (request.is_null() || request["metadata"]["requestItemId"] != item ||
        request["metadata"]["requestHelpChannelId"] != channel) {
        throw Refusal(404, "the player asks for nothing of the kind");
    }
    Json& details = request["metadata"];
    int64_t wanted =
        details["requestItemMaxCount"].get<int64_t>() - details["requestItemCount"].get<int64_t>();
    // No more is taken than is still wanted. With a maximum of 5, a count of 3 and 4 given, wanted
    // is 2, so 2 are taken, the request closes and itemsReturned is 2.
    int64_t taken = std::clamp<int64_t>(given, 0, wanted);
    details["requestItemCount"] = details["requestItemCount"].get<int64_t>() + taken;
    // The list has one entry for each gift, so a player who helps twice stands in it twice.
    details["requestHelpUserIds"].push_back(call.user);
    call.data.Run("UPDATE help_request SET metadata = ?, updated_at = ?, is_closed = ? WHERE user_id = ?",
                  details.dump(), call.Now(), taken == wanted, recipient);
    return {{"itemsReturned", given - taken}};
}

Json ListRequests(Call& call) {
    RequireGroupState(call, call.path[0], 2);
    // A request does not store a group. The list is found through the users' present membership,
    // so a request follows its user into another group.
    return call.data.Rows(
        fmt::format("SELECT {} FROM help_request WHERE is_closed = 0 AND user_id IN "
                    "(SELECT user_id FROM member WHERE group_id = ? AND state <= 2) ORDER BY created_at",
                    RequestColumns),
        call.path[0]);
}

Json RemoveRequest(Call& call) {
    // The row also holds requestHelpNextTimestamp, so after this RequestHelp finds nothing to wait
    // for. Without a row nothing happens.
    call.data.Run("DELETE FROM help_request WHERE user_id = ?", call.user);
    return Json::object();
}

Json GetTrades(Call& call) {
    return {{"trades", Configuration(call, "trades", Json::array())}};
}

Json Trade(Call& call) {
    int64_t item = call.body.RequiredInteger("entity"), count = call.body.RequiredInteger("quantity"),
            type = call.body.RequiredInteger("type");
    Json offered = GetTrades(call);
    for (Json& trade : offered["trades"]) {
        // All three values must agree exactly and quantities are not scaled: a trade offered for
        // 10 is not found by asking for 20. The first fitting trade wins.
        if (trade["from_entity"] == item && trade["from_quantity"] == count && trade["type"] == type) {
            // The answer to a trade leaves this field out, whereas GetTrades passes the
            // configuration on as it is.
            trade.erase("server_events");
            return std::move(trade);
        }
    }
    throw Refusal(404, "no such trade is offered");
}

Json GetTradeStats(Call& call) {
    // The counts are constants, since Trade records nothing that could lower them.
    return {{"trades_left", 10}, {"max_trades", 10}, {"last_trades_reset", call.now.Date().ToIso8601()}};
}

Json GetGroupLevels(Call& call) {
    return {{"levels", Configuration(call, "group_levels", Json::array())}};
}
Json GetVersion(Call&) {
    return {{"go", "1.0"}};
}

Json GetServiceHost(Call& call) {
    call.query.Integer("battler_num");
    // The ending .invalid is reserved and resolves nowhere, so a client that follows this answer
    // reaches no real host. A service named battle gets battle.invalid.
    return {{"scheme", "https"}, {"host", call.path[0] + ".invalid"}, {"port", 443}, {"region", "local"}};
}

Json GetConfiguration(Call& call) {
    // The empty braces make a null, which marks a missing name; the lists above fall back to an
    // empty array instead. A configuration whose text is null therefore ends in 404 too.
    Json configuration = Configuration(call, call.path[0], {});
    if (configuration.is_null()) throw Refusal(404, "no configuration has this id");
    return configuration;
}

}  // namespace

void AddLiveContentRoutes(Routes& routes) {
    // The server checks {app} and takes it out before the handler runs, so path[0] is the value of
    // the next braces, such as the group's id. The first route whose path and method fit is used,
    // so a pattern with braces must not stand before a fixed one that it also fits. Routes with
    // Access::ServerKey run without call.user, and their handlers must not rely on it.
    routes.insert(
        routes.end(),
        {
            {"GET", "/api/{app}/v1/offers/generate", Access::Session, GenerateOffers},
            {"GET", "/api/{app}/v1/events/generate", Access::Session, GenerateEvents},
            {"GET", "/api/{app}/v1/offers/reset", Access::Session, Reset},
            {"DELETE", "/api/{app}/v1/user_events", Access::Session, Reset},
            {"POST", "/api/{app}/v1/groups/{id}/giveaways_resources/give", Access::Session, Give},
            {"POST", "/api/{app}/v1/groups/{id}/giveaways_resources/claim", Access::Session, ClaimGiveaway},
            {"GET", "/api/{app}/v1/groups/{id}/giveaways_resources/active", Access::Session, ListGiveaways},
            {"POST", "/api/{app}/v1/lives/request", Access::Session, RequestHelp},
            {"POST", "/api/{app}/v1/lives/response", Access::Session, Help},
            {"GET", "/api/{app}/v1/lives", Access::Session, GetRequest},
            {"GET", "/api/{app}/v1/groups/{id}/request_resources/active", Access::Session, ListRequests},
            {"POST", "/api/{app}/v1/lives/remove", Access::Session, RemoveRequest},
            {"GET", "/api/{app}/v1/static/trades", Access::Session, GetTrades},
            {"POST", "/api/{app}/v1/trade/resources", Access::Session, Trade},
            {"POST", "/api/{app}/v1/trade/resources/reset_limit", Access::Session, Reset},
            {"GET", "/api/{app}/v1/trade/resources/info", Access::Session, GetTradeStats},
            {"GET", "/api/{app}/v1/static/group/levels", Access::Session, GetGroupLevels},
            {"GET", "/api/{app}/v1/version", Access::ServerKey, GetVersion},
            {"GET", "/api/{app}/v1/{service}/host", Access::Session, GetServiceHost},
            {"GET", "/api/{app}/v1/game_custom_configs/{id}", Access::ServerKey, GetConfiguration},
        });
}

}  // namespace StandIns
