// Which of the shop's offers stand in the popup of the second chance, and in which order.
#pragma once

#include <vector>

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"
#include "quarrow/words/OfferWords.h"

namespace Features::Level {

struct ResurrectOfferData {
    Infrastructure::PurchaseSystem::OfferId offerId{};
    int32_t order = 0;  // lower comes first

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("offerId", &ResurrectOfferData::offerId, Engine::AsName),
                                 Engine::Field("order", &ResurrectOfferData::order));
    }
};

class ResurrectOfferConfig final : public Infrastructure::JsonConvertableConfig {
public:
    const std::vector<Infrastructure::PurchaseSystem::OfferId>& GetOrderedOffers() const { return offers_; }
    void ReplaceData(std::string_view json) override;

private:
    std::vector<Infrastructure::PurchaseSystem::OfferId> offers_;
};

}  // namespace Features::Level
