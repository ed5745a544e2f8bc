#include "quarrow/shop/ShopController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/economy/ads/BannerService.h"
#include "quarrow/economy/ads/RewardedAds.h"
#include "quarrow/economy/rewards/TextKeys.h"
#include "quarrow/economy/rewards/UnseenRewards.h"
#include "quarrow/economy/warnings/ShopDoor.h"
#include "quarrow/gameplay/level_service/LevelService.h"
#include "quarrow/publisher_sdk/AdPlacement.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/shop/OfferScreens.h"
#include "quarrow/shop/PurchaseManager.h"
#include "quarrow/shop/ShopPopup.h"
#include "quarrow/toolkit/main_ui/MainUIProvider.h"
#include "quarrow/toolkit/popups/PopupService.h"
#include "quarrow/toolkit/scenes/LoadScreenUI.h"
#include "quarrow/toolkit/scenes/SceneLoadController.h"

namespace Features::ShopUi {

using namespace Infrastructure;
using namespace PurchaseSystem;

ShopController::ShopController(PopupService& popupService, PurchaseManager& purchaseManager,
                               PurchaseOfferContainer& purchaseOfferContainer,
                               const Level::LevelService& levelService, RewardedAds& rewardedAds,
                               BannerService& bannerService, const Level::WarningService& warningService,
                               Economy::UnseenRewards& unseenRewards,
                               const SceneLoadController& sceneLoadController,
                               const MainUIProvider& uiProvider, AnalyticSender& analyticSender,
                               ShopDoor& shopDoor, const Engine::Collection<IOfferScreens>& offerScreens)
    : popupService_(popupService),
      purchaseManager_(purchaseManager),
      purchaseOfferContainer_(purchaseOfferContainer),
      levelService_(levelService),
      rewardedAds_(rewardedAds),
      bannerService_(bannerService),
      warningService_(warningService),
      unseenRewards_(unseenRewards),
      sceneLoadController_(sceneLoadController),
      uiProvider_(uiProvider),
      analyticSender_(analyticSender),
      shopDoor_(shopDoor),
      offerScreens_(offerScreens) {}

ShopController::~ShopController() = default;

void ShopController::Initialize() {
    subscriptions_ += purchaseOfferContainer_.OnPurchaseCompleted.Subscribe([this](OfferId id, bool) {
        const bool isBoughtNow = IsBoughtNow();
        CloseShopPopup();
        const InAppData* offer = purchaseOfferContainer_.FindPurchasable(id);
        // The gift ladder shows its own, before its next step opens.
        if (offer && offer->group != OfferGroup::FreePaid) tasks_.Run(ShowRewardAsync(id, isBoughtNow));
    });
    subscriptions_ += purchaseManager_.OnPurchaseFailed.Subscribe([this](PurchaseResult result) {
        popupService_.HoldTaps();  // the store's page is gone
        if (result != PurchaseResult::NoInternetConnection) return;
        warningService_.ShowAlert(TextOf(LocKeys::Purchase::NoInternet),
                                  Pool::FloatingTextType::NotEnoughCurrency, {0, 0}, true);
    });
    subscriptions_ += popupService_.OnChangeState.Subscribe([this](PopupBase& popup, PopupState state) {
        if (!dynamic_cast<ShopPopup*>(&popup)) return;
        if (state == PopupState::BeginOpen) bannerService_.SetShopOpen(true);
        if (state == PopupState::BeginClose) bannerService_.SetShopOpen(false);
    });
    shopDoor_.SetShop({.isOpen = [this] { return HasOffers(); },
                       .enter =
                           [this](const std::string& source, bool isOverPopup) {
                               return ShowShopPopup(OpeningMethod::Forse, source, isOverPopup,
                                                    isOverPopup ? PurchaseOfferUiType::BestDealHeader
                                                                : PurchaseOfferUiType::Empty);
                           }});
}

void ShopController::Deinitialize() {
    shopDoor_.SetShop({});
    subscriptions_.Clear();
    tasks_.Clear();
}

std::vector<PurchaseOfferUiDatasource> ShopController::Offers() const {
    auto offers = purchaseOfferContainer_.GetOfferUiDatasources(levelService_.CurrentLevelNumber());
    std::erase_if(offers, [this](const PurchaseOfferUiDatasource& offer) {
        if (offer.purchaseOfferUiType == PurchaseOfferUiType::Empty) return true;
        if (offer.isDecorative) return false;
        if (offer.offerGroup == OfferGroup::FreePaid) return true;  // sold on the gift ladder
        if (offer.offerType != OfferType::RewardedAd) return !purchaseManager_.HasStore();
        // While the player looks, no other row takes its place.
        return !rewardedAds_.IsAvailable(AdsKeys::Rewarded::ShopRewardedCoins) &&
               !(shopPopup_ && shopPopup_->Shows(offer.id));
    });
    for (size_t i = offers.size(); i-- > 0;) {
        const bool isAboveNothing = i + 1 == offers.size() || offers[i + 1].isDecorative;
        if (offers[i].isDecorative && isAboveNothing) offers.erase(offers.begin() + static_cast<long>(i));
    }
    return offers;
}

bool ShopController::HasNews() const {
    return purchaseOfferContainer_.HasUnseenAvailableRewarded() &&
           std::ranges::count(Offers(), OfferType::RewardedAd, &PurchaseOfferUiDatasource::offerType) > 0;
}

// ---- The shop

bool ShopController::ShowShopPopup(OpeningMethod openingMethod, const std::string& source, bool isOverPopup,
                                   PurchaseOfferUiType scrollTo) {
    if (shopPopup_ && shopPopup_->IsOpened()) return false;
    lastShopOpenSource_ = source;
    purchaseManager_.Track("shop", OfferId::none, openingMethod, source);
    tasks_.Run(ShowShopPopupAsync(isOverPopup || !hasTab_, scrollTo));
    return true;
}

Engine::Task<> ShopController::ShowShopPopupAsync(bool isOverPopup, PurchaseOfferUiType scrollTo) {
    shopPopup_ = co_await popupService_.GetAsync<ShopPopup>(Engine::CancellationToken(), PopupMode::Screen);
    if (!shopPopup_->IsInit()) {
        shopPopup_->Initialize();
        subscriptions_ += shopPopup_->OnOfferBuyAttempt.Subscribe([this](OfferId id) {
            // It may have gone since the last look.
            if (std::ranges::count(Offers(), id, &PurchaseOfferUiDatasource::id) > 0)
                ExecuteBuyAttempt(id, OpeningMethod::Yourself, lastShopOpenSource_);
        });
        subscriptions_ += shopPopup_->OnOfferShow.Subscribe([this](OfferId id) { HandleShown(id); });
    }
    // Above the coins that a popup keeps in the light.
    shopPopup_->Object().SetParent(isOverPopup ? uiProvider_.OverPopupRoot() : uiProvider_.ScreenRoot(),
                                   false);
    shopPopup_->SetScreen(!isOverPopup);
    shopPopup_->UpdateOfferList(Offers());
    shopPopup_->Open();
    shopPopup_->ScrollToOfferType(scrollTo);
    co_await FollowOffersAsync();
}

Engine::Task<> ShopController::FollowOffersAsync() {
    while (true) {
        co_await Engine::UnscaledSeconds(1);
        if (!shopPopup_ || !shopPopup_->IsOpened()) co_return;
        shopPopup_->UpdateOfferList(Offers());
    }
}

void ShopController::CloseShopPopup() {
    if (shopPopup_) shopPopup_->Close();
}

void ShopController::HandleShown(OfferId id) {
    purchaseOfferContainer_.SetOfferSeenThisCycle(id);
    const OfferType type = purchaseOfferContainer_.GetOfferType(id);
    if (type == OfferType::InApp)
        purchaseManager_.Track("iap_offer", id, OpeningMethod::Yourself, lastShopOpenSource_);
    if (type == OfferType::RewardedAd) rewardedAds_.TellOffer(AdsKeys::Rewarded::ShopRewardedCoins);
}

// ---- Buying

IOfferScreens* ShopController::ScreensOf(OfferId id) const {
    auto found = std::ranges::find(offerScreens_, id, &IOfferScreens::Offer);
    return found == offerScreens_.end() ? nullptr : *found;
}

bool ShopController::IsBoughtNow() const {
    if (shopPopup_ && shopPopup_->IsOpened()) return true;
    if (sceneLoadController_.IsMetaSceneActive() || uiProvider_.GetLoadScreenUI().IsOpened())
        return purchaseManager_.IsAnswering();
    return popupService_.IsAnyOpened();  // in a level nothing may come up while the clock runs
}

void ShopController::ExecuteBuyAttempt(OfferId id, OpeningMethod openingMethod, const std::string& source) {
    if (purchaseOfferContainer_.IsOfferLimitReached(id)) {
        Engine::Log::Info("Limited offer {} reached cycle limit. Purchase initiation aborted.",
                          Engine::EnumName(id));
    } else if (IOfferScreens* screens = ScreensOf(id)) {
        screens->OpenOffer(openingMethod, source);
    } else if (purchaseOfferContainer_.GetOfferType(id) != OfferType::RewardedAd) {
        purchaseManager_.InitiatePurchase(id, openingMethod, source);
    } else {
        tasks_.Run(WatchAsync(id, openingMethod, source));
    }
}

Engine::Task<> ShopController::WatchAsync(OfferId id, OpeningMethod openingMethod, std::string source) {
    if (co_await rewardedAds_.WatchAsync({.placement = AdsKeys::Rewarded::ShopRewardedCoins,
                                          .screen = "ShopPopup",
                                          .element = Engine::EnumName(id),
                                          .isPlaceAnchored = true}))
        purchaseManager_.InitiatePurchase(id, openingMethod, source);
}

Engine::Task<> ShopController::ShowRewardAsync(OfferId id, bool isBoughtNow) {
    auto offer = purchaseOfferContainer_.GetOfferUiDatasource(id);
    if (!offer) co_return;
    std::vector<Economy::UnseenReward> thanks;
    if (const IOfferScreens* screens = ScreensOf(id)) {
        thanks = screens->Thanks(offer->complexReward);
    } else {
        thanks.push_back({.rewards = {offer->complexReward},
                          .header = std::string(LocKeys::Purchase::SuccessPurchase),
                          .body = Engine::EnumName(id)});
    }
    if (isBoughtNow) co_return co_await unseenRewards_.ShowNowAsync(std::move(thanks));
    for (Economy::UnseenReward& part : thanks) unseenRewards_.Add(std::move(part));
}

}  // namespace Features::ShopUi
