// The analytics events of the missions. Every event names the event of the game that it belongs to by its
// first day; times are seconds of play.
#pragma once

#include <string>
#include <string_view>

#include "quarrow/live_events/missions/MissionStages.h"

namespace Infrastructure {
class AnalyticSender;
class AppTimeTracker;
}  // namespace Infrastructure
namespace Features::Social {
class AnalyticsContextCreator;
}

namespace Features::Missions {

class MissionRewardController;

class MissionAnalytics {
public:
    MissionAnalytics(Infrastructure::AnalyticSender& analytics,
                     const Social::AnalyticsContextCreator& contextCreator,
                     const Infrastructure::AppTimeTracker& appTimeTracker, const MissionStages& stages,
                     const MissionRewardController& rewards)
        : analytics_(analytics),
          contextCreator_(contextCreator),
          appTimeTracker_(appTimeTracker),
          stages_(stages),
          rewards_(rewards) {}
    void SetState(MissionSaveState& state) { state_ = &state; }
    // Without one nothing is sent.
    void SetCycleId(std::string id) { cycleId_ = std::move(id); }

    // The player sees the widget for the first time.
    void SendAnnounced();
    void SendAvailable() { Send("missions_available"); }
    // The first time in each event.
    void SendStatePopupFirstOpen();
    void SendFinished();
    void SendStageAvailable(int stageNumber);
    void SendMissionCompleted(const Mission& mission);
    void SendMissionClaimed(const Mission& mission);
    // Chests that can be opened since the last time.
    void SendRewardsAvailable();
    void SendRewardClaimed(int rewardIdx, bool isManualTap);

private:
    void Send(std::string_view event, int64_t number2 = 0, std::string extra = {});
    int64_t SecondsSince(int64_t time) const;

    Infrastructure::AnalyticSender& analytics_;
    const Social::AnalyticsContextCreator& contextCreator_;
    const Infrastructure::AppTimeTracker& appTimeTracker_;
    const MissionStages& stages_;
    const MissionRewardController& rewards_;
    MissionSaveState* state_ = nullptr;
    std::string cycleId_;
};

}  // namespace Features::Missions
