// The mailbox: letters with a code and an attachment, which their reader marks read and claimed.
#include "stand_ins/game_server/Route.h"

namespace StandIns {
namespace {

Json ListLetters(Call& call) {
    call.query.List("versions");  // every letter here is of the first content version
    call.query.Flag("force_locale");
    Json letters = call.data.Rows(
        "SELECT id, title, description, code, attachment, created_at, expired_at, read, claimed "
        "FROM letter WHERE user_id = ? AND expired_at > ? ORDER BY created_at DESC, id",
        call.user, call.Now());
    for (Json& letter : letters) {
        letter["extra"] = {
            {"mail_id", "place"}, {"uid", call.user}, {"name", letter["title"]}, {"id", letter["id"]}};
    }
    return letters;
}

// Letters that are not there are passed over, as they are when two devices tidy up at once.
Json ForEachLetter(Call& call, const char* statement) {
    if (!call.body.Has("ids")) throw Refusal(400, "body: \"ids\" is missing");
    for (const std::string& id : call.body.Texts("ids")) call.data.Run(statement, id, call.user);
    return Json::object();
}

Json ClaimLetters(Call& call) {
    return ForEachLetter(call, "UPDATE letter SET claimed = 1 WHERE id = ? AND user_id = ?");
}
Json ReadLetters(Call& call) {
    return ForEachLetter(call, "UPDATE letter SET read = 1 WHERE id = ? AND user_id = ?");
}
Json DeleteLetters(Call& call) {
    return ForEachLetter(call, "DELETE FROM letter WHERE id = ? AND user_id = ?");
}

Json ResetLetters(Call& call) {
    call.data.Run("UPDATE letter SET read = 0, claimed = 0 WHERE user_id = ?", call.user);
    return Json::object();
}

}  // namespace

void AddMailRoutes(Routes& routes) {
    routes.insert(routes.end(), {
                                    {"GET", "/api/{app}/v1/mails/list", Access::Session, ListLetters},
                                    {"PUT", "/api/{app}/v1/mails/claimed", Access::Session, ClaimLetters},
                                    {"PUT", "/api/{app}/v1/mails/read", Access::Session, ReadLetters},
                                    {"DELETE", "/api/{app}/v1/mails", Access::Session, DeleteLetters},
                                    {"GET", "/api/{app}/v1/mails/reset", Access::Session, ResetLetters},
                                });
}

}  // namespace StandIns
