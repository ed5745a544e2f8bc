// Opens the shop, buys what the player taps there and shows what was received, wherever it was bought.
#pragma once

#include "engine/base/Handle.h"
#include "engine/container/Scope.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/core/lifecycle/Contracts.h"
#include "quarrow/shop/PurchaseOfferContainer.h"

namespace Features::Economy {
class UnseenRewards;
}
namespace Features::Level {
class LevelService;
class WarningService;
}  // namespace Features::Level
namespace Infrastructure {
class AnalyticSender;
class BannerService;
class MainUIProvider;
class PopupService;
class RewardedAds;
class SceneLoadController;
}  // namespace Infrastructure
namespace Infrastructure::PurchaseSystem {
class IOfferScreens;
class PurchaseManager;
}  // namespace Infrastructure::PurchaseSystem

namespace Features::ShopUi {

class ShopDoor;
class ShopPopup;

class ShopController final : public Infrastructure::ISystemInitializable,
                             public Infrastructure::ISystemDeinitializable {
public:
    using OfferId = Infrastructure::PurchaseSystem::OfferId;
    using OpeningMethod = Infrastructure::PurchaseSystem::OpeningMethod;
    using PurchaseOfferUiType = Infrastructure::PurchaseSystem::PurchaseOfferUiType;

    ShopController(Infrastructure::PopupService& popupService,
                   Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager,
                   Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer,
                   const Level::LevelService& levelService, Infrastructure::RewardedAds& rewardedAds,
                   Infrastructure::BannerService& bannerService, const Level::WarningService& warningService,
                   Economy::UnseenRewards& unseenRewards,
                   const Infrastructure::SceneLoadController& sceneLoadController,
                   const Infrastructure::MainUIProvider& uiProvider,
                   Infrastructure::AnalyticSender& analyticSender, ShopDoor& shopDoor,
                   const Engine::Collection<Infrastructure::PurchaseSystem::IOfferScreens>& offerScreens);
    ~ShopController() override;

    // Where there is neither a store nor an advertisement, there is no shop.
    bool HasOffers() const { return !Offers().empty(); }
    // What can be had here and now, and the headings above it.
    std::vector<Infrastructure::PurchaseSystem::PurchaseOfferUiDatasource> Offers() const;
    // Free coins that the player has not seen yet.
    bool HasNews() const;
    // The source is for analytics. Over a popup, the shop gives way to it again. False when it shows already.
    bool ShowShopPopup(OpeningMethod openingMethod, const std::string& source, bool isOverPopup,
                       PurchaseOfferUiType scrollTo = {});
    void CloseShopPopup();
    // Without a tab in the menu the shop lies over everything and closes by a button of its own.
    void SetHasTab(bool hasTab) { hasTab_ = hasTab; }
    // Presents what a purchase brought: at once, and then it ends when the player has seen it; or when the menu is
    // quiet.
    Engine::Task<> ShowRewardAsync(OfferId id, bool isBoughtNow);
    void ExecuteBuyAttempt(OfferId id, OpeningMethod openingMethod, const std::string& source);

    void Initialize() override;
    void Deinitialize() override;

private:
    Engine::Task<> ShowShopPopupAsync(bool isOverPopup, PurchaseOfferUiType scrollTo);
    // Goes with the open shop: what ends, begins or gets another price does so before the player's eyes.
    Engine::Task<> FollowOffersAsync();
    Engine::Task<> WatchAsync(OfferId id, OpeningMethod openingMethod, std::string source);
    void HandleShown(OfferId id);
    // The player still stands where it was bought.
    bool IsBoughtNow() const;
    Infrastructure::PurchaseSystem::IOfferScreens* ScreensOf(OfferId id) const;

    Infrastructure::PopupService& popupService_;
    Infrastructure::PurchaseSystem::PurchaseManager& purchaseManager_;
    Infrastructure::PurchaseSystem::PurchaseOfferContainer& purchaseOfferContainer_;
    const Level::LevelService& levelService_;
    Infrastructure::RewardedAds& rewardedAds_;
    Infrastructure::BannerService& bannerService_;
    const Level::WarningService& warningService_;
    Economy::UnseenRewards& unseenRewards_;
    const Infrastructure::SceneLoadController& sceneLoadController_;
    const Infrastructure::MainUIProvider& uiProvider_;
    Infrastructure::AnalyticSender& analyticSender_;
    ShopDoor& shopDoor_;
    const Engine::Collection<Infrastructure::PurchaseSystem::IOfferScreens>& offerScreens_;

    Engine::Ref<ShopPopup> shopPopup_;
    bool hasTab_ = true;
    std::string lastShopOpenSource_;
    Engine::Subscriptions subscriptions_;
    Engine::TaskScope tasks_;
};

}  // namespace Features::ShopUi
