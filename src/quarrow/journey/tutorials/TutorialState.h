// What the save record keeps of the tutorials.
#pragma once

#include <string>
#include <vector>

#include "engine/json/JsonFields.h"

namespace Features::Tutorials {

struct TutorialState {
    std::vector<std::string> completedTutorials;  // ids, in the order of completion

    static constexpr auto Fields() {
        return Engine::FieldList(Engine::Field("ct", &TutorialState::completedTutorials));
    }
};

}  // namespace Features::Tutorials
