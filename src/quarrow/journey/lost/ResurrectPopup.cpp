#include "quarrow/journey/lost/ResurrectPopup.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/ads/RewardAdsButton.h"
#include "quarrow/economy/currency_hud/CurrencyUIController.h"
#include "quarrow/economy/wallet/PriceTag.h"
#include "quarrow/journey/lost/OfferCarousel.h"
#include "quarrow/journey/lost/TextKeys.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/TextKeys.h"
#include "quarrow/toolkit/ui/Widgets.h"

namespace Features::Level {

using namespace Infrastructure;

void ResurrectPopup::SetUp(Offer offer, std::vector<LostItemData> lostItems) {
    offer_ = std::move(offer);
    bool isBomb = offer_.loseReason == LoseReason::Bomb;
    pieces_.headerTxt->SetText(
        TextOf(isBomb ? LocKeys::ResurrectPopup::HeaderBomb : LocKeys::ResurrectPopup::HeaderTime));
    pieces_.conditionIcon->SetPicture(isBomb ? "Bomb" : "time-up");
    pieces_.conditionTxt->SetText(isBomb ? TextOf(LocKeys::ResurrectPopup::BombCondition) : "");
    pieces_.addTimeSign->Object().SetActive(!isBomb);
    pieces_.addTimeSign->SetText(
        TextOf(LocKeys::ResurrectPopup::TimeCondition, std::to_string(offer_.addedSeconds)));
    pieces_.price->Show(TextOf(LocKeys::ResurrectPopup::Btn), offer_.currency, offer_.price);
    OfferAdvertisement();
    SetLostItems(std::move(lostItems));

    page_ = 0;
    pieces_.givingUp->seconds = Style::Motion::PopupInTime;  // the first cross only turns the page
    moveTween_.Kill();
    auto& root = pieces_.pageRoot->Rectangle();
    root.SetAnchoredPosition({0, root.AnchoredPosition().y});
}

void ResurrectPopup::OfferAdvertisement() {
    if (!offer_.rewardCallback) {
        pieces_.rewardAdsButton->Withdraw();
        return;
    }
    bool isSameTime = offer_.addedSecondsWithAd == offer_.addedSeconds;
    pieces_.rewardAdsButton->Offer(AdsKeys::Rewarded::Resurrect,
                                   isSameTime ? TextOf(LocKeys::ResurrectPopup::AdsButton)
                                              : TextOf(LocKeys::ResurrectPopup::AdsButtonTime,
                                                       std::to_string(offer_.addedSecondsWithAd)),
                                   offer_.rewardCallback);
}

OfferCarousel& ResurrectPopup::Offers() const {
    return *pieces_.offers;
}

void ResurrectPopup::ShowOffers(const std::vector<ShopOffer>& offers,
                                const std::function<std::string(const ShopOffer&)>& noteOf) {
    constexpr float BelowTheTray = 30, AdHeight = 170, RoomForCoins = 20;
    pieces_.offers->UpdateOfferList(offers, noteOf);
    pieces_.offers->Object().SetActive(!offers.empty());
    auto& carousel = pieces_.offers->GetRectTransform();
    const float down = BelowTheTray + (offer_.rewardCallback ? AdHeight : 0);
    carousel.SetAnchoredPosition({0, -down});
    // All of it stands in the middle of the screen, below the player's coins.
    const float up = (down + carousel.Size().y) / 2 - RoomForCoins;
    pieces_.tray->Rectangle().SetAnchoredPosition({0, offers.empty() ? 0 : up});
}

bool ResurrectPopup::SetLostItems(std::vector<LostItemData> lostItems) {
    if (lostItems == lostItems_) return false;
    lostItems_ = std::move(lostItems);
    bool losesLife = std::ranges::any_of(
        lostItems_, [](const LostItemData& item) { return item.lostItemType == LostItemType::Lives; });
    auto name = [&](size_t i) { return i < lostItems_.size() ? lostItems_[i].name : std::string(); };
    pieces_.willLoseTxt->SetText(losesLife ? TextOf(LocKeys::ResurrectPopup::LoseItem, name(0), name(1))
                                           : TextOf(LocKeys::ResurrectPopup::LoseAllAchievements));
    pieces_.lostItems->Show(lostItems_);
    if (IsOpened()) HoldTaps();
    return true;
}

void ResurrectPopup::OnInitialize() {
    pieces_.coins->Initialize();
    buying_ = pieces_.buyButton->OnClick.Subscribe([this] {
        if (offer_.buyCallback) offer_.buyCallback();
    });
    watching_ = pieces_.rewardAdsButton->OnPlaying.Subscribe([this](bool isPlaying) {
        pieces_.buyButton->SetInteractable(!isPlaying);
        pieces_.closeButton->SetInteractable(!isPlaying);
    });
}

void ResurrectPopup::OnDeinitialize() {
    moveTween_.Kill();
    buying_.Dispose();
    watching_.Dispose();
    pieces_.coins->Deinitialize();
}

void ResurrectPopup::OnBeginOpen() {
    SetWaiting(false);
    pieces_.buyButton->SetInteractable(true);
    pieces_.closeButton->SetInteractable(true);
    pieces_.coins->OnActivate();
}
void ResurrectPopup::OnBeginClose() {
    pieces_.coins->OnDeactivate();
}

void ResurrectPopup::SetWaiting(bool isWaiting) {
    if (pieces_.content->Interactable() != isWaiting) return;
    pieces_.content->SetInteractable(!isWaiting);
    pieces_.price->SetEnabled(!isWaiting);  // it would write the price again
    if (isWaiting) {
        pieces_.buyButton->SetText(TextOf(LocKeys::Common::OneMoment));
    } else {
        HoldTaps();  // an impatient tap isn't meant for the price that comes back
    }
}

void ResurrectPopup::SubscribeButtons() {
    closing_ = pieces_.closeButton->OnClick.Subscribe([this] { CloseClicked(); });
}

void ResurrectPopup::CloseClicked() {
    if (page_ == 0) {
        page_ = 1;
        pieces_.givingUp->seconds = CostlyButton::UsualSeconds;
        HoldTaps();
        MoveRoot();
    } else if (offer_.closeCallback) {
        offer_.closeCallback();
    }
}

void ResurrectPopup::MoveRoot() {
    constexpr float MoveDuration = 0.35f;
    auto& root = pieces_.pageRoot->Rectangle();
    moveTween_.Kill();
    moveTween_ = BroTween::AnchoredPosition(root, Engine::Vec2(-root.Size().x, root.AnchoredPosition().y),
                                            MoveDuration)
                     .SetEase(Ease::InOutQuad)
                     .SetUpdate(true)
                     .Play();
}

ResurrectPopup& BuildResurrectPopup(Engine::SceneObject& popup) {
    return popup.Add<ResurrectPopup>(ResurrectPopup::LayOut(popup));
}

void FirstBombResurrectPopup::OnInitialize() {
    pieces_.headerTxt->SetText(TextOf(LocKeys::FirstBombResurrectPopup::Header));
    pieces_.descriptionTxt->SetText(TextOf(LocKeys::FirstBombResurrectPopup::Description));
    pieces_.continueBtn->SetText(TextOf(LocKeys::FirstBombResurrectPopup::Button));
    click_ = pieces_.continueBtn->OnClick.Subscribe([this] {
        if (callback_) callback_();
    });
}

FirstBombResurrectPopup& BuildFirstBombResurrectPopup(Engine::SceneObject& popup) {
    return popup.Add<FirstBombResurrectPopup>(FirstBombResurrectPopup::LayOut(popup));
}

}  // namespace Features::Level
