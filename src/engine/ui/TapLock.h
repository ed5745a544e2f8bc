// While it lives, nothing on or below an object takes a tap or acts on one that is under way. What lies there
// looks as ever and still catches taps, so that none falls through to what is behind.
//
//     TapLock lock(popup.Object());
//     co_await store.PurchaseAsync(offer);  // the popup takes taps again on every way out
//
// What has just appeared is held until the player can have seen it, and needs nobody to let it go:
//
//     TapLock::Hold(popup.Object(), 0.35f);
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

class TapLock {
public:
    explicit TapLock(SceneObject& object);
    TapLock(const TapLock&) = delete;
    TapLock& operator=(const TapLock&) = delete;
    ~TapLock();

    // For so many seconds from now, or longer if it is held longer already.
    static void Hold(SceneObject& object, float seconds);
    // Whether an object, or anything above it, is locked or held.
    static bool Covers(const SceneObject& object);

private:
    class Part;
    static Part& PartOf(SceneObject& object);
    Ref<Part> part_;
};

}  // namespace Engine
