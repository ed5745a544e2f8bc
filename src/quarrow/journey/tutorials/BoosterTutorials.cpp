#include "quarrow/journey/tutorials/BoosterTutorials.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/time/PauseService.h"
#include "quarrow/economy/boosters/BoostersManager.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/gameplay/boosters/BoostersPanelHud.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/before_level/PreBoosterSlotView.h"
#include "quarrow/journey/before_level/PreBoostersPopup.h"
#include "quarrow/journey/tutorials/ItemTutorialPopup.h"
#include "quarrow/journey/tutorials/MaskTutorialPanel.h"
#include "quarrow/journey/tutorials/TextKeys.h"
#include "quarrow/journey/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/FreeScreen.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using Boosters::BoosterType;

const Boosters::BoosterModel& BoosterTutorial::Booster() const {
    return *boostersManager_.FindModel(type_);
}

bool BoosterTutorial::IsNew() const {
    const Boosters::BoosterModel* booster = boostersManager_.FindModel(type_);
    return booster && booster->Data().unlockLevel == game_.levels.CurrentLevelNumber();
}

Task<> BoosterPopupTutorial::PlayAsync() {
    auto turn = co_await game_.freeScreen.WaitForTurnAsync({});
    Ref<ItemTutorialPopup> popup = co_await game_.popups.GetAsync<ItemTutorialPopup>();
    const Boosters::BoosterData& row = Booster().Data();
    popup->SetData(Booster().Name(), TextOf(LocKeys::ItemTutorialPopup::SubHeader), Booster().Description(),
                   {.icon = row.shopIconName, .amountText = std::to_string(row.startCount)});
    popup->Open();
    co_await UntilClosed(popup);
}

Task<> BoosterInGameTutorial::PlayAsync() {
    auto& slot = game_.mainUI.Hud().Part<Boosters::BoostersPanelHud>().GetSlotView(type_);
    bool isTapped = false;
    Subscription tap = slot.OnClick.Subscribe([&] { isTapped = true; });
    // The player may be faster: the panel takes taps while chosen boosters still fly in.
    auto isUsed = [&] { return isTapped || slot.IsRunning(); };
    co_await Seconds(0.5f);
    // The HUD takes no taps while a level ends, and what ends it would wait for ever if time stood still.
    const auto& hud = game_.mainUI.Hud().Part<CanvasGroup>();
    co_await Until([&] { return isUsed() || hud.BlocksRaycasts(); });
    if (isUsed()) co_return;
    PausedTime standstill(game_.pause);  // who steers already loses no time by reading
    TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
    highlight.AddDynamicElements(slot.Object(), game_.configuration.GetInGameBoosterUseData(type_),
                                 Booster().DescriptionTutorial());
    co_await highlight.UntilAsync(isUsed);
}

bool PreBoosterTutorial::CanBeStarted() const {
    return game_.IsInMenu() && IsNew() && game_.popups.IsPopupOpened<Boosters::PreBoostersPopup>();
}

Task<> PreBoosterTutorial::PlayAsync() {
    auto popup = co_await game_.popups.GetAsync<Boosters::PreBoostersPopup>();
    bool isChosen = false;
    Subscription tap = popup->OnSlotClick.Subscribe([&](BoosterType type) { isChosen |= type == type_; });
    co_await PrepareAsync();
    if (isChosen) co_return;
    const Boosters::PreBoosterSlotView* slot = popup->FindSlot(type_);
    if (!slot) throw OperationCancelled();
    TutorialHighlight highlight(game_.mainUI.Part<MaskTutorialPanel>());
    highlight.AddDynamicElements(slot->Object(), game_.configuration.GetPreBoosterUseData(type_),
                                 Booster().DescriptionTutorial());
    co_await highlight.UntilAsync([&] { return isChosen; });
}

}  // namespace Features::Tutorials
