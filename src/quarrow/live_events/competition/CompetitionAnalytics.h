// The analytics events of a race: that it could be entered, its first points, its rewards and its end.
// CompetitionManager decides when.
#pragma once

#include <string>
#include <string_view>

namespace Infrastructure {
class AnalyticSender;
}
namespace Features::Economy {
class RewardApplyController;
struct ComplexReward;
}  // namespace Features::Economy
namespace Features::Social {
class AnalyticsContextCreator;
}

namespace Features::Competition {

class CompetitionConfig;
struct CompetitionState;

// Why the wallet grows.
namespace CompetitionAnalyticsReasons {
constexpr const char* LeaderboardRewardGiveReason = "competition_leaderboard";
constexpr const char* RewardTrackGiveReason = "competition_reward_track";
}  // namespace CompetitionAnalyticsReasons

class CompetitionAnalytics {
public:
    CompetitionAnalytics(Infrastructure::AnalyticSender& sender,
                         const Social::AnalyticsContextCreator& analyticsContextCreator,
                         const Economy::RewardApplyController& rewardApplyController,
                         const CompetitionConfig& config)
        : sender_(sender),
          contextCreator_(analyticsContextCreator),
          rewardApplyController_(rewardApplyController),
          config_(config) {}

    void SendCompetitionAvailable(const CompetitionState& state) const;
    void SendStartPopupAvailable(const CompetitionState& state) const;
    void SendCompetitionStarted(const CompetitionState& state, int players) const;
    // A step of the reward track, or the place's reward when there is no step number.
    void SendCompetitionRewardAvailable(const CompetitionState& state, const Economy::ComplexReward& reward,
                                        int stepNumber = 0) const;
    void SendCompetitionRewardClaimed(const CompetitionState& state, const Economy::ComplexReward& reward,
                                      int stepNumber = 0) const;
    void SendCompetitionFinished(const CompetitionState& state, int players, int place, int score) const;

private:
    void SendReward(std::string_view event, const CompetitionState& state,
                    const Economy::ComplexReward& reward, int stepNumber) const;
    struct Event {
        std::string_view name;
        int number2 = 0, number3 = 0;
        std::string extra1, extra2;
        std::string debugInfo;  // for the log, when the table wants it
    };
    void Send(const CompetitionState& state, const Event& event) const;

    Infrastructure::AnalyticSender& sender_;
    const Social::AnalyticsContextCreator& contextCreator_;
    const Economy::RewardApplyController& rewardApplyController_;
    const CompetitionConfig& config_;
};

}  // namespace Features::Competition
