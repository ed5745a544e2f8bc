// What lies behind the stand-in of the publisher's SDK. It lives as long as the program, so it outlasts a
// game that starts anew, and whoever drives the game finds here what reached the publisher.
#pragma once

#include <string>

#include "engine/base/Event.h"
#include "stand_ins/publisher_sdk/StandInStore.h"

namespace StandIns {

struct Publisher {
    // Of the remote configuration, see StandInSdk.h. Empty: there is none.
    std::string configFolder;
    StandInStore store;

    // Each analytics call, as a JSON object.
    Engine::Event<const std::string&> onAnalytics;
    // Each other call that makes the publisher do something, such as "purchaseProduct qw_no_ads".
    Engine::Event<const std::string&> onCall;
};

}  // namespace StandIns
