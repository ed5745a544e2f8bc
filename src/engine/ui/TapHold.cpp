#include "engine/ui/TapHold.h"

namespace Engine {

class TapHold::Holders final : public Component {
public:
    int count = 0;
};

TapHold::TapHold(SceneObject& object) {
    Holders* found = object.Find<Holders>();
    held_ = found ? *found : object.Add<Holders>();
    ++held_->count;
}

TapHold::~TapHold() {
    if (held_) --held_->count;
}

bool TapHold::Covers(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const Holders* holders = above->Find<Holders>();
        if (holders && holders->count > 0) return true;
    }
    return false;
}

}  // namespace Engine
