/*
 * Runs the three tutorials that introduce a booster on its unlock level: a popup in the menu, a
 * highlighted slot in the game and a highlighted slot in the popup before the level. They share
 * BoosterTutorial, whose IsNew tests the level and whose Booster gives the model for names and
 * texts. Each CanBeStarted adds the scene, and where needed the popup, that its PlayAsync works
 * on. PlayAsync returns once the player has closed the popup or tapped the right slot, and this
 * completes the tutorial.
 */
#include "quarrow/main_menu/tutorials/BoosterTutorials.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/boosters/BoostersPanelHud.h"
#include "quarrow/economy/boosters/PreBoosterSlotView.h"
#include "quarrow/economy/boosters/PreBoostersPopup.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/main_menu/tutorials/ItemTutorialPopup.h"
#include "quarrow/main_menu/tutorials/MaskTutorialPanel.h"
#include "quarrow/main_menu/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using Boosters::BoosterType;

BoosterTutorial::BoosterTutorial(const BoosterType& type, const ConfigProvider& configProvider,
                                 const SceneLoadController& sceneLoadController, const MainUIProvider& mainUI,
                                 InputUiService& input, PopupService& popupService,
                                 const Level::LevelService& levelService,
                                 Boosters::BoostersManager& boostersManager)
    : type_(type),
      configuration_(configProvider.Get<TutorialConfiguration>()),
      sceneLoadController_(sceneLoadController),
      mainUI_(mainUI),
      input_(input),
      popupService_(popupService),
      levelService_(levelService),
      boostersManager_(boostersManager) {}

// Needs a model for the type. IsNew is the one that copes with none, so call this only after IsNew
// has been true.
const Boosters::BoosterModel& BoosterTutorial::Booster() const {
    return *boostersManager_.FindModel(type_);
}

bool BoosterTutorial::IsNew() const {
    const Boosters::BoosterModel* booster = boostersManager_.FindModel(type_);
    // Equality limits the tutorial to a single level: with unlockLevel 5 it is true on 5 and false
    // on 4 and 6.
    return booster && booster->Data().unlockLevel == levelService_.CurrentLevelNumber();
}

bool BoosterPopupTutorial::CanBeStarted() const {
    return IsNew() && sceneLoadController_.IsMetaSceneActive();
}

Task<> BoosterPopupTutorial::PlayAsync() {
    // Lets the popups already on the screen close first, so that this one does not open over them.
    co_await Until([this] { return !popupService_.IsAnyOpened(); });
    Ref<ItemTutorialPopup> popup = co_await popupService_.GetAsync<ItemTutorialPopup>();
    const Boosters::BoosterData& row = Booster().Data();
    // The popup is filled before it opens. The amount is the booster's startCount in plain digits,
    // 3 as "3".
    popup->SetData(Booster().Name(), LocalizationService::I().Get(LocKeys::ItemTutorialPopup::SubHeader),
                   Booster().Description(),
                   {.icon = row.shopIconName, .amountText = std::to_string(row.startCount)});
    popup->Open();
    // The reference is tested before it is used: a popup that is gone counts as closed, and the
    // wait still ends.
    co_await Until([&] { return !popup || !popup->IsOpened(); });
}

bool BoosterInGameTutorial::CanBeStarted() const {
    return IsNew() && sceneLoadController_.IsGameSceneActive();
}

Task<> BoosterInGameTutorial::PlayAsync() {
    co_await Seconds(0.5f);
    auto& slot = mainUI_.Hud().Part<Boosters::BoostersPanelHud>().GetSlotView(type_);
    TutorialHighlight highlight(mainUI_.GetMaskTutorialPanel());
    highlight.AddDynamicElements(slot.Object(), configuration_.GetInGameBoosterUseData(type_),
                                 Booster().DescriptionTutorial());
    // The callback writes here by reference, so this must be declared before the subscription and
    // outlive it.
    bool isTapped = false;
    Subscription tap = slot.OnClick.Subscribe([&] { isTapped = true; });
    co_await Until([&] { return isTapped; });
}

bool PreBoosterTutorial::CanBeStarted() const {
    // The slot to highlight is inside this popup, so the menu scene alone is not enough.
    return IsNew() && sceneLoadController_.IsMetaSceneActive() &&
           popupService_.IsPopupOpened<Boosters::PreBoostersPopup>();
}

Task<> PreBoosterTutorial::PlayAsync() {
    auto popup = co_await popupService_.GetAsync<Boosters::PreBoostersPopup>();
    // The highlight and the click subscription come after this wait, so a click made earlier is
    // not taken for the choice.
    co_await WaitWithoutInput(input_, 0.5f);
    TutorialHighlight highlight(mainUI_.GetMaskTutorialPanel());
    // The popup must have a slot for this type; the result of FindSlot is used without a test.
    highlight.AddDynamicElements(popup->FindSlot(type_)->Object(), configuration_.GetPreBoosterUseData(type_),
                                 Booster().DescriptionTutorial());
    bool isChosen = false;
    // The popup reports clicks on any slot with its type. Another booster's click leaves the flag
    // as it is, and |= keeps it true once the right one has come.
    Subscription tap = popup->OnSlotClick.Subscribe([&](BoosterType type) { isChosen |= type == type_; });
    co_await Until([&] { return isChosen; });
}

}  // namespace Features::Tutorials
