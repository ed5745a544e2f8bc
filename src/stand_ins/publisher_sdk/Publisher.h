// What lies behind the stand-in of the publisher's SDK. It lives as long as the program, so it outlasts a
// game that starts anew; tests and the driving mode read here what reached the publisher.
#pragma once

#include <optional>
#include <string>

#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "stand_ins/publisher_sdk/StandInStore.h"

namespace StandIns {

// How the next advertisement goes. One that was closed or watched makes room for ready ones.
ENGINE_ENUM(AdMood, uint8_t, ready,  // the player chooses how it ends
            none, closed, rewarded);

struct Publisher {
    // Of the remote configuration, see StandInSdk.h. Empty: there is none.
    std::string configFolder;
    StandInStore store;
    // Without a mood, the remote configuration says whether there are advertisements.
    std::optional<AdMood> ads = {};

    // Each analytics call, as a JSON object.
    Engine::Event<const std::string&> OnAnalytics;
    // Each other call that makes the publisher do something, such as "purchaseProduct qw_no_ads".
    Engine::Event<const std::string&> OnCall;
};

}  // namespace StandIns
