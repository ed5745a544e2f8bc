#include "engine/ui/TapLock.h"

namespace Engine {

class TapLock::Count final : public Component {
public:
    int locks = 0;
};

TapLock::TapLock(SceneObject& object) : count_(object.Find<Count>()) {
    if (!count_) count_ = object.Add<Count>();
    ++count_->locks;
}

TapLock::~TapLock() {
    if (count_) --count_->locks;
}

bool TapLock::Covers(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const Count* count = above->Find<Count>();
        if (count && count->locks > 0) return true;
    }
    return false;
}

}  // namespace Engine
