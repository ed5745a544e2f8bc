#include "quarrow/main_menu/tutorials/BoosterTutorials.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/core/scenes/SceneLoadController.h"
#include "quarrow/core/ui/MainUIProvider.h"
#include "quarrow/economy/boosters/BoosterConfig.h"
#include "quarrow/economy/boosters/BoostersPanelHud.h"
#include "quarrow/economy/rewards/RewardVisualData.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/main_menu/tutorials/ItemTutorialPopup.h"
#include "quarrow/main_menu/tutorials/MaskTutorialPanel.h"
#include "quarrow/main_menu/tutorials/TutorialConfiguration.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;

namespace {

std::string WithDuration(std::string_view key, const Boosters::BoosterData& booster) {
    return LocalizationService::I().Get(key, fmt::format("{:g}", booster.durationSec));
}

}  // namespace

BoosterTutorial::BoosterTutorial(const Boosters::BoosterType& type, const ConfigProvider& configProvider,
                                 const SceneLoadController& sceneLoadController, const MainUIProvider& mainUI,
                                 const Level::LevelService& levelService, PopupService& popupService)
    : type_(type),
      configProvider_(configProvider),
      sceneLoadController_(sceneLoadController),
      mainUI_(mainUI),
      levelService_(levelService),
      popupService_(popupService) {}

const Boosters::BoosterData* BoosterTutorial::FindBooster() const {
    const auto& rows = configProvider_.Get<Boosters::BoosterConfig>().InGameBoosters();
    auto row = std::ranges::find(rows, type_, &Boosters::BoosterData::type);
    return row == rows.end() ? nullptr : &*row;
}

bool BoosterTutorial::IsNew() const {
    const Boosters::BoosterData* booster = FindBooster();
    return booster && booster->unlockLevel == levelService_.CurrentLevelNumber();
}

bool BoosterPopupTutorial::CanBeStarted() const {
    return IsNew() && sceneLoadController_.IsMetaSceneActive();
}

Task<> BoosterPopupTutorial::PlayAsync() {
    co_await Until([this] { return !popupService_.IsAnyOpened(); });
    Ref<ItemTutorialPopup> popup = co_await popupService_.GetAsync<ItemTutorialPopup>();
    const Boosters::BoosterData& booster = *FindBooster();
    const auto& texts = LocalizationService::I();
    popup->SetData(texts.Get(booster.nameKey), texts.Get(LocKeys::ItemTutorialPopup::SubHeader),
                   WithDuration(booster.descriptionKey, booster),
                   {.icon = booster.shopIconName, .amountText = std::to_string(booster.startCount)});
    popup->Open();
    co_await Until([&] { return !popup || !popup->IsOpened(); });
}

bool BoosterInGameTutorial::CanBeStarted() const {
    return IsNew() && sceneLoadController_.IsGameSceneActive();
}

Task<> BoosterInGameTutorial::PlayAsync() {
    co_await Seconds(0.5f);
    auto& slot = mainUI_.Hud().Part<Boosters::BoostersPanelHud>().GetSlotView(type_);
    const RectTransform& place = slot.Object().Rectangle();
    TutorialHighlight highlight(mainUI_.GetMaskTutorialPanel());
    highlight.AddNewComplexMask(slot.Object(), true);
    if (const auto* places = configProvider_.Get<TutorialConfiguration>().GetInGameBoosterUseData(type_)) {
        const Boosters::BoosterData& booster = *FindBooster();
        highlight.AddNewTooltip(WithDuration(booster.descriptionTutorialKey, booster), place,
                                places->tooltipOrientation, places->TooltipOffset());
        highlight.AddNewPointer(place, places->pointerOrientation, places->PointerOffset());
    }
    bool isTapped = false;
    Subscription tap = slot.OnClick.Subscribe([&] { isTapped = true; });
    co_await Until([&] { return isTapped; });
}

}  // namespace Features::Tutorials
