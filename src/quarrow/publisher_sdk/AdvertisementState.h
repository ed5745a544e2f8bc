// What the save record keeps of the advertisements.
#pragma once

#include "engine/json/JsonFields.h"

namespace Infrastructure {

struct AdvertisementState {
    bool isPremium = false;  // free of banners and interstitials
    int32_t interstitialsCount = 0;

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(Field("ip", &AdvertisementState::isPremium),
                                 Field("ic", &AdvertisementState::interstitialsCount));
    }
};

}  // namespace Infrastructure
