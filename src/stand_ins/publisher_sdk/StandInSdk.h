// Stands in for the publisher's SDK where there is none: starts up in a few steps, passes analytics on to
// Publisher (Publisher.h), and answers "not available" to everything that needs the real one. The remote
// configuration comes from a folder of JSON texts, one file a table.
//
// To try out what hangs on a publisher, that folder may hold a PublisherSdk.json:
//
//     {"hasAds": true, "hasStore": true, "price": "${}", "asksForConsent": true}
//
// Then an advertisement is a page with three buttons, one for each way in which it can end, a banner is a
// grey strip, and StandInStore sells. Its prices are those of the table InAppConfig; "price" says how they
// are written, "Rp {}.000" for example. Who is asked for consent finds a page with the button "I agree" at
// each start.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/tasks/TaskScope.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "stand_ins/publisher_sdk/Publisher.h"

namespace Engine {
class UiSystem;
}

namespace StandIns {

class StandInSdk : public Engine::Component, public Infrastructure::IPublisherSdk {
public:
    // Without an interface there is no advertisement.
    explicit StandInSdk(Publisher& publisher, Engine::UiSystem* ui = nullptr);

    // One state a frame.
    void Update() override;

    Infrastructure::EInitState InitState() const override { return state_; }
    std::string BuildVersion() const override;
    // There is no advertising id here.
    Infrastructure::RuntimeInfo GetRuntimeInfo() const override;
    std::string ConfigText(std::string_view tableName) const override;
    // From ads_settings.json in the same folder.
    Infrastructure::AdsSettings GetAdsSettings() const override { return adsSettings_; }
    void Track(std::string_view call, std::initializer_list<Infrastructure::AnalyticsValue> values) override;
    // It has no texts, so it returns the key.
    std::string GetLocalizedString(std::string_view key, std::span<const std::string_view>) const override {
        return std::string(key);
    }

    bool IsAdAvailable(const Infrastructure::AdPlacement& placement) const override;
    Engine::Task<Infrastructure::AdResult> ShowAd(const Infrastructure::AdPlacement& placement) override;
    void SetPremium(bool isPremium) override;
    void ShowBanner() override;
    void HideBanner() override;
    float GetBackgroundBannerSize() const override;
    void ShowRateAppPopup() override;
    bool IsRateAppPopupShown() const override { return publisher_.store.WasAskedForRating(); }

    bool HasStore() const override { return hasStore_; }
    Engine::Task<std::vector<Infrastructure::TNProduct>> GetAvailableProducts(
        std::vector<Infrastructure::TNProductInfo> products) override;
    Engine::Task<Infrastructure::TNPurchasedProduct> PurchaseProduct(Infrastructure::TNProductInfo product,
                                                                     std::string, std::string,
                                                                     std::string) override;
    Engine::Task<> ConfirmPurchase(Infrastructure::TNPurchasedProduct purchase) override;
    Engine::Task<std::vector<Infrastructure::TNPurchasedProduct>> GetNonConfirmedProducts() override;
    Engine::Task<std::vector<std::string>> RestorePurchases() override;

    void OpenSupportPage(const std::string& extraText) override;
    // It opens no page; the calls tell which would have opened.
    bool IsAppInstalled(const std::string&) const override { return false; }
    void OpenPage(const std::string& url) override { Note("openPage " + url); }
    void OpenStorePage(const std::string& appStoreId) override { Note("openStorePage " + appStoreId); }
    void ShowCatalogue(const std::string& placement, const std::string&) override {
        Note("showVelCatalogue " + placement);
    }
    std::optional<bool> IsGdprApplicable() const override { return asksForConsent_; }
    bool GdprStatus() const override { return hasConsent_; }
    void RevokeGdprConsent() override;

private:
    void Note(const std::string& call) const { publisher_.OnCall.Raise(call); }
    void EnterStore() const;
    Engine::Task<> AskForConsentAsync();
    // A text that is the publisher's and no table of the game's.
    template <class T>
    T ReadOwnText(const std::string& name) const;
    void CheckFileNames() const;

    Publisher& publisher_;
    Engine::UiSystem* ui_;
    Infrastructure::EInitState state_ = Infrastructure::EInitState::None;
    Infrastructure::AdsSettings adsSettings_;
    bool hasAds_ = false, hasStore_ = false;
    bool asksForConsent_ = false, hasConsent_ = false;
    bool isPremium_ = false;
    Engine::Ref<Engine::SceneObject> banner_;
    std::string priceText_, currency_;
    Engine::Subscription storeNews_;
    Engine::TaskScope tasks_;
};

}  // namespace StandIns
