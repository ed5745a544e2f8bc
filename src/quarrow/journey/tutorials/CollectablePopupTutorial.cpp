#include "quarrow/journey/tutorials/CollectablePopupTutorial.h"

#include "quarrow/core/config/ConfigProvider.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/gameplay/items/CollectablesConfig.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/journey/tutorials/TextKeys.h"
#include "quarrow/toolkit/popups/PopupFrame.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/popups/UntilClosed.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Tutorials {

using namespace Engine;
using namespace Infrastructure;
using Level::CollectableType;

bool CollectablePopupTutorial::CanBeStarted() const {
    return game_.IsInLevel() && game_.levels.CurrentLevelHasCollectable(CollectableType::Bomb);
}

Task<> CollectablePopupTutorial::PlayAsync() {
    co_await Seconds(0.5f);
    co_await Until([this] { return game_.popups.IsScreenFree(); });
    Ref<CollectableTutorialPopup> popup = co_await game_.popups.GetAsync<CollectableTutorialPopup>();
    popup->SetUp(TextOf(LocKeys::CollectableTutorialDescription::Bomb),
                 game_.configs.Get<Level::CollectablesConfig>().IconName(CollectableType::Bomb));
    popup->Open();
    co_await UntilClosed(popup);
}

void CollectableTutorialPopup::SetUp(std::string description, std::string icon) {
    pieces_.descriptionTxt->SetText(std::move(description));
    pieces_.icon->SetPicture(std::move(icon));
}

void CollectableTutorialPopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::CollectableTutorialPopup::Header));
    pieces_.continueBtn->SetText(TextOf(LocKeys::CollectableTutorialPopup::Button));
}

CollectableTutorialPopup::Pieces CollectableTutorialPopup::LayOut(SceneObject& popup) {
    Tray& tray = AddTray(AddPopupContent(popup), {.tone = Tone::Red, .hasClose = false});
    Pieces pieces;
    pieces.headerTxt = tray.Title();
    pieces.icon = AddIcon(tray.Object(), {}, 340);
    pieces.descriptionTxt = AddDescription(tray);
    pieces.continueBtn = AddButton(tray.Object(), {.size = Style::L, .width = 788});
    pieces.continueBtn->Object().Add<PopupCloseButton>();
    return pieces;
}

CollectableTutorialPopup& BuildCollectableTutorialPopup(SceneObject& popup) {
    return popup.Add<CollectableTutorialPopup>(CollectableTutorialPopup::LayOut(popup));
}

}  // namespace Features::Tutorials
