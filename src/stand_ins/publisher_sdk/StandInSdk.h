// Stands in for the publisher's SDK where there is none: starts up in a few steps, passes analytics on to
// whoever drives the game, and answers "not available" to everything that needs the publisher. The remote
// configuration comes from a folder of JSON texts, one file a table.
//
// To try out what hangs on a publisher, that folder may hold a PublisherSdk.json:
//
//     {"hasAds": true, "hasStore": true}
//
// Then an advertisement is a page with three buttons, one for each way in which it can end, a banner is a
// grey strip, and the store hands out what it is asked for and takes no money.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"

namespace Engine {
class UiSystem;
}

namespace StandIns {

// Each analytics call, as a JSON object.
using AnalyticsEvent = Engine::Event<const std::string&>;

class StandInSdk : public Engine::Component, public Infrastructure::IPublisherSdk {
public:
    // Without a folder there is no remote configuration, without an interface no advertisement.
    explicit StandInSdk(std::string configFolder, const AnalyticsEvent* analytics = nullptr,
                        Engine::UiSystem* ui = nullptr)
        : configFolder_(std::move(configFolder)), analytics_(analytics), ui_(ui) {}

    // One state a frame.
    void Update() override;

    Infrastructure::EInitState InitState() const override { return state_; }
    std::string BuildVersion() const override;
    std::string ConfigText(std::string_view tableName) const override;
    void Track(std::string_view call, std::initializer_list<Infrastructure::AnalyticsValue> values) override;
    // It has no texts, so the key stands for itself.
    std::string GetLocalizedString(std::string_view key, std::span<const std::string_view>) const override {
        return std::string(key);
    }

    bool IsAdAvailable(const Infrastructure::AdPlacement& placement) const override;
    Engine::Task<Infrastructure::AdResult> ShowAd(const Infrastructure::AdPlacement& placement) override;
    void SetPremium(bool isPremium) override { isPremium_ = isPremium; }
    void ShowBanner() override;
    void HideBanner() override;
    float GetBackgroundBannerSize() const override;
    void ShowRateAppPopup() override;
    bool IsRateAppPopupShown() const override { return isRateAppPopupShown_; }

    using Products = std::vector<Infrastructure::TNProduct>;
    using Purchases = std::vector<Infrastructure::TNPurchasedProduct>;
    Engine::Task<Products> GetAvailableProducts(std::vector<Infrastructure::TNProductInfo> products) override;
    Engine::Task<Infrastructure::TNPurchasedProduct> PurchaseProduct(Infrastructure::TNProductInfo product,
                                                                     std::string, std::string,
                                                                     std::string) override;
    Engine::Task<> ConfirmPurchase(Infrastructure::TNPurchasedProduct purchase) override;
    Engine::Task<Purchases> GetNonConfirmedProducts() override;

    void OpenSupportPage(const std::string& extraText) override;
    std::optional<bool> IsGdprApplicable() const override { return false; }
    bool GdprStatus() const override { return false; }
    void RevokeGdprConsent() override {}

private:
    void EnterStore() const;

    std::string configFolder_;
    const AnalyticsEvent* analytics_;
    Engine::UiSystem* ui_;
    Infrastructure::EInitState state_ = Infrastructure::EInitState::None;
    bool hasAds_ = false, hasStore_ = false;
    bool isPremium_ = false;
    Engine::Ref<Engine::SceneObject> banner_;
    bool isRateAppPopupShown_ = false;
    Purchases nonConfirmed_;
    int purchaseCount_ = 0;
};

}  // namespace StandIns
