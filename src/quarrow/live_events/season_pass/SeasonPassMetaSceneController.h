// The season pass in the menu: its widget, its page, and what has to be shown when a season ends or begins.
#pragma once

#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/live_events/season_pass/SeasonPassRewardController.h"
#include "quarrow/live_events/season_pass/SeasonPassWidgetController.h"

namespace Infrastructure {
class FreeScreen;
class PopupService;
}  // namespace Infrastructure
namespace Features::Economy {
class RewardVisualDataService;
struct RewardItemVisualData;
}  // namespace Features::Economy

namespace Features::SeasonPass {

class SeasonPassMetaSceneController final : public Infrastructure::ISystemInitializableAsync,
                                            public Infrastructure::ISystemDeinitializable {
public:
    SeasonPassMetaSceneController(SeasonPassManager& manager, MainMenu::WidgetManager& widgetManager,
                                  Infrastructure::PopupService& popupService,
                                  Infrastructure::FreeScreen& freeScreen,
                                  Scoring::ScoringVisualizeService* scoringVisualizeService,
                                  const Economy::RewardVisualDataService& rewardVisuals);

    // The season's time is over.
    bool IsForceActionsScheduled() const;
    // Greets a season that has begun.
    Engine::Task<> ExecuteScheduledAsync(Engine::CancellationToken token);

    Engine::Task<> InitializeAsync(Engine::CancellationToken token) override;
    void Deinitialize() override;

private:
    std::vector<Economy::RewardItemVisualData> BestPrizes() const;

    SeasonPassManager& manager_;
    Infrastructure::PopupService& popupService_;
    Infrastructure::FreeScreen& freeScreen_;
    const Economy::RewardVisualDataService& rewardVisuals_;
    SeasonPassWidgetController widgetController_;
    Engine::Subscription popupChanges_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::SeasonPass
