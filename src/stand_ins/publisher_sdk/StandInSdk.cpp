#include "stand_ins/publisher_sdk/StandInSdk.h"

#include "engine/assets/ContentFolder.h"
#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/json/JsonWriter.h"
#include "engine/scene/SceneObject.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "stand_ins/publisher_sdk/StandInAd.h"

namespace StandIns {

using namespace Infrastructure;

namespace {

struct Offered {
    bool hasAds = false, hasStore = false, asksForConsent = false;
    std::string price = "${}", currency = "USD";
    static constexpr auto Fields() {
        return Engine::FieldList(
            Engine::Field("hasAds", &Offered::hasAds), Engine::Field("hasStore", &Offered::hasStore),
            Engine::Field("price", &Offered::price), Engine::Field("currency", &Offered::currency),
            Engine::Field("asksForConsent", &Offered::asksForConsent));
    }
};

// In US dollars. A real store was told them when its products were entered; those without a price it doesn't
// know.
std::map<std::string, float> ReadPrices(std::string table) {
    if (table.empty()) table = Engine::ContentFolder::BesideProgram().ReadText("tables/InAppConfig.json");
    const auto rows = Engine::JsonValue::Parse(table);
    std::map<std::string, float> prices;
    for (Engine::JsonNode row : Engine::JsonNode(rows)["datas"]) {
        if (row.Has("price")) prices[row["id"].AsText()] = static_cast<float>(row["price"].AsDouble());
    }
    return prices;
}

}  // namespace

StandInSdk::StandInSdk(Publisher& publisher, Engine::UiSystem* ui) : publisher_(publisher), ui_(ui) {
    storeNews_ = publisher.store.OnPurchaseReceived.Subscribe([this] {
        if (hasStore_) OnNonConfirmedPurchaseReceived.Raise();
    });
}

void StandInSdk::Update() {
    state_ = static_cast<EInitState>(static_cast<int>(state_) + 1);
    AnalyticSender events(*this);
    if (state_ == EInitState::RemoteConfig) {
        CheckFileNames();
        try {
            adsSettings_ = ReadOwnText<AdsSettings>("ads_settings");
        } catch (const std::exception& error) {
            Engine::Log::Error("[StandInSdk] ads_settings.json counts as empty: {}", error.what());
            events.SendEvent("tn_engine_exception", {.extra1 = error.what()});
        }
    }
    if (state_ == EInitState::Gdpr) {
        events.SendEvent("tn_version_engine", {.number1 = Version});
        events.SendEvent("tn_smart_flow", {});
    }
    if (state_ != EInitState::Done) return;
    SetEnabled(false);
    const auto offered = ReadOwnText<Offered>("PublisherSdk");
    hasAds_ = offered.hasAds && ui_;
    hasStore_ = offered.hasStore;
    priceText_ = offered.price;
    currency_ = offered.currency;
    asksForConsent_ = offered.asksForConsent && ui_;
    if (asksForConsent_) tasks_.Run(AskForConsentAsync());
}

template <class T>
T StandInSdk::ReadOwnText(const std::string& name) const {
    const std::string text = ConfigText(name);
    if (text.empty()) return {};
    const Engine::TableReading reading;
    T data = Engine::FromJson<T>(text);
    for (const std::string& member : reading.UnknownMembers())
        Engine::Log::Info("[StandInSdk] {}.json: nobody knows \"{}\"; mend its name.", name, member);
    return data;
}

// What nobody asks for would just do nothing.
void StandInSdk::CheckFileNames() const {
    if (publisher_.configFolder.empty()) return;
    const auto game = Engine::ContentFolder::BesideProgram();
    for (const std::string& file : Engine::ContentFolder(publisher_.configFolder).List(".")) {
        const bool isOwn = file == "PublisherSdk.json" || file == "ads_settings.json";
        if (!isOwn && !game.Has("tables/" + file))
            Engine::Log::Info("[StandInSdk] Nobody reads {}/{}; tables are called as in content/tables.",
                              publisher_.configFolder, file);
    }
}

Engine::Task<> StandInSdk::AskForConsentAsync() {
    co_await AskStandInQuestion(Object(), *ui_, "Consent",
                                "The publisher would ask for the player's consent here.", {"I agree"});
    hasConsent_ = true;
}

void StandInSdk::RevokeGdprConsent() {
    Note("revokeGdprConsent");
    hasConsent_ = false;
}

std::string StandInSdk::BuildVersion() const {
    return QUARROW_VERSION;
}

RuntimeInfo StandInSdk::GetRuntimeInfo() const {
    return {.version = BuildVersion(), .deviceOs = "linux", .deviceModel = "desktop", .language = "en"};
}

std::string StandInSdk::ConfigText(std::string_view tableName) const {
    if (publisher_.configFolder.empty()) return {};
    return Engine::ContentFolder(publisher_.configFolder)
        .TryReadText(std::string(tableName) + ".json")
        .value_or("");
}

void StandInSdk::Track(std::string_view call, std::initializer_list<AnalyticsValue> values) {
    Engine::JsonWriter json;
    json.BeginObject().Name("event").Value(call);
    for (const AnalyticsValue& given : values) {
        json.Name(given.name);
        std::visit([&](auto value) { json.Value(value); }, given.value);
    }
    json.EndObject();
    publisher_.OnAnalytics.Raise(json.Text());
}

// ---- Advertisements

bool StandInSdk::IsAdAvailable(const AdPlacement& placement) const {
    const bool hasAds = publisher_.ads ? ui_ && publisher_.ads != AdMood::none : hasAds_;
    return hasAds && !(isPremium_ && placement.kind == AdKind::Interstitial);
}

Engine::Task<AdResult> StandInSdk::ShowAd(const AdPlacement& placement) {
    Note(fmt::format("{} {}", placement.kind == AdKind::Interstitial ? "showInterstitial" : "showRewarded",
                     placement.key));
    if (!IsAdAvailable(placement)) co_return AdResult::Refused;
    AdMood mood = publisher_.ads.value_or(AdMood::ready);
    if (mood == AdMood::ready) co_return co_await PlayStandInAd(Object(), *ui_, placement);
    publisher_.ads = AdMood::ready;
    co_await Engine::NextFrame();
    co_return mood == AdMood::rewarded ? AdResult::Finished : AdResult::ClosedEarly;
}

void StandInSdk::SetPremium(bool isPremium) {
    Note(isPremium ? "enablePremium" : "disablePremium");
    isPremium_ = isPremium;
}

void StandInSdk::ShowBanner() {
    Note("showBanner");
    if (!hasAds_ || isPremium_ || banner_) return;
    banner_ = AddStandInBanner(Object(), *ui_);
    OnBannerShown.Raise();
}
void StandInSdk::HideBanner() {
    Note("hideBanner");
    if (banner_) banner_->Destroy();
    banner_ = nullptr;
}
float StandInSdk::GetBackgroundBannerSize() const {
    return banner_ ? StandInBannerHeight : 0;
}

void StandInSdk::ShowRateAppPopup() {
    Note("showRateAppPopup");
    publisher_.store.AskForRating();
    Engine::Log::Info("[StandInSdk] The store's rating page would open now.");
}

// ---- The store

void StandInSdk::EnterStore() const {
    if (state_ != EInitState::Done)
        throw TNBillingError(TNBillingErrorType::Unknown, "Wait for Tarnix initialization.");
    if (!hasStore_) throw TNBillingError(TNBillingErrorType::Unknown, "There is no store here.");
}

Engine::Task<std::vector<TNProduct>> StandInSdk::GetAvailableProducts(std::vector<TNProductInfo> products) {
    EnterStore();
    Note("fetchProducts");
    co_await publisher_.store.OpenAsync();
    const std::map<std::string, float> prices = ReadPrices(ConfigText("InAppConfig"));
    std::vector<TNProduct> found;
    for (const TNProductInfo& product : products) {
        auto price = prices.find(product.id);
        if (price == prices.end()) continue;
        std::string text = priceText_;
        if (size_t place = text.find("{}"); place != text.npos)
            text.replace(place, 2, fmt::format("{:.2f}", price->second));
        found.push_back({product.id, text, price->second, currency_});
    }
    co_return found;
}

Engine::Task<TNPurchasedProduct> StandInSdk::PurchaseProduct(TNProductInfo product, std::string, std::string,
                                                             std::string) {
    EnterStore();
    Note("purchaseProduct " + product.id);
    co_return co_await publisher_.store.SellAsync(std::move(product));
}

Engine::Task<> StandInSdk::ConfirmPurchase(TNPurchasedProduct purchase) {
    EnterStore();
    Note("acceptProduct " + purchase.id);
    co_await publisher_.store.ConfirmAsync(std::move(purchase));
}

Engine::Task<std::vector<TNPurchasedProduct>> StandInSdk::GetNonConfirmedProducts() {
    EnterStore();
    Note("getNonConfirmedProducts");
    co_await publisher_.store.OpenAsync();
    co_return publisher_.store.NonConfirmed();
}

Engine::Task<std::vector<std::string>> StandInSdk::RestorePurchases() {
    EnterStore();
    Note("restoreProducts");
    co_await publisher_.store.OpenAsync();
    co_return publisher_.store.OwnedForGood();
}

void StandInSdk::OpenSupportPage(const std::string&) {
    Note("openSupportPage");
    Engine::Log::Info("[StandInSdk] The publisher's support page would open now.");
}

}  // namespace StandIns
