// The player's letters on the game server. A feature that waits for one fetches them:
//
//     const std::vector<MailService::Letter>* letters = co_await mail.FetchLettersAsync(token);
//
// Claimed letters are thrown away when the mailbox has changed, but not in the run of the game that has claimed
// them: it may end before what they held is saved, and the next run then asks for it again.
#pragma once

#include <set>

#include "engine/tasks/Cancellation.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/backend_client/model/Mail.h"

namespace Features::Social {

class SocialService;

namespace MailCode {
constexpr int64_t Broadcast = -1000;
constexpr int64_t LeaderboardPlacement = -1020;
constexpr int64_t LeaderboardScore = -1021;
}  // namespace MailCode

enum class LetterClaim {
    Taken,    // what the letter holds may be given away
    Refused,  // for good: the letter is gone
    Unanswered,
};

class MailService {
public:
    using Letter = Velmora::Services::Model::MailLetter;

    explicit MailService(SocialService& socialService) : socialService_(socialService) {}

    // All letters; null when the mailbox could not be read.
    Engine::Task<const std::vector<Letter>*> FetchLettersAsync(Engine::CancellationToken token);
    Engine::Task<LetterClaim> ClaimLetterAsync(std::string letterId, Engine::CancellationToken token);

private:
    Engine::Task<LetterClaim> SendClaimAsync(std::string letterId, Engine::CancellationToken token);
    Engine::Task<> DeleteLettersAsync(std::vector<std::string> ids);

    SocialService& socialService_;
    std::set<std::string> claimedNow_;
    std::vector<Letter> letters_;
    std::string inboxHash_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::Social
