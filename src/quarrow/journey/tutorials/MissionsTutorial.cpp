#include "quarrow/journey/tutorials/MissionsTutorial.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/MissionStatePopup.h"
#include "quarrow/live_events/missions/TextKeys.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/toolkit/main_ui/InputUiService.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/Widgets.h"
#include "quarrow/toolkit/widgets/WidgetManager.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

bool MissionsTutorial::CanBeStarted() const {
    const MainMenu::Widget* widget = widgets_.TryGetWidget(MainMenu::WidgetId::Missions);
    return missions_.IsFeatureEnabled() && missions_.IsUnlocked() && missions_.CurrentCycle() && widget &&
           widget->IsUnlocked() && game_.IsInMenu() && !game_.popups.IsAnyOpened();
}

Task<> MissionsTutorial::PlayAsync() {
    using namespace LocKeys::Missions;
    co_await ShowWidgetAsync();
    const Missions::MissionCycleItemData* event = missions_.CurrentCycle();
    if (!event) co_return;  // it has just ended
    auto board = co_await game_.popups.GetAsync<Missions::MissionStatePopup>(event->statePopupGuid);
    TrackStep("020_tasks_highlight");
    const StepPlaces missionPlaces = game_.configuration.GetMissionPopupData(0);
    co_await WaitWithoutInput(game_.uiInput, missionPlaces.stepDelay);
    if (!board) co_return;  // the event has just ended

    MaskTutorialPanel& panel = game_.mainUI.Part<MaskTutorialPanel>();
    const auto& pieces = board->GetPieces();
    std::vector<const SceneObject*> slots;
    for (const auto& slot : pieces.slots) slots.push_back(&slot->Object());
    co_await ExplainAsync(panel, slots, GetTooltipTextWithCurrency(TutorialText1), missionPlaces);
    if (!board) co_return;

    TrackStep("030_rewards_highlight");
    co_await ExplainAsync(
        panel, {pieces.chests.Get(), &pieces.progressSlider->Object(), &pieces.currencyIcon->Object()},
        GetTooltipTextWithCurrency(TutorialText2), game_.configuration.GetMissionPopupData(1));
}

Task<> MissionsTutorial::ShowWidgetAsync() {
    TrackStep("010_widget_highlight");
    auto turn = co_await game_.freeScreen.WaitForTurnAsync({});
    const MainMenu::Widget* widget = widgets_.TryGetWidget(MainMenu::WidgetId::Missions);
    if (!widget) throw OperationCancelled();  // the event has just ended
    TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
    highlight.AddDynamicElements(widget->Object(), game_.configuration.GetMissionUnlockData());
    co_await highlight.UntilAsync(
        [this] { return game_.popups.IsPopupOpened<Missions::MissionStatePopup>(); });
}

std::string MissionsTutorial::GetTooltipTextWithCurrency(std::string_view key) const {
    const Missions::MissionCycleItemData* cycle = missions_.CurrentCycle();
    return TextOf(key, cycle ? TextOf(cycle->tutorialCurrencyLockKey) : std::string());
}

void MissionsTutorial::TrackStep(std::string_view step) {
    analytics_.TrackTutorialStep("missions_tutorial", step);
}

}  // namespace Features::Tutorials
