#include "quarrow/social/leaderboards/LeaderboardService.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/save/Progress.h"
#include "quarrow/core/time/DateTimeService.h"
#include "quarrow/core/utilities/RetryPause.h"
#include "quarrow/social/account/SocialConfig.h"
#include "quarrow/social/account/SocialService.h"
#include "quarrow/social/cloud_save/CloudSaveService.h"
#include "quarrow/social/profile/PlayerProfileController.h"

namespace Features::Social {

using Engine::CancellationToken;

namespace {

// A table may leave the name out.
bool IsBlank(std::string_view name) {
    return std::ranges::all_of(name, [](unsigned char c) { return std::isspace(c); });
}

}  // namespace

LeaderboardService::LeaderboardService(SocialService& socialService, CloudSaveService& cloudSaveService,
                                       MailService& mailService,
                                       const Infrastructure::ConfigProvider& configProvider,
                                       PlayerProfile::PlayerProfileController& profileController,
                                       Infrastructure::DateTimeService& dateTimeService,
                                       UserDataUpdateEvent& userDataUpdateEvent)
    : socialService_(socialService),
      cloudSaveService_(cloudSaveService),
      mailService_(mailService),
      socialConfig_(configProvider.Get<SocialConfig>()),
      profileController_(profileController),
      dateTimeService_(dateTimeService),
      userDataUpdateEvent_(userDataUpdateEvent),
      client_(socialService) {}

void LeaderboardService::Load(Infrastructure::Progress& progress) {
    states_ = &progress.leaderboardsState.Open<LeaderboardsState>().state;
    records_ = &progress.leaderboardsRecordsState.Open<LeaderboardsRecordsState>().state;
    for (const auto& [name, state] : *states_) dateTimeService_.NotePast(state.prevTick);
    if (!states_->empty()) return;
    for (const LeaderboardSaveState& older :
         progress.leaderboards.Open<std::vector<LeaderboardSaveState>>()) {
        (*states_)[older.name] = older.leaderboardState;
        if (older.leaderboardRecords) (*records_)[older.name] = *older.leaderboardRecords;
    }
}

void LeaderboardService::Initialize() {
    userChanges_ = userDataUpdateEvent_.Subscribe([this](const UserData& user) {
        for (auto& [name, page] : *records_) {
            LeaderboardRecord* own = page.PlayerRecord();
            if (!own) continue;
            own->displayName = user.displayName;
            if (auto metaData = PlayerMetaData::Read(user.avatarUrl)) own->metaData = *metaData;
        }
    });
    kept_.Run(SendKeptAsync());
}

void LeaderboardService::Deinitialize() {
    userChanges_.Dispose();
    tasks_.Clear();
    kept_.Clear();
    rewards_.clear();
}

Engine::DateTime LeaderboardService::Now() const {
    return dateTimeService_.TryGetServerTime().now;
}

LeaderboardState* LeaderboardService::State(const std::string& name) const {
    auto found = states_->find(name);
    return found == states_->end() ? nullptr : &found->second;
}
LeaderboardRecords* LeaderboardService::Records(const std::string& name) const {
    auto found = records_->find(name);
    return found == records_->end() ? nullptr : &found->second;
}

// ---- The player's state

bool LeaderboardService::IsNeedUpdateState(const std::string& name) {
    const LeaderboardState* state = State(name);
    return !state || state->nextTick <= Now() || state->IsNeedUpdateLeagueAndDivision();
}

Engine::Task<const LeaderboardState*> LeaderboardService::GetLeaderboardStateAsync(std::string name,
                                                                                   CancellationToken token) {
    if (IsBlank(name)) co_return nullptr;
    if (IsNeedUpdateState(name)) {
        if (auto server = co_await client_.GetLeaderboardStateAsync(name, token))
            CacheLeaderboardState(name, *server);
    }
    co_return State(name);
}

void LeaderboardService::CacheLeaderboardState(const std::string& name,
                                               const GameServer::Model::LeaderboardState& server) {
    dateTimeService_.NotePast(server.previousTick);
    LeaderboardState& state = (*states_)[name];
    bool isSameGeneration = state.generation == server.generation;
    bool isJoined = state.joinedToGeneration == server.generation;
    state = {.generation = server.generation,
             .runningState = server.runningState,
             .prevTick = server.previousTick,
             .nextTick = server.nextTick,
             .league = isJoined ? server.ownerLeague + 1 : -1,
             .division = isJoined ? server.ownerBucket : -1,
             .joinedToGeneration = isJoined ? server.generation : -1,
             // Points of a generation that is over count for nothing.
             .unsentScore = isSameGeneration ? state.unsentScore : 0,
             .isSubscoreSent = isSameGeneration ? state.isSubscoreSent : 0,
             .takenScore = isSameGeneration ? state.takenScore : 0,
             .isAnswerLost = isSameGeneration ? state.isAnswerLost : 0};
    isNeedRewardUpdate_ = true;
}

bool LeaderboardService::IsLeaderboardRunning(const LeaderboardState* state) const {
    return state && state->runningState == LeaderboardRunningState::Run && state->nextTick > Now();
}

// ---- Points

Engine::Task<bool> LeaderboardService::TryWriteRecordAsync(std::string name, int64_t score,
                                                           CancellationToken token) {
    // Kept before any wait, since the game may end in it. The points belong to the generation that runs now.
    const bool isKept = IsLeaderboardRunning(State(name));
    const int64_t generation = isKept ? State(name)->generation : -1;
    if (isKept) KeepScore(name, score);
    auto pass = co_await writing_.Enter(token);  // or the kept points would be sent twice
    const LeaderboardState* state = co_await GetLeaderboardStateAsync(name, token);
    if (!IsLeaderboardRunning(state) || (isKept && state->generation != generation)) co_return false;
    if (!isKept) KeepScore(name, score);
    co_await SendAsync(name, token);
    if (kept_.IsIdle()) kept_.Run(SendKeptAsync());
    co_return true;
}

void LeaderboardService::KeepScore(const std::string& name, int64_t score) {
    State(name)->unsentScore += score;
    if (LeaderboardRecords* page = Records(name)) page->AddScore(score);
    profileController_.TellOthers();  // of one win more
}

// All points that the server has not taken yet.
Engine::Task<> LeaderboardService::SendAsync(std::string name, CancellationToken token) {
    if (!State(name)->IsUserJoinedToLeaderboard() && !co_await JoinAsync(name, token)) co_return;
    if (State(name)->isAnswerLost && !co_await FindWhatArrivedAsync(name, token)) co_return;
    LeaderboardState* state = State(name);
    const int64_t sent = state->unsentScore, generation = state->generation;
    if (sent == 0) co_return;
    // Of two players with equal points the earlier one stands higher: the first write sends the time left.
    const int64_t subscore = state->isSubscoreSent ? 0 : state->nextTick.Ticks() - Now().Ticks();
    state->isAnswerLost = 1;  // until it comes, also if the game ends before
    const auto taken = co_await client_.WriteRecordAsync(name, sent, subscore, token);
    if (!taken) co_return;
    if (state->generation == generation) {
        state->unsentScore -= sent;
        state->isSubscoreSent = 1;
        state->takenScore = *taken;
        state->isAnswerLost = 0;
    }
    if (LeaderboardRecords* page = Records(name)) page->isScoreSent = true;
}

// A race may be over before the next win.
Engine::Task<> LeaderboardService::SendKeptAsync() {
    auto next = [this] {
        return std::ranges::find_if(*states_, [this](const auto& entry) {
            return entry.second.unsentScore > 0 && IsLeaderboardRunning(&entry.second);
        });
    };
    for (Infrastructure::RetryPause pause; next() != states_->end();) {
        co_await Engine::UnscaledSeconds(pause.Next());
        co_await socialService_.UntilAuthenticatedAsync();
        auto pass = co_await writing_.Enter();
        if (auto kept = next(); kept != states_->end()) co_await SendAsync(kept->first, {});
    }
}

// The player's own row tells whether points have arrived whose answer was lost.
Engine::Task<bool> LeaderboardService::FindWhatArrivedAsync(std::string name, CancellationToken token) {
    const auto page = co_await client_.ListLeaderboardRecordsAroundOwnerAsync(name, 1, token);
    if (!page) co_return false;
    const auto own =
        std::ranges::find(page->records, socialService_.GetPlayerId(),
                          [](const GameServer::ApiLeaderboardRecord& row) { return row.ownerId; });
    const int64_t taken = own == page->records.end() ? 0 : own->score;
    LeaderboardState& state = *State(name);
    if (state.takenScore >= 0 && taken > state.takenScore) {
        state.unsentScore -= std::min(taken - state.takenScore, state.unsentScore);
        state.isSubscoreSent = 1;
    }
    state.takenScore = taken;
    state.isAnswerLost = 0;
    co_return true;
}

Engine::Task<bool> LeaderboardService::JoinAsync(std::string name, CancellationToken token) {
    if (!co_await cloudSaveService_.UploadServerProgressAsync()) co_return false;
    if (!co_await client_.JoinLeaderboardAsync(name, token)) co_return false;
    records_->erase(name);
    State(name)->joinedToGeneration = State(name)->generation;
    co_await GetLeaderboardStateAsync(name, token);  // league and division are known now
    co_return true;
}

// ---- The others

Engine::Task<const LeaderboardRecords*> LeaderboardService::ListLeaderboardRecordsAroundOwnerAsync(
    std::string name, int limit, CancellationToken token) {
    const LeaderboardState* state = co_await GetLeaderboardStateAsync(name, token);
    // Kept points come first, or the table shows the player without them, or with more than all.
    if (IsLeaderboardRunning(state) && state->unsentScore > 0 && !writing_.IsTaken()) {
        auto pass = co_await writing_.Enter(token);
        co_await SendAsync(name, token);
    }
    const LeaderboardRecords* known = Records(name);
    bool isOld = !known || known->isScoreSent || known->nextUpdateDate < Now();
    if (isOld && IsLeaderboardRunning(state) && state->IsUserJoinedToLeaderboard()) {
        if (auto page = co_await client_.ListLeaderboardRecordsAroundOwnerAsync(name, limit, token))
            CacheRecords(name, *page);
    }
    co_return Records(name);
}

Engine::Task<const LeaderboardRecords*> LeaderboardService::ListFinalRecordsAsync(std::string name, int limit,
                                                                                  Engine::DateTime end,
                                                                                  CancellationToken token) {
    const LeaderboardRecords* last = co_await ListLeaderboardRecordsAroundOwnerAsync(name, limit, token);
    const LeaderboardState* state = State(name);
    if (!state || state->nextTick <= end || (last && last->isFinal)) co_return last;
    const auto page = co_await client_.ListLeaderboardRecordsAroundOwnerAsync(name, limit, token, end);
    // The next generation, once joined, has a page of its own.
    if (page && !page->records.empty() && !State(name)->IsUserJoinedToLeaderboard()) {
        CacheRecords(name, *page);
        Records(name)->isFinal = true;
    }
    co_return Records(name);
}

void LeaderboardService::CacheRecords(const std::string& name,
                                      const GameServer::ApiLeaderboardRecordList& page) {
    const LeaderboardState& state = *State(name);
    LeaderboardRecords records{
        .leaderboardGeneration = state.joinedToGeneration,
        .nextUpdateDate = Now().AddSeconds(socialConfig_.Leaderboard().topUpdateCooldownSec)};
    for (const GameServer::ApiLeaderboardRecord& row : page.records) {
        records.records.push_back(
            {.displayName = row.displayName.value_or(""),
             .metaData = PlayerMetaData::Read(row.avatarUrl.value_or("")).value_or(PlayerMetaData()),
             .score = row.score,
             .subScore = row.subscore,
             .isPlayer = row.ownerId == socialService_.GetPlayerId() ? 1 : 0});
    }
    records.AddScore(state.unsentScore);
    (*records_)[name] = std::move(records);
}

// ---- Rewards

Engine::Task<LeaderboardService::RewardAnswer> LeaderboardService::GetRewardAsync(std::string name,
                                                                                  CancellationToken token) {
    if (IsBlank(name)) co_return RewardAnswer{};
    if (isNeedRewardUpdate_ || !rewards_.contains(name)) {
        const auto* letters = co_await mailService_.FetchLettersAsync(token);
        if (!letters) co_return RewardAnswer{};
        CacheReceivedRewards(*letters);
        isNeedRewardUpdate_ = false;
    }
    auto found = rewards_.find(name);
    co_return RewardAnswer{true, found == rewards_.end() ? std::nullopt : std::optional(found->second)};
}

// Only the latest result of a leaderboard is shown and given; older letters are put away.
void LeaderboardService::CacheReceivedRewards(const std::vector<MailService::Letter>& letters) {
    rewards_.clear();
    auto putAway = [this](std::string letterId) {
        tasks_.Run([](Engine::Task<LetterClaim> claim) -> Engine::Task<> {
            co_await claim;
        }(mailService_.ClaimLetterAsync(std::move(letterId), {})));
    };
    for (const MailService::Letter& letter : letters) {
        bool isReward =
            letter.code == MailCode::LeaderboardPlacement || letter.code == MailCode::LeaderboardScore;
        const Engine::JsonNode attachment = letter.attachment;
        if (!isReward || letter.read || letter.claimed || attachment["LBName"].IsNull()) continue;
        try {
            // A record, or a text with the record in it.
            const Engine::JsonNode record = attachment["Attachment"];
            auto reward = record.IsText() ? Engine::FromJson<LeaderboardReceivedReward>(record.AsText())
                                          : Engine::FromJson<LeaderboardReceivedReward>(record);
            reward.letterId = letter.id;
            reward.mailCode = letter.code;
            reward.createdAt = letter.createdAt;
            auto [held, isNew] = rewards_.try_emplace(attachment["LBName"].AsText(), reward);
            if (isNew) continue;
            if (reward.createdAt > held->second.createdAt) std::swap(held->second, reward);
            putAway(reward.letterId);
        } catch (const std::exception&) {
            Engine::Log::Exception("[LeaderboardService] Failed Leaderboard reward parse!",
                                   std::current_exception());
        }
    }
}

Engine::Task<LetterClaim> LeaderboardService::ClaimReceivedRewardAsync(std::string letterId,
                                                                       CancellationToken token) {
    const LetterClaim answer = co_await mailService_.ClaimLetterAsync(letterId, token);
    if (answer != LetterClaim::Unanswered)
        std::erase_if(rewards_, [&](const auto& entry) { return entry.second.letterId == letterId; });
    co_return answer;
}

}  // namespace Features::Social
