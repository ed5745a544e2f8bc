#include "quarrow/journey/tutorials/FeatureTutorials.h"

#include "engine/ui/Graphic.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/lava_quest/TextKeys.h"
#include "quarrow/live_events/missions/MissionManager.h"
#include "quarrow/live_events/missions/MissionStatePopup.h"
#include "quarrow/live_events/missions/TextKeys.h"
#include "quarrow/live_events/reward_track/RewardTrackHud.h"
#include "quarrow/live_events/reward_track/RewardTrackInfoPopup.h"
#include "quarrow/live_events/reward_track/RewardTrackStateController.h"
#include "quarrow/live_events/reward_track/RewardTrackStatePopup.h"
#include "quarrow/live_events/reward_track/TextKeys.h"
#include "quarrow/live_events/win_streak/WinStreakStateController.h"
#include "quarrow/live_events/win_streak/WinStreakUIPanel.h"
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

namespace {

// The bubble stands beside the first of them.
Task<> ExplainAsync(MaskTutorialPanel& panel, std::vector<const SceneObject*> targets, std::string text,
                    TutorialPlaces places) {
    TutorialHighlight highlight(panel);
    for (const SceneObject* target : targets) highlight.AddDynamicElements(*target, nullptr);
    highlight.AddNewTooltip(std::move(text), *targets.front(), places);
    co_await highlight.TapAnywhereAsync();
}

}  // namespace

// ---- Win streak

bool WinStreakUnlockTutorial::CanBeStarted() const {
    return winStreak_.IsFeatureEnabled() && winStreak_.UnlockLevel() == game_.levels.CurrentLevelNumber() &&
           game_.IsInMenu() && game_.popups.IsPopupOpened<Boosters::PreBoostersPopup>();
}

Task<> WinStreakUnlockTutorial::PlayAsync() {
    auto popup = co_await game_.popups.GetAsync<Boosters::PreBoostersPopup>();
    co_await PrepareAsync();
    auto& panel = *popup->GetPieces().winStreakPanel;
    {
        TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
        highlight.AddDynamicElements(panel.Object(), game_.configuration.GetWinStreakUnlockData());
        co_await highlight.TapAnywhereAsync();
    }
    panel.OpenTooltip();
}

// ---- Reward track

bool RewardTrackUnlockTutorial::CanBeStarted() const {
    return rewardTrack_.IsCollecting() &&
           rewardTrack_.GetUnlockLevel() == game_.levels.CurrentLevelNumber() && game_.IsInMenu();
}

Task<> RewardTrackUnlockTutorial::PlayAsync() {
    auto turn = co_await game_.freeScreen.WaitForTurnAsync({});
    {
        TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
        highlight.AddDynamicElements(game_.mainUI.Hud().Part<RewardTrack::RewardTrackHudProgress>().Object(),
                                     game_.configuration.GetRewardTrackUnlockData(),
                                     Infrastructure::TextOf(LocKeys::RewardTrackTutorial::UnlockTooltip));
        co_await highlight.UntilAsync(
            [this] { return game_.popups.IsPopupOpened<RewardTrack::RewardTrackStatePopup>(); });
    }
    co_await UnscaledSeconds(0.5f);
    // Whoever has closed it again wants to go on.
    if (game_.popups.IsPopupOpened<RewardTrack::RewardTrackStatePopup>())
        co_await game_.popups.OpenAsync<RewardTrack::RewardTrackInfoPopup>();
}

// ---- Missions

bool MissionsTutorial::CanBeStarted() const {
    const MainMenu::Widget* widget = widgets_.TryGetWidget(MainMenu::WidgetId::Missions);
    return missions_.IsFeatureEnabled() && missions_.IsUnlocked() && missions_.CurrentCycle() && widget &&
           widget->IsUnlocked() && game_.IsInMenu() && !game_.popups.IsAnyOpened();
}

Task<> MissionsTutorial::PlayAsync() {
    using namespace LocKeys::Missions;
    co_await ShowWidgetAsync();
    auto board =
        co_await game_.popups.GetAsync<Missions::MissionStatePopup>(missions_.CurrentCycle()->statePopupGuid);
    TrackStep("020_tasks_highlight");
    const TutorialPlaces missionPlaces = game_.configuration.GetMissionPopupData(0);
    co_await WaitWithoutInput(game_.uiInput, missionPlaces.stepDelay);
    if (!board) co_return;  // the event has just ended

    MaskTutorialPanel& panel = game_.mainUI.Part<MaskTutorialPanel>();
    const auto& pieces = board->GetPieces();
    std::vector<const SceneObject*> slots;
    for (const auto& slot : pieces.slots) slots.push_back(&slot->Object());
    co_await ExplainAsync(panel, slots, GetTooltipTextWithCurrency(TutorialText1), missionPlaces);
    if (!board) co_return;

    TrackStep("030_rewards_highlight");
    co_await ExplainAsync(panel, {pieces.chests.Get(), &pieces.progressSlider->Object()},
                          GetTooltipTextWithCurrency(TutorialText2),
                          game_.configuration.GetMissionPopupData(1));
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
    return Infrastructure::TextOf(
        key, cycle ? Infrastructure::TextOf(cycle->tutorialCurrencyLockKey) : std::string());
}

void MissionsTutorial::TrackStep(std::string_view step) {
    analytics_.TrackTutorialStep("missions_tutorial", step);
}

// ---- Lava quest

bool LavaQuestStartTutorial::CanBeStarted() const {
    return lavaQuest_.IsFeatureEnabled() && lavaQuest_.IsUnlocked() && lavaQuest_.IsStartedState() &&
           lavaQuest_.CurrentStepIdx() == 0 && game_.IsInMenu() &&
           game_.popups.IsPopupOpened<LavaQuest::LavaQuestEventPopup>();
}

Task<> LavaQuestStartTutorial::PlayAsync() {
    using namespace LocKeys::LavaQuest;
    const TutorialConfiguration& rows = game_.configuration;
    auto popup = co_await game_.popups.GetAsync<LavaQuest::LavaQuestEventPopup>();
    co_await PrepareAsync(rows.GetLavaQuestStartData(0).stepDelay);

    MaskTutorialPanel& panel = game_.mainUI.Part<MaskTutorialPanel>();
    const auto& pieces = popup->GetPieces();
    auto stones = [&pieces] { return pieces.platformRoot->FindAllBelow<Graphic>(); };
    co_await ExplainAsync(
        panel,
        {&pieces.characterIconRoot->FindBelow<LavaQuest::CharacterIcon>()->Object(),
         pieces.characterIconRoot.Get(), &stones().front()->Object(), &pieces.playersState->Object()},
        Infrastructure::TextOf(Tutorial_1), rows.GetLavaQuestStartData(0));
    const SceneObject& halfWay = stones().at(stones().size() / 2)->Object();
    co_await ExplainAsync(panel, {&halfWay, &pieces.levelsState->Object()},
                          Infrastructure::TextOf(Tutorial_2), rows.GetLavaQuestStartData(1));
    co_await ExplainAsync(panel, {&pieces.rewardImage->Object(), &pieces.rewardValueTxt->Object()},
                          Infrastructure::TextOf(Tutorial_3), rows.GetLavaQuestStartData(2));
}

}  // namespace Features::Tutorials
