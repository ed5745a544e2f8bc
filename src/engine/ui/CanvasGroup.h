// Fades, locks or lets through everything below it. Groups within groups multiply.
#pragma once

#include "engine/ui/UiPart.h"

namespace Engine {

class CanvasGroup final : public UiPart {
public:
    CanvasGroup() : UiPart(Role::Group) {}

    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha);

    // Off: buttons and the like below look locked and do nothing, but still catch taps.
    bool Interactable() const { return interactable_; }
    void SetInteractable(bool interactable);

    // Off: taps go through to what lies behind.
    bool BlocksRaycasts() const { return blocksRaycasts_; }
    void SetBlocksRaycasts(bool blocks) { blocksRaycasts_ = blocks; }

    // Whether every group on and above an object allows interaction.
    static bool AllowInteraction(const SceneObject& object);

private:
    float alpha_ = 1;
    bool interactable_ = true;
    bool blocksRaycasts_ = true;
};

}  // namespace Engine
