// Leaderboards that begin anew every period. Which period it is follows from the clock alone, so moving the
// clock ends periods; players are sorted into divisions as they join.
#include "engine/base/Random.h"
#include "stand_ins/game_server/Route.h"

namespace StandIns {
namespace {

// A period covers its start but not its end: the end is the first moment of the next generation.
// That is why ReadPeriod steps back one second from an expiry.
struct Period {
    int64_t generation;
    Engine::DateTime start;
    Engine::DateTime end;
};

// Depends on nothing but the rules and the time given, so every caller that passes the same moment
// gets the same period. With periods of 86400 s, the time 90000 gives generation 1, which starts
// at 86400 and ends at 172800.
Period PeriodAt(const LeaderboardRules& rules, Engine::DateTime now) {
    // Floor, not a plain cast, which would round towards zero and put the periods just before and
    // just after time zero into one generation.
    auto generation = static_cast<int64_t>(std::floor(now.UnixSeconds() / rules.periodSeconds));
    return {generation,
            Engine::DateTime::FromUnixSeconds(static_cast<double>(generation) * rules.periodSeconds),
            Engine::DateTime::FromUnixSeconds(static_cast<double>(generation + 1) * rules.periodSeconds)};
}

// The reference points into the call's settings, so it must not be kept longer than they are. If
// two boards share a name, the first one is found.
const LeaderboardRules& Find(const Call& call, const std::string& name) {
    for (const LeaderboardRules& rules : call.settings.leaderboards) {
        if (rules.name == name) return rules;
    }
    throw Refusal(404, fmt::format("no leaderboard is called \"{}\"", name));
}

// Gives null when the caller has not joined the board in that generation; the callers test for it.
// It looks up the session's own player, so GetAroundOwner, which asks about another one, has its
// own query.
Json FindEntry(Call& call, const LeaderboardRules& rules, int64_t generation) {
    return call.data.First("SELECT division FROM entry WHERE board = ? AND generation = ? AND user_id = ?",
                           rules.name, generation, call.user);
}

// The players of a division who have scored, best first.
constexpr const char* Standing =
    "SELECT board AS leaderboard_id, user_id AS owner_id, username, display_name, avatar_url, "
    "CAST(score AS TEXT) AS score, CAST(subscore AS TEXT) AS subscore, num_score, 1000000 AS max_num_score, "
    "entry.metadata AS metadata, entry.create_time AS create_time, entry.update_time AS update_time, "
    "CAST(ROW_NUMBER() OVER (ORDER BY score DESC, subscore DESC, entry.update_time, user_id) AS TEXT) AS "
    "rank "
    "FROM entry JOIN account ON account.id = user_id "
    "WHERE board = ? AND generation = ? AND division = ? AND num_score > 0 "
    "ORDER BY entry.score DESC, entry.subscore DESC, entry.update_time, user_id";

// Twelve digits complete it to the 36 characters of a UUID. SettleLeaderboards knows rivals by
// this prefix alone, so an id made for a rival has to begin with it.
constexpr std::string_view RivalId = "00000000-0000-4000-8000-";

// They begin some hours before the division's first player, and nothing of them is stored: what they have
// gathered follows from the clock alone.
void AddRivals(Json& records, Database& data, const LeaderboardRules& rules, const Period& period,
               int64_t division, Engine::DateTime now) {
    // Rival rows are copied from the first record below, so there has to be one. A division where
    // nobody has scored therefore shows no rivals either.
    if (records.empty()) return;
    // Counts everyone who joined, scored or not. There is at least one record here, so there is an
    // entry and the minimum is not null.
    Json first = data.First(
        "SELECT MIN(create_time) AS time FROM entry WHERE board = ? AND generation = ? AND division = ?",
        rules.name, period.generation, division);
    const Engine::DateTime begin =
        Engine::DateTime::Parse(first["time"].get<std::string>()).value_or(period.start);
    constexpr double HeadStart = 4 * 3600;
    // The part of the period the rivals have played. With a period of 86400 s and a first player
    // who joined two hours ago it is (7200 + 14400) / 86400 = 0.25. Time stops at the period's
    // end, so the standing of a finished period no longer changes, however late it is asked for.
    const double share = (std::max(std::min(now, period.end) - begin, 0.0) + HeadStart) / rules.periodSeconds;
    // The same generation and division give the same seed, and so each rival the same speed at
    // every call; otherwise scores would jump between two requests. This also needs exactly one
    // draw per rival, in the order of the list.
    Engine::Random random(static_cast<uint64_t>(period.generation * 1000 + division));
    const auto count = static_cast<double>(rules.rivals.size());
    for (size_t i = 0; i < rules.rivals.size(); ++i) {
        // Falls from the first rival to the last without reaching zero: of four rivals the third
        // has (1 - 2/4)^1.5, about 0.35, before the random factor. That factor can make neighbours
        // change places, which is one reason to sort afterwards.
        const double speed = std::pow(1 - static_cast<double>(i) / count, 1.5) * random.Range(0.75f, 1.0f);
        const auto score = static_cast<int64_t>(static_cast<double>(rules.bestRivalScore) * speed * share);
        // A copy brings along every field a client expects in a row. Those not set below keep the
        // leader's values.
        Json rival = records[0];
        rival["owner_id"] = fmt::format("{}{:012}", RivalId, i + 1);
        rival["username"] = rival["display_name"] = rules.rivals[i].displayName;
        rival["avatar_url"] = rules.rivals[i].avatarUrl;
        // Rounded down to a multiple of five: 1234 becomes 1230. It is stored as text because the
        // query gives scores as text too.
        rival["score"] = std::to_string(score - score % 5);
        rival["subscore"] = "0";
        // Only a provisional rank, behind all rows so far. The sort uses it to break ties, so a
        // player stays ahead of a rival with the same score.
        rival["rank"] = std::to_string(records.size() + 1);
        records.push_back(std::move(rival));
    }
    // Scores are text in the records and have to be compared as numbers, since "90" would come
    // after "100" as text. The minus signs put high scores first, while the rank stays ascending.
    auto order = [](const Json& record) {
        auto number = [&](const char* name) { return std::stoll(record[name].get<std::string>()); };
        return std::tuple(-number("score"), -number("subscore"), number("rank"));
    };
    std::sort(records.begin(), records.end(),
              [&](const Json& a, const Json& b) { return order(a) < order(b); });
    // The ranks from the query and the provisional ones no longer fit the new order, so all are
    // numbered again from 1.
    for (size_t i = 0; i < records.size(); ++i) records[i]["rank"] = std::to_string(i + 1);
}

// The pages, the answer to a new score and the settling of rewards all get their ranks here, so
// they agree on who stands where. The time is passed beside the period because the period may be
// long over.
Json GetStanding(Database& data, const LeaderboardRules& rules, const Period& period, int64_t division,
                 Engine::DateTime now) {
    Json records = data.Rows(Standing, rules.name, period.generation, division);
    if (!rules.rivals.empty()) AddRivals(records, data, rules, period, division, now);
    for (Json& record : records) record["expiry_time"] = period.end.ToIso8601();
    return records;
}

// A bucket of 0 can mean the first division or a player who has not joined; ListStates tells the
// two apart.
Json GetState(Call& call) {
    const LeaderboardRules& rules = Find(call, call.path[0]);
    Period period = PeriodAt(rules, call.now);
    Json entry = FindEntry(call, rules, period.generation);
    return {{"running_state", 2},  // running
            {"owner_league", 0},
            {"owner_bucket", entry.is_null() ? Json(0) : entry["division"]},
            {"next_tick", period.end.ToIso8601()},
            {"prev_tick", period.start.ToIso8601()},
            {"generation", period.generation}};
}

// Fills divisions one after another and never goes back to an earlier one. An entry belongs to one
// generation, so players have to join again in every period.
Json Join(Call& call) {
    call.body.TakeAll();  // the game's own remarks
    const LeaderboardRules& rules = Find(call, call.path[0]);
    Period period = PeriodAt(rules, call.now);
    if (!FindEntry(call, rules, period.generation).is_null()) throw Refusal(500, "already joined");
    // The division with the highest number and its head count. Before anybody has joined, the
    // grouping yields no row at all, hence the test for null.
    Json last = call.data.First(
        "SELECT division, COUNT(*) AS players FROM entry WHERE board = ? AND generation = ? "
        "GROUP BY division ORDER BY division DESC LIMIT 1",
        rules.name, period.generation);
    // The comparison adds 0 or 1. With a division size of 50, a last division 3 that holds 49
    // players takes one more, while at 50 the player opens division 4.
    int64_t division =
        last.is_null() ? 0 : last["division"].get<int64_t>() + (last["players"] >= rules.divisionSize);
    call.data.Run(
        "INSERT INTO entry (board, generation, user_id, division, create_time, update_time) "
        "VALUES (?, ?, ?, ?, ?, ?)",
        rules.name, period.generation, call.user, division, call.Now(), call.Now());
    return Json::object();
}

// Everything in the body is checked before the entry is touched, so a refused call changes
// nothing. Afterwards the standing is read anew, because the answer carries the player's rank
// among the others.
Json WriteRecord(Call& call) {
    const LeaderboardRules& rules = Find(call, call.path[0]);
    Period period = PeriodAt(rules, call.now);
    std::string how = call.body.RequiredText("operator");
    int64_t score = call.body.RequiredInteger("score"), subscore = call.body.RequiredInteger("subscore");
    // With exceptions turned off, malformed text gives a discarded value. That is no object
    // either, so one test refuses both cases; missing metadata counts as an empty object.
    Json metadata = Json::parse(call.body.Text("metadata").value_or("{}"), nullptr, false);
    if (!metadata.is_object()) throw Refusal(400, "body: \"metadata\" is not a JSON object");
    Json entry = FindEntry(call, rules, period.generation);
    if (entry.is_null()) throw Refusal(403, "the player has not joined the leaderboard");

    // The operator only picks one of these fixed texts and never becomes part of the SQL itself.
    // Each text has two placeholders, score before subscore, which have to match the first two
    // values bound below.
    std::string change;
    if (how == "NO_OVERRIDE" || how == "INCREMENT") {
        change = "score = score + ?, subscore = subscore + ?";
    } else if (how == "DECREMENT") {
        change = "score = score - ?, subscore = subscore - ?";
    } else if (how == "SET") {
        change = "score = ?, subscore = ?";
    } else if (how == "BEST") {
        change = "score = MAX(score, ?), subscore = MAX(subscore, ?)";
    } else {
        throw Refusal(400, "body: no operator is called " + how);
    }
    // Counting the write is what makes the player appear in the standing, even with a score of 0.
    // The update time moves with every write and breaks ties, so among equals the one who wrote
    // earlier stands higher.
    call.data.Run("UPDATE entry SET " + change +
                      ", metadata = ?, num_score = num_score + 1, update_time = ? "
                      "WHERE board = ? AND generation = ? AND user_id = ?",
                  score, subscore, metadata.dump(), call.Now(), rules.name, period.generation, call.user);
    for (Json& record : GetStanding(call.data, rules, period, entry["division"], call.now)) {
        if (record["owner_id"] == call.user) return std::move(record);
    }
    return Json::object();
}

// A page of the standing: `limit` rows from `first` on.
Json Page(const Json& standing, int64_t first, int64_t limit) {
    // With 25 rows, a first of 10 and a limit of 10, this takes rows 10 to 19 and offers cursors
    // to 20 and to 0. A first beyond the end gives no rows and no next cursor.
    Json records = Json::array();
    auto size = static_cast<int64_t>(standing.size());
    for (int64_t i = first; i < std::min(first + limit, size); ++i)
        records.push_back(standing[static_cast<size_t>(i)]);
    // The owner's records start out empty; GetAroundOwner and GetRecords add to them afterwards.
    Json page = {{"records", records}, {"owner_records", Json::array()}, {"league", 0}};
    if (first + limit < size) page["next_cursor"] = WriteCursor(first + limit);
    // Clamped, so that from row 5 with a limit of 10 the way back leads to row 0.
    if (first > 0) page["prev_cursor"] = WriteCursor(std::max<int64_t>(0, first - limit));
    return page;
}

Period ReadPeriod(Call& call, const LeaderboardRules& rules) {
    // An expiry names the period that ended then.
    auto expiry = call.query.Integer("expiry");
    if (!expiry || *expiry == 0) return PeriodAt(rules, call.now);
    // The moment of expiry already belongs to the next period. With periods of 86400 s, an expiry
    // of 172800 becomes 172799, which lies in generation 1.
    return PeriodAt(rules, Engine::DateTime::FromUnixSeconds(static_cast<double>(*expiry) - 1));
}

// Centres on the player named in the path, who may be someone other than the caller, and shows
// that player's division.
Json GetAroundOwner(Call& call) {
    const LeaderboardRules& rules = Find(call, call.path[0]);
    int64_t limit = ReadLimit(call.query.Integer("limit"));
    auto cursor = call.query.Text("cursor");
    Period period = ReadPeriod(call, rules);
    Json entry =
        call.data.First("SELECT division FROM entry WHERE board = ? AND generation = ? AND user_id = ?",
                        rules.name, period.generation, call.path[1]);
    if (entry.is_null()) return Page(Json::array(), 0, limit);

    Json standing = GetStanding(call.data, rules, period, entry["division"], call.now);
    auto own = std::find_if(standing.begin(), standing.end(),
                            [&](const Json& row) { return row["owner_id"] == call.path[1]; });
    // A player who joined but has not scored is missing from the standing; the page then starts at
    // the top and has no owner record.
    int64_t place = own == standing.end() ? 0 : std::distance(standing.begin(), own);
    auto size = static_cast<int64_t>(standing.size());
    // Puts the owner in the middle but keeps the page full near the end. With 30 rows and a limit
    // of 10, place 28 gives min(23, 20) = 20, and place 2 gives -3, raised to 0. A cursor from the
    // client takes precedence over this.
    int64_t first = std::max<int64_t>(0, std::min(place - limit / 2, size - limit));
    Json page = Page(standing, cursor ? ReadCursor(cursor) : first, limit);
    if (own != standing.end()) page["owner_records"].push_back(*own);
    return page;
}

// A caller who has not joined is shown the first division, whereas GetLastRotation gives such a
// caller an empty page.
Json GetRecords(Call& call) {
    const LeaderboardRules& rules = Find(call, call.path[0]);
    int64_t limit = ReadLimit(call.query.Integer("limit")), first = ReadCursor(call.query.Text("cursor"));
    auto owners = call.query.List("owner_ids");
    Period period = ReadPeriod(call, rules);
    Json entry = FindEntry(call, rules, period.generation);
    int64_t division = entry.is_null() ? 0 : entry["division"].get<int64_t>();
    Json standing = GetStanding(call.data, rules, period, division, call.now);
    Json page = Page(standing, first, limit);
    // Searches the whole standing, not just the page, so wanted owners are found wherever they
    // stand in this division. Owners in other divisions are left out.
    for (const Json& row : standing) {
        if (std::find(owners.begin(), owners.end(), row["owner_id"].get<std::string>()) != owners.end())
            page["owner_records"].push_back(row);
    }
    return page;
}

Json GetLastRotation(Call& call) {
    const LeaderboardRules& rules = Find(call, call.path[0]);
    int64_t limit = ReadLimit(call.query.Integer("limit")), first = ReadCursor(call.query.Text("cursor"));
    // Exactly one period length back always falls into the generation before the current one.
    Period period = PeriodAt(rules, call.now.AddSeconds(-rules.periodSeconds));
    Json entry = FindEntry(call, rules, period.generation);
    if (entry.is_null()) return Page(Json::array(), 0, limit);
    return Page(GetStanding(call.data, rules, period, entry["division"], call.now), first, limit);
}

// Boards may have periods of different lengths, so the generation is worked out for each of them.
Json ListStates(Call& call) {
    Json states = Json::object();
    for (const LeaderboardRules& rules : call.settings.leaderboards) {
        bool joined = !FindEntry(call, rules, PeriodAt(rules, call.now).generation).is_null();
        states[rules.name] = {{"state", 2}, {"participate", joined}, {"name", rules.name}};
    }
    return states;
}

Json ListLeaderboards(Call& call) {
    Json boards = Json::array();
    for (const LeaderboardRules& rules : call.settings.leaderboards) {
        Json rewards = Json::array();
        for (size_t i = 0; i < rules.placeRewards.size(); ++i) {
            // Each reward is kept as JSON text in the settings and parsed at every call; malformed
            // text throws here and in SettleLeaderboards.
            rewards.push_back({{"Place", i + 1}, {"Rewards", Json::parse(rules.placeRewards[i])}});
        }
        Json league = {{"Divisions", {{"Number", 0}, {"PlayersNumber", rules.divisionSize}}},
                       {"PromoteNumber", 0},
                       {"DemoteNumber", 0},
                       {"RewardTopN", rewards.size()},
                       {"PlaceRewards", rewards},
                       {"ScoreRewards", Json::array()}};
        Json reset = {{"Schedule", fmt::format("every {} s", rules.periodSeconds)},
                      {"ResetScore", true},
                      {"Promotions", false},
                      {"Shuffle", false}};
        boards.push_back({{"id", rules.name},
                          {"name", rules.name},
                          {"type", 4},
                          {"reset", reset},
                          {"settings", Json::array({league})},
                          {"start_time", nullptr},
                          {"end_time", nullptr}});
    }
    return {{"leaderboards", boards}};
}

}  // namespace

// Pays out every period that has ended since the last call, not just the latest: with generation
// 20 running, unsettled entries of 17 and 19 are both dealt with. Calling it again is harmless,
// because settled entries are no longer selected.
void SettleLeaderboards(Database& data, const LocalServerSettings& settings, Engine::DateTime now,
                        const std::function<std::string()>& newId) {
    for (const LeaderboardRules& rules : settings.leaderboards) {
        int64_t current = PeriodAt(rules, now).generation;
        Json over = data.Rows(
            "SELECT DISTINCT generation, division FROM entry WHERE board = ? AND generation < ? "
            "AND settled = 0 ORDER BY generation, division",
            rules.name, current);
        if (over.empty()) continue;

        // The letters and the mark that they were sent are committed together. Done apart, a stop
        // in between could send rewards twice or not at all.
        Transaction transaction(data);
        for (const Json& group : over) {
            // The middle of the period lies half a period away from either edge, so rounding can't
            // slip into a neighbouring generation: 19 becomes 19.5 periods, and the floor gives 19
            // again.
            auto middle = (group["generation"].get<double>() + 0.5) * rules.periodSeconds;
            Period period = PeriodAt(rules, Engine::DateTime::FromUnixSeconds(middle));
            Json standing = GetStanding(data, rules, period, group["division"], now);
            for (size_t place = 0; place < std::min(standing.size(), rules.placeRewards.size()); ++place) {
                // A rival still uses up its place. If one comes first, the best player gets the
                // reward for place 2 and nobody gets that for place 1.
                if (standing[place]["owner_id"].get<std::string>().starts_with(RivalId)) continue;
                Json reward = {{"score", std::stoll(standing[place]["score"].get<std::string>())},
                               {"place", place + 1},
                               {"rewards", Json::parse(rules.placeRewards[place])}};
                Json attachment = {{"LBName", rules.name}, {"Attachment", reward}};
                // Dated from the end of the period, not from now, so a letter written late has
                // less than its 30 days left.
                data.Run(
                    "INSERT INTO letter (id, user_id, title, description, code, attachment, created_at, "
                    "expired_at) "
                    "VALUES (?, ?, 'Leaderboard', ?, -1020, ?, ?, ?)",
                    newId(), standing[place]["owner_id"], fmt::format("Place {}", place + 1),
                    attachment.dump(), period.end.ToIso8601(), period.end.AddDays(30).ToIso8601());
            }
        }
        // Uses the same bound as the query above, and so also marks entries that won nothing.
        data.Run("UPDATE entry SET settled = 1 WHERE board = ? AND generation < ?", rules.name, current);
        transaction.Commit();
    }
}

// The handlers read {name} as the first part of call.path, even where {app} stands before it, and
// {user} as the second. A new route has to keep to that order.
void AddLeaderboardRoutes(Routes& routes) {
    routes.insert(routes.end(),
                  {
                      {"GET", "/api/{app}/v1/leaderboards/{name}/owner_state", Access::Session, GetState},
                      {"POST", "/api/{app}/v1/leaderboards/{name}/join", Access::Session, Join},
                      {"POST", "/v2/leaderboard/{name}", Access::Session, WriteRecord},
                      {"GET", "/v2/leaderboard/{name}", Access::Session, GetRecords},
                      {"GET", "/v2/leaderboard/{name}/owner/{user}", Access::Session, GetAroundOwner},
                      {"GET", "/api/{app}/v1/leaderboards/{name}/last_rotation_for_owner", Access::Session,
                       GetLastRotation},
                      {"GET", "/api/{app}/v1/leaderboards/boards_owner_status", Access::Session, ListStates},
                      {"GET", "/api/{app}/v1/static/leaderboards", Access::Session, ListLeaderboards},
                  });
}

}  // namespace StandIns
