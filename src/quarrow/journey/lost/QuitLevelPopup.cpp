#include "quarrow/journey/lost/QuitLevelPopup.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/journey/lost/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Infrastructure;

void QuitLevelPopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::QuitLevelPopup::Header));
    pieces_.quitBtn->SetText(TextOf(LocKeys::QuitLevelPopup::QuitButton));
    click_ = pieces_.quitBtn->OnClick.Subscribe([this] {
        if (onQuitCallback_) onQuitCallback_(currentState_);
    });
}

void QuitLevelPopup::SetState(QuitLevelState state) {
    currentState_ = state;
    pieces_.icon->Object().SetActive(state == QuitLevelState::LoseLife);
    pieces_.lostItems->Object().SetActive(state == QuitLevelState::LoseItems);
}

void QuitLevelPopup::ShowLife(bool isLost) {
    SetState(QuitLevelState::LoseLife);
    pieces_.icon->SetPicture(isLost ? "life-broken" : "life");
    pieces_.descriptionTxt->SetText(
        TextOf(isLost ? LocKeys::QuitLevelPopup::LoseLifeText : LocKeys::QuitLevelPopup::LoseNothing));
    HoldTaps();
}

void QuitLevelPopup::ShowLostItems(std::vector<LostItemData> items) {
    const bool isLifeLost = std::erase_if(items, [](const LostItemData& item) {
                                return item.lostItemType == LostItemType::Lives;
                            }) > 0;
    SetState(QuitLevelState::LoseItems);
    bool isOnlyCoins = items.size() == 1 && items[0].lostItemType == LostItemType::Coins;
    pieces_.descriptionTxt->SetText(isOnlyCoins && isLifeLost
                                        ? TextOf(LocKeys::QuitLevelPopup::LoseCoins, items[0].name)
                                        : TextOf(LocKeys::QuitLevelPopup::LoseAllItems));
    pieces_.lostItems->Show(items);
    HoldTaps();
}

QuitLevelPopup& BuildQuitLevelPopup(Engine::SceneObject& popup) {
    return popup.Add<QuitLevelPopup>(QuitLevelPopup::LayOut(popup));
}

}  // namespace Features::Level
