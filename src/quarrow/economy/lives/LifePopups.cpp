#include "quarrow/economy/lives/LifePopups.h"

#include "quarrow/core/localization/LocalizationService.h"
#include "quarrow/economy/ads/RewardAdsButton.h"
#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Economy {

using namespace Infrastructure;
using Level::LostItemData;
using Level::LostItemType;

void BuyLifePopup::SetUp(int price, std::function<void()> onCallback) {
    pieces_.buyBtn->SetText(fmt::format("{}  <sprite name=coin> {}",
                                        LocalizationService::I().Get(LocKeys::BuyLifePopup::Refill), price));
    onCallback_ = std::move(onCallback);
}

void BuyLifePopup::UpdateData(int lifeCount, std::string timeString) {
    pieces_.countTxt->SetText(std::to_string(lifeCount));
    pieces_.timeTxt->SetText(std::move(timeString));
}

void BuyLifePopup::SetReward(std::function<void()> rewardCallback) {
    if (rewardCallback) {
        pieces_.rewardBtn->Offer(AdsKeys::Rewarded::BuyLife,
                                 LocalizationService::I().Get(LocKeys::BuyLifePopup::Rewarded),
                                 std::move(rewardCallback));
    } else {
        pieces_.rewardBtn->Withdraw();
    }
}

void BuyLifePopup::OnInitialize() {
    const auto& texts = LocalizationService::I();
    pieces_.headerTxt->SetText(texts.Get(LocKeys::BuyLifePopup::Header));
    pieces_.descriptionTxt->SetText(texts.Get(LocKeys::BuyLifePopup::TimeToNext));
    click_ = pieces_.buyBtn->OnClick.Subscribe([this] {
        if (onCallback_) onCallback_();
    });
}

void BuyLifePopup::OnDeinitialize() {
    click_.Dispose();
}

BuyLifePopup& BuildBuyLifePopup(Engine::SceneObject& popup) {
    return popup.Add<BuyLifePopup>(BuyLifePopup::LayOut(popup));
}

void QuitLevelPopup::OnInitialize() {
    const auto& texts = LocalizationService::I();
    pieces_.headerTxt->SetText(texts.Get(LocKeys::QuitLevelPopup::Header));
    pieces_.quitBtn->SetText(texts.Get(LocKeys::QuitLevelPopup::QuitButton));
    click_ = pieces_.quitBtn->OnClick.Subscribe([this] {
        if (onQuitCallback_) onQuitCallback_(currentState_);
    });
}

void QuitLevelPopup::SetState(QuitLevelState state) {
    currentState_ = state;
    pieces_.icon->SetActive(state == QuitLevelState::LoseLife);
    pieces_.lostItems->Object().SetActive(state == QuitLevelState::LoseItems);
}

void QuitLevelPopup::ShowLife() {
    SetState(QuitLevelState::LoseLife);
    pieces_.descriptionTxt->SetText(LocalizationService::I().Get(LocKeys::QuitLevelPopup::LoseLifeText));
}

void QuitLevelPopup::ShowLostItems(std::vector<LostItemData> items) {
    std::erase_if(items, [](const LostItemData& item) { return item.lostItemType == LostItemType::Lives; });
    SetState(QuitLevelState::LoseItems);
    const auto& texts = LocalizationService::I();
    bool isOnlyCoins = items.size() == 1 && items[0].lostItemType == LostItemType::Coins;
    pieces_.descriptionTxt->SetText(isOnlyCoins ? texts.Get(LocKeys::QuitLevelPopup::LoseCoins, items[0].name)
                                                : texts.Get(LocKeys::QuitLevelPopup::LoseAllItems));
    pieces_.lostItems->Show(items);
}

QuitLevelPopup& BuildQuitLevelPopup(Engine::SceneObject& popup) {
    return popup.Add<QuitLevelPopup>(QuitLevelPopup::LayOut(popup));
}

}  // namespace Features::Economy
