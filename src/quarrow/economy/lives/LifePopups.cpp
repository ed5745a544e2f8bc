#include "quarrow/economy/lives/LifePopups.h"

#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/ads/RewardAdsButton.h"
#include "quarrow/economy/lives/TextKeys.h"
#include "quarrow/economy/wallet/PriceTag.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Economy {

using namespace Infrastructure;

void BuyLifePopup::SetUp(int price, std::function<void()> onCallback) {
    pieces_.price->Show(TextOf(LocKeys::BuyLifePopup::Refill), CurrencyType::Coins, price);
    onCallback_ = std::move(onCallback);
}

void BuyLifePopup::UpdateData(int lifeCount, std::string timeString) {
    pieces_.countTxt->SetText(std::to_string(lifeCount));
    pieces_.timeTxt->SetText(std::move(timeString));
}

void BuyLifePopup::SetReward(std::function<void()> rewardCallback) {
    if (rewardCallback) {
        pieces_.rewardBtn->Offer(AdsKeys::Rewarded::BuyLife, TextOf(LocKeys::BuyLifePopup::Rewarded),
                                 std::move(rewardCallback));
    } else {
        pieces_.rewardBtn->Withdraw();
    }
}

void BuyLifePopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::BuyLifePopup::Header));
    pieces_.descriptionTxt->SetText(TextOf(LocKeys::BuyLifePopup::TimeToNext));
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

}  // namespace Features::Economy
