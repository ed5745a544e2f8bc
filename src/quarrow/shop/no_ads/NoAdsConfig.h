// When the game without advertisements gets cheaper: which offer takes another's place after how many
// advertisements between levels.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/OfferWords.h"

namespace Features::NoAdsUi {

ENGINE_ENUM(NoAdsTriggerType, int32_t, None = 0, InterstitalWatched = 1);

struct NoAdsCommonData {
    bool noAdsSaleEnabled = false;
    float duration = 0;  // seconds

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("e", &NoAdsCommonData::noAdsSaleEnabled),
                                 Field("d", &NoAdsCommonData::duration));
    }
};

struct NoAdsTriggerData {
    Infrastructure::PurchaseSystem::OfferId offerId{};
    Infrastructure::PurchaseSystem::OfferId newOfferId{};  // instead, while the sale runs
    NoAdsTriggerType triggerType{};
    int32_t triggerValue = 0;
    int32_t discountPercent = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        using D = NoAdsTriggerData;
        return Engine::FieldList(Field("id", &D::offerId), Field("nid", &D::newOfferId),
                                 Field("tr", &D::triggerType), Field("v", &D::triggerValue),
                                 Field("d", &D::discountPercent));
    }
};

struct NoAdsConfigData {
    std::vector<NoAdsCommonData> commonData;  // one row
    std::vector<NoAdsTriggerData> triggers;   // of those for the same offer the last that fires counts

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("cm", &NoAdsConfigData::commonData),
                                 Field("tr", &NoAdsConfigData::triggers));
    }
};

class NoAdsConfig final : public Infrastructure::JsonConvertableConfig {
public:
    bool SaleEnabled() const { return data_.commonData[0].noAdsSaleEnabled; }
    float Duration() const { return data_.commonData[0].duration; }
    const std::vector<NoAdsTriggerData>& Triggers() const { return data_.triggers; }
    void ReplaceData(std::string_view json) override;

private:
    NoAdsConfigData data_{.commonData = {{}}};
};

}  // namespace Features::NoAdsUi
