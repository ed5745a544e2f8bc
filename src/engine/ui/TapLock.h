// While it lives, nothing on or below an object takes a tap or acts on one that is under way. What lies there
// looks as ever and still catches taps, so that none falls through to what is behind.
//
//     TapLock lock(popup.Object());
//     co_await store.PurchaseAsync(offer);  // the popup takes taps again on every way out
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

class TapLock {
public:
    explicit TapLock(SceneObject& object);
    TapLock(const TapLock&) = delete;
    TapLock& operator=(const TapLock&) = delete;
    ~TapLock();

    // Whether an object, or anything above it, is locked.
    static bool Covers(const SceneObject& object);

private:
    class Count;
    Ref<Count> count_;
};

}  // namespace Engine
