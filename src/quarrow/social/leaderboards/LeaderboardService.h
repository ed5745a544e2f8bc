// The game's way to the leaderboards of the game server. A feature names one; the network is dealt with here:
//
//     co_await leaderboards.TryWriteRecordAsync("competition", points, token);
//     auto page = co_await leaderboards.ListLeaderboardRecordsAroundOwnerAsync("competition", 50, token);
//
// The player joins with the first points of a generation. Points that don't arrive are kept, also over a
// restart, and sent again until they do; when only the answer got lost, they are not sent again. Without a
// connection the last page and state that were seen still answer. When a generation ends, the server sends a
// letter with the reward of the player's place.
#pragma once

#include <optional>

#include "engine/tasks/Completion.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/economy/rewards/ComplexReward.h"
#include "quarrow/social/leaderboards/LeaderboardClient.h"
#include "quarrow/social/leaderboards/LeaderboardRecords.h"
#include "quarrow/social/leaderboards/MailService.h"

namespace Infrastructure {
class ConfigProvider;
class DateTimeService;
}  // namespace Infrastructure
namespace Features::PlayerProfile {
class PlayerProfileController;
}

namespace Features::Social {

class CloudSaveService;
class SocialConfig;
class UserDataUpdateEvent;

struct LeaderboardReceivedReward {
    std::string letterId;
    int64_t mailCode = 0;
    Engine::DateTime createdAt;
    int32_t score = 0;
    int32_t place = 0;  // from 1
    Economy::ComplexReward rewards;

    static constexpr auto Fields() {
        using Engine::Field;
        using R = LeaderboardReceivedReward;
        return Engine::FieldList(Field("score", &R::score), Field("place", &R::place),
                                 Field("rewards", &R::rewards));
    }
};

class LeaderboardService final : public Infrastructure::ISystemInitializable,
                                 public Infrastructure::ISystemDeinitializable,
                                 public Infrastructure::ISavable {
public:
    LeaderboardService(SocialService& socialService, CloudSaveService& cloudSaveService,
                       MailService& mailService, const Infrastructure::ConfigProvider& configProvider,
                       PlayerProfile::PlayerProfileController& profileController,
                       Infrastructure::DateTimeService& dateTimeService,
                       UserDataUpdateEvent& userDataUpdateEvent);

    void Initialize() override;
    void Deinitialize() override;
    void Load(Infrastructure::Progress& progress) override;
    void Save(Infrastructure::Progress&) override {}

    // As the server last told them, and null when it never did. They ask nobody.
    const LeaderboardState* KnownState(const std::string& name) const { return State(name); }
    const LeaderboardRecords* KnownRecords(const std::string& name) const { return Records(name); }

    // Null for a leaderboard that was never reached.
    Engine::Task<const LeaderboardState*> GetLeaderboardStateAsync(std::string name,
                                                                   Engine::CancellationToken token);
    bool IsLeaderboardRunning(const LeaderboardState* state) const;
    // True when the points count: on the server now, or kept for the next time. False when there is no
    // running leaderboard.
    Engine::Task<bool> TryWriteRecordAsync(std::string name, int64_t score, Engine::CancellationToken token);
    // The players around the player, best first, with all of the player's own points. Null when never seen.
    Engine::Task<const LeaderboardRecords*> ListLeaderboardRecordsAroundOwnerAsync(
        std::string name, int limit, Engine::CancellationToken token);
    // The same, as it stood when the generation with that end was over. Without an answer the last one seen.
    Engine::Task<const LeaderboardRecords*> ListFinalRecordsAsync(std::string name, int limit,
                                                                  Engine::DateTime end,
                                                                  Engine::CancellationToken token);

    // Whether the mailbox could be read, and the latest reward in it that wasn't claimed yet.
    struct RewardAnswer {
        bool isKnown = false;
        std::optional<LeaderboardReceivedReward> reward;
    };
    Engine::Task<RewardAnswer> GetRewardAsync(std::string name, Engine::CancellationToken token);
    Engine::Task<LetterClaim> ClaimReceivedRewardAsync(std::string letterId, Engine::CancellationToken token);

private:
    Engine::DateTime Now() const;
    LeaderboardState* State(const std::string& name) const;
    LeaderboardRecords* Records(const std::string& name) const;
    bool IsNeedUpdateState(const std::string& name);
    void CacheLeaderboardState(const std::string& name, const GameServer::Model::LeaderboardState& server);
    void KeepScore(const std::string& name, int64_t score);
    Engine::Task<> SendAsync(std::string name, Engine::CancellationToken token);
    Engine::Task<> SendKeptAsync();
    Engine::Task<bool> FindWhatArrivedAsync(std::string name, Engine::CancellationToken token);
    Engine::Task<bool> JoinAsync(std::string name, Engine::CancellationToken token);
    void CacheRecords(const std::string& name, const GameServer::ApiLeaderboardRecordList& page);
    void CacheReceivedRewards(const std::vector<MailService::Letter>& letters);

    SocialService& socialService_;
    CloudSaveService& cloudSaveService_;
    MailService& mailService_;
    const SocialConfig& socialConfig_;
    PlayerProfile::PlayerProfileController& profileController_;
    Infrastructure::DateTimeService& dateTimeService_;
    UserDataUpdateEvent& userDataUpdateEvent_;
    LeaderboardClient client_;

    // The save record's own.
    std::map<std::string, LeaderboardState>* states_ = nullptr;
    std::map<std::string, LeaderboardRecords>* records_ = nullptr;
    std::map<std::string, LeaderboardReceivedReward> rewards_;
    bool isNeedRewardUpdate_ = true;
    Engine::AsyncGate writing_;
    Engine::Subscription userChanges_;
    Engine::TaskScope tasks_, kept_;
};

}  // namespace Features::Social
