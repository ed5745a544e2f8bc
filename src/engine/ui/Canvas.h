// A surface of the interface that fills the screen. Its children measure in units of a 1080 x 1920 design;
// its world is the screen in pixels from the lower left. A canvas with a higher order lies above; a canvas
// below another canvas lifts its own children out of it, and stays a plain rectangle otherwise.
//
//     SceneObject& hud = world.AddRoot("Hud").AddRectChild("Canvas");
//     hud.Add<Canvas>(ui, 10);
#pragma once

#include "engine/ui/UiPart.h"

namespace Engine {

enum class CanvasMatch : uint8_t {
    Whole,   // the design always fits; a longer or wider screen has room to spare
    Width,   // the design is as wide as the screen
    Height,  // the design is as high as the screen
};

class Canvas final : public UiPart {
public:
    explicit Canvas(UiSystem& ui, int sortingOrder = 0);

    UiSystem& GetUi() const;

    int SortingOrder() const { return sortingOrder_; }
    void SetSortingOrder(int order);

    Vec2 ReferenceResolution() const { return reference_; }
    void SetReferenceResolution(Vec2 size, CanvasMatch match = CanvasMatch::Whole);
    // Screen pixels to a unit.
    float ScaleFactor() const;
    // The screen, and what no notch covers of it, in pixels from the lower left.
    Rect PixelRect() const;
    Rect SafeArea() const;

    // The topmost canvas above, or this one.
    const Canvas& Root() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    friend class UiSystem;
    void FitScreen();

    Ref<UiSystem> ui_;
    int sortingOrder_;
    Vec2 reference_{1080, 1920};
    CanvasMatch match_ = CanvasMatch::Whole;
};

}  // namespace Engine
