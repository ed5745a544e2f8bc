#include "quarrow/live_events/season_pass/SeasonPassOfferController.h"

#include "engine/tasks/TaskLoop.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/save/SaveStorage.h"
#include "quarrow/core/systems/SystemsRegistry.h"
#include "quarrow/economy/lives/LifeController.h"
#include "quarrow/economy/rewards/RewardApplyController.h"
#include "quarrow/economy/rewards/RewardApplyPopup.h"
#include "quarrow/economy/wallet/Reason.h"
#include "quarrow/live_events/season_pass/SeasonPassManager.h"
#include "quarrow/live_events/season_pass/SeasonPassPurchasePopup.h"
#include "quarrow/live_events/season_pass/TextKeys.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/toolkit/popups/PopupService.h"

namespace Features::SeasonPass {

using namespace Infrastructure;

namespace {

const TNProductInfo Offer{"qw_season_pass_offer", TNProductType::Consumable};

const Economy::ComplexReward& OfferReward() {
    static const Economy::ComplexReward reward{
        .fullSeasonPassPremium = true, .additionalMaxLifeReward = {3}, .goldProfile = true};
    return reward;
}

}  // namespace

SeasonPassOfferController::SeasonPassOfferController(SeasonPassManager& manager, IPublisherSdk& store,
                                                     PopupService& popupService, SaveStorage& saveStorage,
                                                     SystemsRegistryGlobal& systems,
                                                     Economy::RewardApplyController& rewardApplyController,
                                                     const Economy::LifeController& lifeController)
    : manager_(manager),
      store_(store),
      popupService_(popupService),
      saveStorage_(saveStorage),
      systems_(systems),
      rewardApplyController_(rewardApplyController),
      lifeController_(lifeController) {}

void SeasonPassOfferController::Initialize() {
    if (!manager_.IsFeatureEnabled()) return;
    tasks_.Run(EnterStoreAsync());
    subscriptions_ +=
        store_.OnNonConfirmedPurchaseReceived.Subscribe([this] { tasks_.Run(DeliverWaitingAsync()); });
    // One that was paid while no season ran.
    subscriptions_ += manager_.OnStateChanged.Subscribe([this](SeasonPassStateType state) {
        if (state == SeasonPassStateType::InProgress && !price_.empty()) tasks_.Run(DeliverWaitingAsync());
    });
}

void SeasonPassOfferController::Deinitialize() {
    subscriptions_.Clear();
    tasks_.Clear();
    price_.clear();
    isBuying_ = false;
}

Engine::Task<> SeasonPassOfferController::EnterStoreAsync() {
    co_await Engine::Until([this] { return store_.InitState() == EInitState::Done; });
    try {
        for (const TNProduct& product : co_await store_.GetAvailableProducts({Offer})) {
            if (product.id == Offer.id) price_ = product.localizedPrice;
        }
    } catch (const TNBillingError&) {  // no store, nothing on sale
        co_return;
    }
    co_await DeliverWaitingAsync();
}

bool SeasonPassOfferController::IsOnSale() const {
    return !price_.empty() && manager_.IsFeatureEnabled() && manager_.IsInProgress() &&
           !manager_.State().isPremiumBought;
}

// ---- Buying

void SeasonPassOfferController::OpenOfferPopup(std::string source) {
    if (IsOnSale()) tasks_.Run(OpenOfferPopupAsync(std::move(source)));
}

Engine::Task<> SeasonPassOfferController::OpenOfferPopupAsync(std::string source) {
    auto popup = co_await popupService_.GetAsync<SeasonPassPurchasePopup>();
    popup->SetUp(price_, [this, popup, source = std::move(source)] {
        popup->Close();
        if (!std::exchange(isBuying_, true)) tasks_.Run(BuyAsync(source));
    });
    popup->Initialize();
    popup->Open();
}

Engine::Task<> SeasonPassOfferController::BuyAsync(std::string source) {
    const bool wasPremium = manager_.State().isPremiumBought;
    try {
        co_await DeliverAsync(co_await store_.PurchaseProduct(Offer, Offer.id, source, {}));
    } catch (const TNBillingError& error) {
        Engine::Log::Info("[SeasonPass] The premium pass was not bought: {}", error.what());
    }
    isBuying_ = false;
    if (!wasPremium && manager_.State().isPremiumBought) co_await ShowRewardAsync();
}

Engine::Task<> SeasonPassOfferController::DeliverWaitingAsync() {
    try {
        for (const TNPurchasedProduct& purchase : co_await store_.GetNonConfirmedProducts()) {
            if (purchase.id == Offer.id) co_await DeliverAsync(purchase);
        }
    } catch (const TNBillingError& error) {
        Engine::Log::Info("[SeasonPass] The store keeps its purchases: {}", error.what());
    }
}

// First the player has it, then the save file knows, then the store may forget it.
Engine::Task<> SeasonPassOfferController::DeliverAsync(TNPurchasedProduct purchase) {
    if (manager_.State().deliveredPurchase != purchase.purchaseToken) {
        // A season to come would take away what is given now.
        if (!manager_.IsInProgress() || manager_.State().isPremiumBought) co_return;
        manager_.SetDeliveredPurchase(purchase.purchaseToken);
        rewardApplyController_.ApplyComplexReward(OfferReward(), Economy::Reason::In::SeasonPassOffer);
        systems_.PrepareSave(saveStorage_.GetProgress());
        if (!saveStorage_.Save()) co_return;
    }
    co_await store_.ConfirmPurchase(std::move(purchase));
}

Engine::Task<> SeasonPassOfferController::ShowRewardAsync() {
    std::vector<Economy::RewardItemVisualData> items{
        {.icon = "pass"},
        {.icon = "life", .amountText = std::to_string(lifeController_.GetMaxLifeAmount())},
        {.icon = "premium"}};
    co_await Economy::RewardApplyPopup::PresentAsync(
        popupService_, std::move(items),
        Infrastructure::TextOf(LocKeys::SeasonPassOffer::SeasonPassOfferCompleteHeader),
        Infrastructure::TextOf(LocKeys::SeasonPassOffer::SeasonPassOfferCompleteRewardText), {});
}

}  // namespace Features::SeasonPass
