// When the game offers advertisements at all. How often one may come is the publisher's business.
#pragma once

#include "engine/json/JsonFields.h"
#include "quarrow/core/config/JsonConvertableConfig.h"

namespace Infrastructure {

struct AdsData {
    int32_t interMinLvlNumber = 0;        // from this level on, one may follow a won level
    int32_t rewardedResurrectPerDay = 0;  // second chances
    int32_t rewardedLifePerDay = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("interMinLvlNumber", &AdsData::interMinLvlNumber),
                                 Field("rewardedResurrectPerDay", &AdsData::rewardedResurrectPerDay),
                                 Field("rewardedLifePerDay", &AdsData::rewardedLifePerDay));
    }
};

class AdsConfig final : public JsonConvertableConfig {
public:
    const AdsData& Data() const { return row_; }
    void ReplaceData(std::string_view json) override;

private:
    AdsData row_;
};

}  // namespace Infrastructure
