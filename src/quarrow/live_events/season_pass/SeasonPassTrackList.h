// The steps of the season pass, the border between those that are reached and the others, and the bonus bank.
// A reward that is tapped is the page's business:
//
//     track.OnSlotTapped.Subscribe(...);
//     track.Show();                                    // as the player last saw it
//     co_await track.MoveBorderAsync(2, 4, bar);       // steps 3 and 4 open as the border passes them
#pragma once

#include "engine/tasks/Task.h"
#include "quarrow/live_events/season_pass/SeasonPassTrackViews.h"
#include "quarrow/toolkit/lists/ScrollElementList.h"

namespace Infrastructure {
class ConfigProvider;
namespace Pool {
class PoolService;
}
}  // namespace Infrastructure
namespace Features::Economy {
class RewardVisualDataService;
}

namespace Features::SeasonPass {

class SeasonPassManager;

class SeasonPassTrackList final : public Engine::Component {
public:
    using List = Infrastructure::ScrollElementList<int>;
    explicit SeasonPassTrackList(List& scroller) : scroller_(scroller) {}
    void Construct(SeasonPassManager& manager, const Economy::RewardVisualDataService& rewardVisuals,
                   const Infrastructure::Pool::PoolService& poolService,
                   const Infrastructure::ConfigProvider& configProvider);

    // With the step's index.
    Engine::Event<int, SeasonPassSlotView&> OnSlotTapped;

    // Once, before anything else.
    void ListSteps();
    SeasonPassBonusBankView& BonusBank() const { return *bonusBankView_; }

    void RefreshSlots();
    void RefreshSlots(int stepIdx);
    bool IsAdOffered() const;
    // The first step that is not reached comes to the middle, with the border above it.
    void Show();
    // A spark runs from `bar` to the border's padlock first.
    Engine::Task<> MoveBorderAsync(int fromIdx, int toIdx, const Engine::Component& bar);
    void Sparkle(const Engine::Component& at) const;

private:
    SeasonPassRewardController& Track() const;
    // What flies over it is a part of it, and goes when it closes.
    Engine::SceneObject& Page() const;
    SeasonPassSlotContainer& Row(int stepIdx) const { return *rows_[static_cast<size_t>(stepIdx)]; }
    void PlaceBorder(int reachedIdx);
    void MoveBorderTo(int elementIdx);
    Engine::Task<> UnlockBorderAsync(const Engine::Component& bar);

    List& scroller_;
    SeasonPassManager* manager_ = nullptr;
    const Economy::RewardVisualDataService* rewardVisuals_ = nullptr;
    const Infrastructure::Pool::PoolService* poolService_ = nullptr;
    const SeasonPassStateAnimParams* times_ = nullptr;

    std::vector<SeasonPassSlotContainer*> rows_;
    SeasonPassBorder* border_ = nullptr;
    SeasonPassBonusBankView* bonusBankView_ = nullptr;
    Engine::Subscriptions taps_;
};

}  // namespace Features::SeasonPass
