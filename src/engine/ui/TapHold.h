// While it lives, nothing on or below an object takes a tap or acts on one that is under way. What lies there
// looks as ever and still catches taps, so that none falls through to what is behind.
//
//     TapHold hold(popup.Object());
//     co_await store.PurchaseAsync(offer);  // the popup takes taps again on every way out
#pragma once

#include "engine/scene/SceneObject.h"

namespace Engine {

class TapHold {
public:
    TapHold() = default;
    explicit TapHold(SceneObject& object);
    TapHold(TapHold&& other) noexcept : held_(std::exchange(other.held_, nullptr)) {}
    TapHold& operator=(TapHold&& other) noexcept {
        std::swap(held_, other.held_);
        return *this;
    }
    ~TapHold();

    // Whether taps on an object are held, by a hold on itself or on anything above it.
    static bool Covers(const SceneObject& object);

private:
    class Holders;
    Ref<Holders> held_;
};

}  // namespace Engine
