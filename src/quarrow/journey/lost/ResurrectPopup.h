// The offer to play on after a death, for coins or for an advertisement. Its cross first shows what giving up
// costs; only the cross on that second page declines.
#pragma once

#include "quarrow/journey/lost/LostItems.h"
#include "quarrow/toolkit/popups/PopupBase.h"
#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/toolkit/ui/CostlyButton.h"
#include "quarrow/words/CurrencyType.h"
#include "quarrow/words/LevelWords.h"

namespace Engine {
class CanvasGroup;
}
namespace Infrastructure {
class GameButton;
class Icon;
class RewardAdsButton;
class Sign;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
struct PurchaseOfferUiDatasource;
}
namespace Features::Economy {
class CurrencyUIController;
class PriceTag;
class Wallet;
}  // namespace Features::Economy

namespace Features::Level {

class OfferCarousel;

class ResurrectPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::CanvasGroup> content;
        Engine::Ref<Engine::Text> headerTxt, conditionTxt, willLoseTxt;
        Engine::Ref<Infrastructure::Icon> conditionIcon;
        Engine::Ref<Infrastructure::Sign> addTimeSign;
        Engine::Ref<LostItemsRow> lostItems;
        Engine::Ref<Infrastructure::GameButton> buyButton, closeButton;
        Engine::Ref<Infrastructure::CostlyButton> givingUp;  // beside the closeButton
        Engine::Ref<Economy::PriceTag> price;
        Engine::Ref<Infrastructure::RewardAdsButton> rewardAdsButton;
        Engine::Ref<Engine::SceneObject> tray, pageRoot;  // two pages side by side
        Engine::Ref<OfferCarousel> offers;
        Engine::Ref<Economy::CurrencyUIController> coins;
    };
    // What it looks like: ResurrectPopupLayout.cpp.
    static Pieces LayOut(Engine::SceneObject& popup);

    explicit ResurrectPopup(Pieces pieces) : pieces_(std::move(pieces)) {}

    struct Offer {
        LoseReason loseReason{};
        int addedSeconds = 0;  // shown when time was up
        Economy::CurrencyType currency{};
        int price = 0;
        std::function<void()> buyCallback;
        std::function<void()> closeCallback;  // declined; closes the popup
        // For an advertisement; without a callback there is no such offer.
        int addedSecondsWithAd = 0;
        std::function<void()> rewardCallback;
    };
    // Anew for every death; begins on the first page.
    void SetUp(Offer offer, std::vector<LostItemData> lostItems);
    // Returns whether this is new to the player, who is then given time to read it.
    bool SetLostItems(std::vector<LostItemData> lostItems);
    // What the shop sells below. May be called at any time.
    using ShopOffer = Infrastructure::PurchaseSystem::PurchaseOfferUiDatasource;
    void ShowOffers(const std::vector<ShopOffer>& offers,
                    const std::function<std::string(const ShopOffer&)>& noteOf);
    OfferCarousel& Offers() const;
    // Nothing in it can be tapped, and it says why.
    void SetWaiting(bool isWaiting);

private:
    void OnInitialize() override;
    void OnDeinitialize() override;
    void OnBeginOpen() override;
    void OnBeginClose() override;
    void SubscribeButtons() override;
    void UnsubscribeButtons() override { closing_.Dispose(); }

    void OfferAdvertisement();
    void CloseClicked();
    void MoveRoot();

    Pieces pieces_;
    Offer offer_;
    std::vector<LostItemData> lostItems_;
    int page_ = 0;
    Infrastructure::BroTweenSafe moveTween_;
    Engine::Subscription buying_, closing_, watching_;
};

ResurrectPopup& BuildResurrectPopup(Engine::SceneObject& popup);

// The very first bomb is forgiven.
class FirstBombResurrectPopup final : public Infrastructure::PopupBase {
public:
    struct Pieces {
        Engine::Ref<Engine::Text> headerTxt, descriptionTxt;
        Engine::Ref<Infrastructure::GameButton> continueBtn;
    };
    static Pieces LayOut(Engine::SceneObject& popup);

    explicit FirstBombResurrectPopup(Pieces pieces) : pieces_(std::move(pieces)) {}
    void SetUp(std::function<void()> callback) { callback_ = std::move(callback); }

private:
    void OnInitialize() override;
    void OnDeinitialize() override { click_.Dispose(); }

    Pieces pieces_;
    std::function<void()> callback_;
    Engine::Subscription click_;
};

FirstBombResurrectPopup& BuildFirstBombResurrectPopup(Engine::SceneObject& popup);

}  // namespace Features::Level
