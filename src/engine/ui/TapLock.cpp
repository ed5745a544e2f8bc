#include "engine/ui/TapLock.h"

#include "engine/scene/World.h"

namespace Engine {

class TapLock::Part final : public Component {
public:
    void Hold(float seconds) {
        heldSeconds_ = std::max(heldSeconds_, seconds);
        SetEnabled(true);
    }
    bool IsLocked() const { return locks > 0 || heldSeconds_ > 0; }
    // A frame that took long, or the whole absence of a phone that was put away, has shown nothing.
    void Update() override {
        heldSeconds_ -= std::min(GetWorld().Clock().UnscaledDelta(), FrameClock::LongestScaledFrame);
        if (heldSeconds_ <= 0) SetEnabled(false);
    }

    int locks = 0;

private:
    float heldSeconds_ = 0;
};

TapLock::Part& TapLock::PartOf(SceneObject& object) {
    Part* part = object.Find<Part>();
    return part ? *part : object.Add<Part>();
}

TapLock::TapLock(SceneObject& object) : part_(PartOf(object)) {
    ++part_->locks;
}

TapLock::~TapLock() {
    if (part_) --part_->locks;
}

void TapLock::Hold(SceneObject& object, float seconds) {
    PartOf(object).Hold(seconds);
}

bool TapLock::Covers(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const Part* part = above->Find<Part>();
        if (part && part->IsLocked()) return true;
    }
    return false;
}

}  // namespace Engine
