/*
 * Points the player to the super speed widget inside PreBoostersPopup and waits for a tap on it.
 * CanBeStarted asks for the feature, its unlock level, the menu scene and the open popup.
 * PlayAsync relies on that popup: it fetches it, waits half a second, finds the widget in it,
 * highlights it and listens to its button. The highlight and the subscription are locals, so they
 * go when the steps end or are stopped.
 */
#include "quarrow/main_menu/tutorials/SuperSpeedWidgetTutorial.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/economy/boosters/PreBoostersPopup.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/gameplay/super_speed/SuperSpeedController.h"
#include "quarrow/gameplay/super_speed/SuperSpeedWidget.h"
#include "quarrow/main_menu/tutorials/MaskTutorialPanel.h"
#include "quarrow/main_menu/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/buttons/CustomButton.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

SuperSpeedWidgetTutorial::SuperSpeedWidgetTutorial(const ConfigProvider& configProvider,
                                                   const SceneLoadController& sceneLoadController,
                                                   const MainUIProvider& mainUI, InputUiService& input,
                                                   PopupService& popupService,
                                                   const Level::LevelService& levelService,
                                                   const SuperSpeed::SuperSpeedController& superSpeed)
    : configProvider_(configProvider),
      sceneLoadController_(sceneLoadController),
      mainUI_(mainUI),
      input_(input),
      popupService_(popupService),
      levelService_(levelService),
      superSpeed_(superSpeed) {}

bool SuperSpeedWidgetTutorial::CanBeStarted() const {
    return superSpeed_.IsFeatureEnabled() &&
           superSpeed_.UnlockLevel() == levelService_.CurrentLevelNumber() &&
           sceneLoadController_.IsMetaSceneActive() &&
           popupService_.IsPopupOpened<Boosters::PreBoostersPopup>();
}

Task<> SuperSpeedWidgetTutorial::PlayAsync() {
    // The popup is not opened here; CanBeStarted has already required it to be open.
    auto popup = co_await popupService_.GetAsync<Boosters::PreBoostersPopup>();
    co_await WaitWithoutInput(input_, 0.5f);
    // The popup must contain the widget, as the result of the search is used without a test.
    SceneObject& widget = popup->Object().FindBelow<SuperSpeed::SuperSpeedWidget>()->Object();
    TutorialHighlight highlight(mainUI_.GetMaskTutorialPanel());
    // Just the widget and its configured places are passed, with no text, unlike in the booster
    // tutorials.
    highlight.AddDynamicElements(widget,
                                 configProvider_.Get<TutorialConfiguration>().GetSuperSpeedWidgetData());
    bool isTapped = false;
    // The button sits on the same object as the widget. The flag is captured by reference and
    // declared first, so it outlives the subscription.
    Subscription tap = widget.Get<CustomButton>().OnClick.Subscribe([&] { isTapped = true; });
    co_await Until([&] { return isTapped; });
}

}  // namespace Features::Tutorials
