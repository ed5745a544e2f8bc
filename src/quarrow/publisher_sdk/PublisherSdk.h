// The publisher's client SDK as the game sees it: advertisements, the store, analytics, consent and the
// remote game configuration all lie behind this door. On a phone it is the publisher's own library; elsewhere
// a stand-in. Use it through Advertisement and AnalyticSender, which know the game's own rules.
#pragma once

#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <variant>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/tasks/Task.h"
#include "quarrow/publisher_sdk/AdPlacement.h"
#include "quarrow/publisher_sdk/AdsSettings.h"
#include "quarrow/publisher_sdk/StoreRecords.h"

namespace Infrastructure {

ENGINE_ENUM(EInitState, int32_t, None = 0, Platform = 1, RemoteConfig = 2, Consent = 3, IDFA = 4, Gdpr = 5,
            Done = 6);

struct AnalyticsValue {
    std::string_view name;
    std::variant<int64_t, std::string_view> value;
};

struct RuntimeInfo {
    std::string version;
    std::string idfa;  // for advertisements; empty until it is known, and where the player doesn't share it
    std::string idfv;  // of this game on this device
    std::string deviceOs, deviceModel, language;
};

class IPublisherSdk {
public:
    // The version of this layer, not of the game.
    static constexpr int64_t Version = 2026042700;

    virtual ~IPublisherSdk() = default;

    // Goes from one state to the next by itself, also without a network.
    virtual EInitState InitState() const = 0;
    virtual std::string BuildVersion() const = 0;
    virtual RuntimeInfo GetRuntimeInfo() const = 0;

    // The remote game configuration: one JSON text a table, empty when there is none.
    virtual std::string ConfigText(std::string_view tableName) const = 0;
    virtual AdsSettings GetAdsSettings() const = 0;
    Engine::Event<> OnRemoteConfigUpdated;

    // One analytics call with its values, in their order.
    virtual void Track(std::string_view call, std::initializer_list<AnalyticsValue> values) = 0;
    // The publisher's text of a key, the values in its placeholders.
    virtual std::string GetLocalizedString(std::string_view key,
                                           std::span<const std::string_view> values) const = 0;

    // Advertisements. How often one may come, and where, is the publisher's business.
    virtual bool IsAdAvailable(const AdPlacement& placement) const = 0;
    // Ends when the player is back in the game.
    virtual Engine::Task<AdResult> ShowAd(const AdPlacement& placement) = 0;
    // A player who has bought the game free of advertisements sees neither banners nor interstitials.
    virtual void SetPremium(bool isPremium) = 0;
    // A banner at the foot of the screen comes when the publisher has one, or never.
    virtual void ShowBanner() = 0;
    virtual void HideBanner() = 0;
    Engine::Event<> OnBannerShown;
    // How high the banner stands, as the publisher measures it; 0 without one.
    virtual float GetBackgroundBannerSize() const = 0;

    // Asks the player to rate the game in the store.
    virtual void ShowRateAppPopup() = 0;
    // Ever, on this device.
    virtual bool IsRateAppPopupShown() const = 0;

    // The store. Each call throws TNBillingError when it fails, and before the SDK is Done. An answer may
    // take long, or never come. Whether there is a store at all; one that can't be reached now is there.
    virtual bool HasStore() const = 0;
    virtual Engine::Task<std::vector<TNProduct>> GetAvailableProducts(
        std::vector<TNProductInfo> products) = 0;
    // The texts tell analytics which offer it was, where it stood, and more.
    virtual Engine::Task<TNPurchasedProduct> PurchaseProduct(TNProductInfo product, std::string offer,
                                                             std::string placement, std::string extra) = 0;
    // The player has received what was paid for. Until then the store keeps the purchase, also through a
    // restart of the game. That this call succeeds doesn't mean that the store has heard of it.
    virtual Engine::Task<> ConfirmPurchase(TNPurchasedProduct purchase) = 0;
    virtual Engine::Task<std::vector<TNPurchasedProduct>> GetNonConfirmedProducts() = 0;
    // One of those came in by itself: paid elsewhere, or later.
    Engine::Event<> OnNonConfirmedPurchaseReceived;
    // The products that the player owns for good.
    virtual Engine::Task<std::vector<std::string>> RestorePurchases() = 0;

    virtual void OpenSupportPage(const std::string& extraText) = 0;

    // Recommendations of other games.
    virtual bool IsAppInstalled(const std::string& package) const = 0;
    virtual void OpenPage(const std::string& url) = 0;
    virtual void OpenStorePage(const std::string& appStoreId) = 0;
    virtual void ShowCatalogue(const std::string& placement, const std::string& parameters) = 0;

    // Whether consent rules apply to this player; nothing while that is not known.
    virtual std::optional<bool> IsGdprApplicable() const = 0;
    virtual bool GdprStatus() const = 0;
    virtual void RevokeGdprConsent() = 0;
};

}  // namespace Infrastructure
