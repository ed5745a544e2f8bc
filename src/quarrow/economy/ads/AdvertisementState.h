// What the save record keeps of the advertisements.
#pragma once

#include "engine/base/DateTime.h"
#include "engine/json/JsonFields.h"

namespace Infrastructure {

struct AdvertisementState {
    bool isPremium = false;  // free of banners and interstitials
    int32_t interstitialsCount = 0;
    Engine::DateTime saleEndDate;  // of the last sale of the game without them

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("ip", &AdvertisementState::isPremium),
                                 Field("ic", &AdvertisementState::interstitialsCount),
                                 Field("sed", &AdvertisementState::saleEndDate));
    }
};

}  // namespace Infrastructure
