#include "quarrow/journey/lost/ResurrectOfferConfig.h"

#include <map>

#include "engine/json/Json.h"

namespace Features::Level {

using Infrastructure::PurchaseSystem::OfferId;

namespace {

struct ResurrectOfferDataConfig {
    std::vector<ResurrectOfferData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &ResurrectOfferDataConfig::datas));
    }
};

}  // namespace

void ResurrectOfferConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<ResurrectOfferDataConfig>(json);
    std::multimap<int32_t, OfferId> ordered;  // rows of the same order stay as the table has them
    for (const ResurrectOfferData& row : data.datas) ordered.emplace(row.order, row.offerId);
    offers_.clear();
    for (const auto& [order, offer] : ordered) offers_.push_back(offer);
}

}  // namespace Features::Level
