/*
 * Turns changes of a group into updates: a new alpha only raises the world's looks counter, while
 * locking or unlocking refreshes the Selectables below at once.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/ui/Selectable.h"

namespace Engine {

void CanvasGroup::SetAlpha(float alpha) {
    if (alpha_ == alpha) return;
    alpha_ = alpha;
    ++GetWorld().Changes().looks;
}

void CanvasGroup::SetInteractable(bool interactable) {
    if (interactable_ == interactable) return;
    interactable_ = interactable;
    for (Selectable* selectable : Object().FindAllBelow<Selectable>()) selectable->RefreshState();
}

bool CanvasGroup::AllowInteraction(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const CanvasGroup* group = above->Find<CanvasGroup>();
        // One locked group is enough to refuse; a disabled group doesn't count.
        if (group && group->Enabled() && !group->interactable_) return false;
    }
    return true;
}

}  // namespace Engine
