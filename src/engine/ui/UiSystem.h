// The interface of one world: lays out, lists and hit-tests its canvases. A frame costs what has changed in
// it.
//
//     UiSystem ui(world, font);                    // before the first canvas
//     ui.SetScreen(display.Size(), display.SafeArea());
//     each frame:  input.Process(events); ... world.LateUpdate(); ui.Layout(); device.Draw(ui.Compose());
#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/paint/DisplayList.h"

namespace Engine {

class CanvasGroup;
class Font;
class Graphic;
class LayoutController;
class RectMask;
class TextInput;

class UiSystem : public Referable {
public:
    UiSystem(World& world, const Font& font);
    ~UiSystem();
    UiSystem(const UiSystem&) = delete;
    UiSystem& operator=(const UiSystem&) = delete;

    World& GetWorld() const { return world_; }
    // The font of every text.
    const Font& GetFont() const { return font_; }

    // Pixels, and what no notch covers of them, from the lower left.
    void SetScreen(Vec2 size, const Rect& safeArea);
    Vec2 Screen() const { return screen_; }
    const Rect& SafeArea() const { return safeArea_; }

    // Once a frame, after the updates. Then tells that the frame is about to be drawn, also where nothing is
    // drawn.
    void Layout();
    Event<> OnBeforeRender;

    // See DisplayList.
    void ReadAhead(const std::vector<std::shared_ptr<const PaintImage>>& images) {
        picture_.ReadAhead(images);
    }

    // What is to be drawn now.
    DisplayList& Compose();

    // The topmost object that catches a tap at a point of the screen, or null. Its Path() tells what was
    // hit.
    SceneObject* HitTest(Vec2 point);

    // The text that is being typed into, or null. The display takes typing while there is one.
    TextInput* Focused() const;
    void SetFocused(TextInput* input);

private:
    friend class Canvas;

    // A group or a mask, and what it makes of all that stands below it. The first one stands for neither.
    struct Frame {
        size_t parent = 0;
        const CanvasGroup* group = nullptr;
        const RectMask* mask = nullptr;
        float opacity = 1;
        Clip clip = {};
        bool catchesTaps = true;
        bool hasChanged = true;  // since it was last looked at
    };
    struct Element {
        Graphic* graphic;
        const RectTransform* rect;
        size_t frame;
        uint32_t entry = 0;    // in the picture
        uint32_t version = 0;  // of its place there
    };

    void LayOutChanges();
    void Refresh();
    void ListParts();
    void ListBelow(const SceneObject& object, size_t frame);
    size_t ListFramesAbove(const SceneObject* object);
    size_t AddFrame(const UiPart& part, size_t parent);
    void RefreshFrames();
    bool ShowChanges();
    void ShowAll();
    // Paints what is to be painted anew, and remembers the element's place as shown.
    std::pair<const Recording*, Placement> Show(Element& element);

    World& world_;
    const Font& font_;
    Vec2 screen_{1080, 1920};
    Rect safeArea_{{0, 0}, {1080, 1920}};

    std::vector<Canvas*> canvases_;
    // In drawing order, as of listedOrder_.
    std::vector<Frame> frames_{Frame{}};
    std::vector<Element> elements_;
    std::vector<LayoutController*> layouts_;
    uint32_t listedOrder_ = 0;

    RectChanges laidOut_;
    RectChanges shown_;
    bool isPictureNew_ = true;
    DisplayList picture_;
    Ref<TextInput> focused_;
};

}  // namespace Engine
