// What the save record keeps of the player's copy in the cloud.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"

namespace Features::Social {

struct CloudSaveState {
    // It was settled which game this device goes on with; from then on the cloud only receives.
    bool isDownloaded = false;
    // Parts that this build could read neither in the file nor in its backup. The cloud may still have them;
    // it receives nothing before that is known.
    std::vector<std::string> lostSections;

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("d", &CloudSaveState::isDownloaded),
                                 Engine::Field("lost", &CloudSaveState::lostSections, Engine::LeaveOutEmpty));
    }
};

}  // namespace Features::Social
