// Keeps one slot of a scrolling list in sight: scrolled away, it sticks to the list's upper or lower edge, as
// the player's own row in a ranking does.
#pragma once

#include "engine/ui/ScrollView.h"

namespace Infrastructure {

enum class PinType : int32_t { Bottom = 0, Top = 1 };

class StickySlotController final : public Engine::Component {
public:
    // A pinned slot stands below `pinnedRoot`, which lies over the list at that edge.
    StickySlotController(Engine::ScrollView& scrollRect, Engine::SceneObject& pinnedRoot, PinType pinPos)
        : scrollRect_(scrollRect), pinnedRoot_(pinnedRoot), pinPos_(pinPos) {}

    void Initialize();
    void Deinitialize();
    // Off: the slot stays where it is.
    void SetStickyEnabled(bool enabled) { isEnabled_ = enabled; }

    // The slot as it stands in the list, with its anchored position there.
    void SetTarget(Engine::SceneObject& slot);
    // Puts the slot back into the list, before the list is filled anew.
    void UnpinTarget();
    bool IsPinned() const { return isPinned_; }

private:
    void CheckState();
    bool ShouldPin() const;
    void Pin();
    void Unpin();

    Engine::Ref<Engine::ScrollView> scrollRect_;
    Engine::Ref<Engine::SceneObject> pinnedRoot_;
    PinType pinPos_;
    Engine::Ref<Engine::SceneObject> target_;
    Engine::Vec2 targetAnchoredPos_{0};
    float targetTop_ = 0, targetHeight_ = 0;  // in the list
    int targetSiblingIdx_ = 0;
    bool isEnabled_ = true;
    bool isPinned_ = false;
    Engine::Subscription scrolls_;
};

}  // namespace Infrastructure
