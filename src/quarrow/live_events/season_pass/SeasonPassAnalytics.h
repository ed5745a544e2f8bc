// The analytics events of the season pass. Every step is sent once for the free and once for the premium
// rewards; the record remembers which.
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

namespace Features::SeasonPass {

class SeasonPassRewardController;
enum class SlotViewType : uint8_t;
struct SeasonPassState;

class SeasonPassAnalytics {
public:
    SeasonPassAnalytics(Infrastructure::AnalyticSender& analytics,
                        const Social::AnalyticsContextCreator& contextCreator,
                        const Economy::RewardApplyController& rewardApplyController)
        : analytics_(analytics),
          contextCreator_(contextCreator),
          rewardApplyController_(rewardApplyController) {}

    void SendAvailable(const SeasonPassState& state);
    // The screen each time, its first opening of a season besides.
    void SendStatePopupOpen(SeasonPassState& state);
    // Steps that were not sent yet.
    void SendLevelUps(SeasonPassState& state, const SeasonPassRewardController& track);
    void SendPremiumPurchased(const SeasonPassState& state, const SeasonPassRewardController& track);
    void SendSeasonFinished(const SeasonPassState& state, const SeasonPassRewardController& track);
    void SendRewardClaimed(const SeasonPassState& state, int stepNumber, SlotViewType slot,
                           const Economy::ComplexReward& reward);

private:
    void Send(std::string_view event, const SeasonPassState& state, int stepNumber = 0,
              std::string extra = {});
    void SendLevelUps(const SeasonPassState& state, const SeasonPassRewardController& track,
                      SlotViewType slot, int& reportedIdx, int& reportedBankIdx);

    Infrastructure::AnalyticSender& analytics_;
    const Social::AnalyticsContextCreator& contextCreator_;
    const Economy::RewardApplyController& rewardApplyController_;
};

}  // namespace Features::SeasonPass
