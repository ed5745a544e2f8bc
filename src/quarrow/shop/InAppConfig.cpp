#include "quarrow/shop/InAppConfig.h"

#include <set>

#include "engine/json/Json.h"

namespace Infrastructure::PurchaseSystem {
namespace {

struct InAppDataConfig {
    std::vector<InAppData> datas;
    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("datas", &InAppDataConfig::datas));
    }
};

}  // namespace

void InAppConfig::ReplaceData(std::string_view json) {
    auto data = Engine::FromJson<InAppDataConfig>(json);
    std::set<OfferId> ids;
    for (const InAppData& row : data.datas) {
        if (row.isEnabled && !ids.insert(row.id).second)
            throw std::invalid_argument("two offers are called " + Engine::EnumName(row.id));
    }
    items_ = std::move(data.datas);
}

}  // namespace Infrastructure::PurchaseSystem
