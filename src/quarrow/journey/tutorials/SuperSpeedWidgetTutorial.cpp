#include "quarrow/journey/tutorials/SuperSpeedWidgetTutorial.h"

#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/super_speed/SuperSpeedWidget.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/buttons/CustomButton.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using Boosters::PreBoostersPopup;

bool SuperSpeedWidgetTutorial::CanBeStarted() const {
    return superSpeed_.IsFeatureEnabled() && superSpeed_.UnlockLevel() == game_.levels.CurrentLevelNumber() &&
           game_.IsInMenu() && game_.popups.IsPopupOpened<PreBoostersPopup>();
}

Task<> SuperSpeedWidgetTutorial::PlayAsync() {
    auto popup = co_await game_.popups.GetAsync<PreBoostersPopup>();
    co_await PrepareAsync();
    SceneObject& widget = popup->GetPieces().superSpeedWidget->Object();
    TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
    highlight.AddDynamicElements(widget, game_.configuration.GetSuperSpeedWidgetData());
    bool isTapped = false;
    Subscription tap = widget.Get<CustomButton>().OnClick.Subscribe([&] { isTapped = true; });
    co_await highlight.UntilAsync([&] { return isTapped; });
}

}  // namespace Features::Tutorials
