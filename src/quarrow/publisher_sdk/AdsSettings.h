// What the publisher decides about advertisements beside how often they come: the part "ads_settings" of the remote
// configuration.
#pragma once

#include <string>

#include "engine/json/JsonFields.h"

namespace Infrastructure {

struct AdsSettings {
    int32_t isInterstitialAnnounced = 0;
    int32_t announcementSeconds = 0;
    std::string inPlayId;  // with one, the publisher itself recommends its other games

    static constexpr auto Fields() {
        using Engine::Field;
        return Engine::FieldList(
            Field("tn_interstitial_popup_enabled", &AdsSettings::isInterstitialAnnounced),
            Field("tn_interstitial_popup_delay", &AdsSettings::announcementSeconds),
            Field("inplay_id", &AdsSettings::inPlayId));
    }
};

}  // namespace Infrastructure
