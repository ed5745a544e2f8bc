#include "stand_ins/publisher_sdk/StandInSdk.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/json/JsonWriter.h"
#include "engine/scene/SceneObject.h"
#include "stand_ins/publisher_sdk/StandInAd.h"

namespace StandIns {

using namespace Infrastructure;

namespace {

struct Offered {
    bool hasAds = false, hasStore = false;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("hasAds", &Offered::hasAds),
                                 Engine::Field("hasStore", &Offered::hasStore));
    }
};

}  // namespace

void StandInSdk::Update() {
    state_ = static_cast<EInitState>(static_cast<int>(state_) + 1);
    if (state_ != EInitState::Done) return;
    SetEnabled(false);
    if (std::string text = ConfigText("PublisherSdk"); !text.empty()) {
        auto offered = Engine::FromJson<Offered>(text);
        hasAds_ = offered.hasAds && ui_;
        hasStore_ = offered.hasStore;
    }
}

std::string StandInSdk::BuildVersion() const {
    return QUARROW_VERSION;
}

std::string StandInSdk::ConfigText(std::string_view tableName) const {
    if (configFolder_.empty()) return {};
    return Engine::ContentFolder(configFolder_).TryReadText(std::string(tableName) + ".json").value_or("");
}

void StandInSdk::Track(std::string_view call, std::initializer_list<AnalyticsValue> values) {
    if (!analytics_) return;
    Engine::JsonWriter json;
    json.BeginObject().Name("event").Value(call);
    for (const AnalyticsValue& given : values) {
        json.Name(given.name);
        std::visit([&](auto value) { json.Value(value); }, given.value);
    }
    json.EndObject();
    analytics_->Raise(json.Text());
}

// ---- Advertisements

bool StandInSdk::IsAdAvailable(const AdPlacement& placement) const {
    return hasAds_ && !(isPremium_ && placement.kind == AdKind::Interstitial);
}

Engine::Task<AdResult> StandInSdk::ShowAd(const AdPlacement& placement) {
    if (!IsAdAvailable(placement)) co_return AdResult::Refused;
    co_return co_await PlayStandInAd(Object(), *ui_, placement);
}

void StandInSdk::ShowBanner() {
    if (!hasAds_ || isPremium_ || banner_) return;
    banner_ = AddStandInBanner(Object(), *ui_);
    OnBannerShown.Raise();
}
void StandInSdk::HideBanner() {
    if (banner_) banner_->Destroy();
    banner_ = nullptr;
}
float StandInSdk::GetBackgroundBannerSize() const {
    return banner_ ? StandInBannerHeight : 0;
}

void StandInSdk::ShowRateAppPopup() {
    isRateAppPopupShown_ = true;
    Engine::Log::Info("[StandInSdk] The store's rating page would open now.");
}

// ---- The store

void StandInSdk::EnterStore() const {
    if (state_ != EInitState::Done)
        throw TNBillingError(TNBillingErrorType::Unknown, "Wait for Tarnix initialization.");
    if (!hasStore_) throw TNBillingError(TNBillingErrorType::Unknown, "There is no store here.");
}

Engine::Task<StandInSdk::Products> StandInSdk::GetAvailableProducts(std::vector<TNProductInfo> products) {
    EnterStore();
    Products found;
    for (const TNProductInfo& product : products) found.push_back({product.id, "$0.00", 0});
    co_return found;
}

Engine::Task<TNPurchasedProduct> StandInSdk::PurchaseProduct(TNProductInfo product, std::string, std::string,
                                                             std::string) {
    EnterStore();
    co_return nonConfirmed_.emplace_back(
        TNPurchasedProduct{product.id, "trial-" + std::to_string(++purchaseCount_)});
}

Engine::Task<> StandInSdk::ConfirmPurchase(TNPurchasedProduct purchase) {
    EnterStore();
    std::erase_if(nonConfirmed_,
                  [&](const auto& waiting) { return waiting.purchaseToken == purchase.purchaseToken; });
    co_return;
}

Engine::Task<StandInSdk::Purchases> StandInSdk::GetNonConfirmedProducts() {
    EnterStore();
    co_return nonConfirmed_;
}

void StandInSdk::OpenSupportPage(const std::string&) {
    Engine::Log::Info("[StandInSdk] The publisher's support page would open now.");
}

}  // namespace StandIns
