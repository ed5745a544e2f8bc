#include "quarrow/journey/tutorials/LavaQuestStartTutorial.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/live_events/lava_quest/LavaQuestEventPopup.h"
#include "quarrow/live_events/lava_quest/LavaQuestStateController.h"
#include "quarrow/live_events/lava_quest/TextKeys.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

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
    co_await ExplainAsync(panel,
                          {&popup->PlayersFace(), pieces.characterIconRoot.Get(), &popup->PlatformAt(0),
                           &pieces.playersState->Object()},
                          TextOf(Tutorial_1), rows.GetLavaQuestStartData(0));
    co_await ExplainAsync(panel, {&popup->PlatformAt(0.5f), &pieces.levelsState->Object()},
                          TextOf(Tutorial_2), rows.GetLavaQuestStartData(1));
    co_await ExplainAsync(panel, {&pieces.rewardImage->Object(), &pieces.rewardValueTxt->Object()},
                          TextOf(Tutorial_3), rows.GetLavaQuestStartData(2));
}

}  // namespace Features::Tutorials
