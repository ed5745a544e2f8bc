// Everything that is for sale, with the headings between: one row an offer.
#pragma once

#include <limits>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/publisher_sdk/StoreRecords.h"
#include "quarrow/words/OfferWords.h"

namespace Infrastructure::PurchaseSystem {

struct InAppData {
    int32_t defaultOrder = 0;
    OfferId id{};
    OfferType type{};
    OfferGroup group{};
    PurchaseOfferUiType purchaseOfferUiType{};
    TNProductType productType{};
    // Of the first purchase; above 100 it gives more currency.
    float firstRewardMultiplierPercent = 100;
    std::string rewardJson;
    bool isBestPrice = false;
    bool isPopular = false;
    float price = 0;  // in US dollars
    int32_t unlockLevel = 0;
    OfferId unlockOfferId{};  // has to be bought before
    bool oneTimeOffer = false;
    // Only for players who have spent so much, and less than that.
    float cumulativeSpentMin = std::numeric_limits<float>::lowest();
    float cumulativeSpentMax = std::numeric_limits<float>::max();
    int32_t purchasePerCycleLimit = std::numeric_limits<int32_t>::max();
    bool limitedPurchasePerCycle = false;
    bool hideOnPurchaseLimitReached = false;
    bool isDecorative = false;  // a heading
    bool isEnabled = true;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = InAppData;
        return Engine::FieldList(
            Field("defaultOrder", &D::defaultOrder), Field("id", &D::id), Field("type", &D::type),
            Field("group", &D::group), Field("purchaseOfferUiType", &D::purchaseOfferUiType),
            Field("productType", &D::productType),
            Field("firstRewardMultiplierPercent", &D::firstRewardMultiplierPercent),
            Field("rewardJson", &D::rewardJson), Field("isBestPrice", &D::isBestPrice),
            Field("isPopular", &D::isPopular), Field("price", &D::price),
            Field("unlockLevel", &D::unlockLevel), Field("unlockOfferId", &D::unlockOfferId),
            Field("oneTimeOffer", &D::oneTimeOffer), Field("cumulativeSpentMin", &D::cumulativeSpentMin),
            Field("cumulativeSpentMax", &D::cumulativeSpentMax),
            Field("purchasePerCycleLimit", &D::purchasePerCycleLimit),
            Field("limitedPurchasePerCycle", &D::limitedPurchasePerCycle),
            Field("hideOnPurchaseLimitReached", &D::hideOnPurchaseLimitReached),
            Field("isDecorative", &D::isDecorative), Field("isEnabled", &D::isEnabled));
    }
};

class InAppConfig final : public JsonConvertableConfig {
public:
    const std::vector<InAppData>& Items() const { return items_; }
    void ReplaceData(std::string_view json) override;

private:
    std::vector<InAppData> items_;
};

}  // namespace Infrastructure::PurchaseSystem
