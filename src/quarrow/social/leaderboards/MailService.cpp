#include "quarrow/social/leaderboards/MailService.h"

#include "quarrow/backend_client/base/ApiResponseException.h"
#include "quarrow/backend_client/game_server/Calls.h"
#include "quarrow/social/account/SocialService.h"

namespace Features::Social {

using namespace GameServer::GameServerMailExtensions;

Engine::Task<const std::vector<MailService::Letter>*> MailService::FetchLettersAsync(
    Engine::CancellationToken token) {
    if (!socialService_.IsAuthenticated()) co_return nullptr;
    try {
        auto inbox = co_await GameServer::GameServerMailExtensions::FetchLettersAsync(
            socialService_.Client(), *socialService_.Session(), {.versions = {1}, .forceLocale = false},
            token);
        if (std::exchange(inboxHash_, inbox.hash) == inbox.hash) co_return &letters_;
        letters_ = std::move(inbox.items);
    } catch (const std::exception&) {
        socialService_.ReportFailure("MailService", "Fetch Letters Async");
        co_return nullptr;
    }
    std::vector<std::string> claimed;
    for (const Letter& letter : letters_) {
        if (letter.claimed && !claimedNow_.contains(letter.id)) claimed.push_back(letter.id);
    }
    if (!claimed.empty()) tasks_.Run(DeleteLettersAsync(std::move(claimed)));
    co_return &letters_;
}

Engine::Task<> MailService::DeleteLettersAsync(std::vector<std::string> ids) {
    try {
        co_await GameServer::GameServerMailExtensions::DeleteLettersAsync(
            socialService_.Client(), *socialService_.Session(), {.requestBody = {std::move(ids)}});
    } catch (const std::exception&) {
        socialService_.ReportFailure("MailService", "Delete Letters Async");
    }
}

Engine::Task<LetterClaim> MailService::ClaimLetterAsync(std::string letterId,
                                                        Engine::CancellationToken token) {
    claimedNow_.insert(letterId);
    const LetterClaim answer = co_await SendClaimAsync(letterId, token);
    if (answer != LetterClaim::Refused) co_return answer;
    // An earlier claim may have arrived whose answer was lost.
    const auto* letters = co_await FetchLettersAsync(token);
    if (!letters) co_return LetterClaim::Unanswered;
    const auto letter = std::ranges::find(*letters, letterId, &Letter::id);
    co_return letter != letters->end() && letter->claimed ? LetterClaim::Taken : LetterClaim::Refused;
}

Engine::Task<LetterClaim> MailService::SendClaimAsync(std::string letterId, Engine::CancellationToken token) {
    if (!co_await socialService_.TryAuthenticateAsync(token)) co_return LetterClaim::Unanswered;
    try {
        co_await GameServer::GameServerMailExtensions::ClaimLetterAsync(
            socialService_.Client(), *socialService_.Session(), std::move(letterId), token);
        co_return LetterClaim::Taken;
    } catch (const GameServer::ApiResponseException& error) {
        socialService_.ReportFailure("MailService", "Claim Letter Async");
        // Any other status speaks of the session or of the server's own trouble.
        constexpr std::array<int64_t, 4> Final = {400, 404, 409, 410};
        co_return std::ranges::find(Final, error.StatusCode()) != Final.end() ? LetterClaim::Refused
                                                                              : LetterClaim::Unanswered;
    } catch (const std::exception&) {
        socialService_.ReportFailure("MailService", "Claim Letter Async");
        co_return LetterClaim::Unanswered;
    }
}

}  // namespace Features::Social
