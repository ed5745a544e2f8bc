// The race's reward track on its screens: the points on the way to the next reward. A tap on it shows the
// whole track.
//
//     progress.Refresh();                                  // as it stands
//     co_await progress.PlayAsync(steps, token);           // how the last points came in
#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/tasks/Task.h"
#include "quarrow/economy/rewards/RewardTrackProgressCalculator.h"

namespace Infrastructure {
class Bar;
class ConfigProvider;
class CustomButton;
class Sign;
class TooltipService;
template <class T>
class ScrollElementList;
namespace Pool {
class PoolService;
}
}  // namespace Infrastructure
namespace Features::Economy {
class PurchaseRewardItemView;
}

namespace Features::Competition {

class CompetitionConfig;
class CompetitionRewardController;

class CompetitionRewardTrackProgress final : public Engine::Component {
public:
    struct Pieces {
        Infrastructure::CustomButton& rewardTrackSliderButton;
        Infrastructure::Bar& progressSlider;
        Economy::PurchaseRewardItemView& rewardItemView;
        Infrastructure::Sign& checkMark;
        // Over everything on the screen; a tap beside the list closes it.
        Infrastructure::CustomButton& rewardTrackTooltip;
        Engine::RectTransform& bubble;
        Infrastructure::ScrollElementList<int>& scroller;
    };
    explicit CompetitionRewardTrackProgress(const Pieces& pieces) : pieces_(pieces) {}
    void Construct(const Infrastructure::ConfigProvider& configProvider,
                   const CompetitionRewardController& rewardController,
                   Infrastructure::TooltipService& tooltipService,
                   const Infrastructure::Pool::PoolService& pools);

    // As it stands now, or before the steps that are still to be played.
    void Refresh(const std::vector<RewardTrack::RewardTrackStepData>& steps = {});
    Engine::Task<> PlayAsync(std::vector<RewardTrack::RewardTrackStepData> steps,
                             Engine::CancellationToken token);

    void OnDisabled() override;

private:
    void ShowStep(const RewardTrack::RewardTrackStepData& step);
    Engine::Task<> FillBarAsync(RewardTrack::RewardTrackStepData step, Engine::CancellationToken token);
    void ShowCount(int count, int max);
    void ShowComplete();
    void ShowRewardTrackTooltip();

    Pieces pieces_;
    const CompetitionConfig* config_ = nullptr;
    const CompetitionRewardController* rewardController_ = nullptr;
    Infrastructure::TooltipService* tooltipService_ = nullptr;
    const Infrastructure::Pool::PoolService* pools_ = nullptr;
    Engine::Subscriptions clicks_;
};

// `screen` is where the whole track is shown.
CompetitionRewardTrackProgress& AddCompetitionRewardTrackProgress(Engine::SceneObject& parent,
                                                                  Engine::SceneObject& screen);

}  // namespace Features::Competition
