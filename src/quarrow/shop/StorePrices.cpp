#include "quarrow/shop/StorePrices.h"

#include "engine/base/Log.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/core/localization/TextOf.h"
#include "quarrow/core/utilities/RetryPause.h"
#include "quarrow/economy/rewards/TextKeys.h"
#include "quarrow/publisher_sdk/AnalyticSender.h"
#include "quarrow/publisher_sdk/PublisherSdk.h"
#include "quarrow/shop/PriceText.h"
#include "quarrow/shop/PurchaseOfferContainer.h"
#include "quarrow/shop/StoreCalls.h"

namespace Infrastructure::PurchaseSystem {

namespace {

// One word for the screens, or a long price would break into two lines.
std::string WithoutBreaks(std::string price) {
    for (size_t space; (space = price.find(' ')) != price.npos;) price.replace(space, 1, "\u00A0");
    return price;
}

}  // namespace

StorePrices::StorePrices(IPublisherSdk& store, const Engine::UiSystem& ui, PurchaseOfferContainer& offers,
                         AnalyticSender& analyticSender)
    : store_(store), ui_(ui), offers_(offers), analyticSender_(analyticSender) {}

void StorePrices::Initialize() {
    if (store_.HasStore()) tasks_.Run(AskAsync());
}

void StorePrices::Deinitialize() {
    tasks_.Clear();
    products_.reset();
}

Engine::Task<> StorePrices::AskAsync() {
    std::vector<TNProductInfo> products;
    for (const InAppData& offer : offers_.PurchasableOfferDataList()) {
        if (offer.type == OfferType::InApp) products.push_back(ProductOf(offer));
    }
    bool isReported = false;
    for (RetryPause pause;; co_await Engine::UnscaledSeconds(pause.Next())) {
        try {
            Take(co_await InTime(store_.GetAvailableProducts(products)), products);
            co_return;
        } catch (const TNBillingError& error) {
            if (!std::exchange(isReported, true))
                analyticSender_.SendEvent("c_iap_error", {.extra1 = error.what()});
        }
        std::map<OfferId, std::string> prices;
        for (const TNProductInfo& product : products)
            prices[*OfferOf(product.id)] = TextOf(LocKeys::Purchase::NoInternet);
        offers_.SetOfferLocalizedPrices(std::move(prices));
    }
}

void StorePrices::Take(std::vector<TNProduct> products, const std::vector<TNProductInfo>& asked) {
    std::map<OfferId, std::string> prices;
    for (TNProduct& product : products) {
        product.localizedPrice = WithoutBreaks(PriceOf(product, ui_.GetFont()));
        if (auto id = OfferOf(product.id)) prices[*id] = product.localizedPrice;
    }
    products_ = std::move(products);
    for (const TNProductInfo& product : asked) {
        if (!prices.try_emplace(*OfferOf(product.id), "None").second) continue;
        Engine::Log::Error(
            "[CODE] Product \"{}\" was not found in the store. It has to be registered in four places: "
            "InAppConfig, the publisher's in-app product settings, and the consoles of both stores.",
            product.id);
    }
    offers_.SetOfferLocalizedPrices(std::move(prices));
}

std::string StorePrices::GetLocalizedFakePrice(OfferId id, int discountPercent) const {
    if (!products_) return TextOf(LocKeys::Purchase::NoInternet);
    auto product = std::ranges::find(*products_, id, [](const TNProduct& p) { return OfferOf(p.id); });
    return product == products_->end() ? "None" : OldPriceOf(*product, discountPercent);
}

}  // namespace Infrastructure::PurchaseSystem
