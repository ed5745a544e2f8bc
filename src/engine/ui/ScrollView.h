// A window onto something larger. The content follows the finger, rolls on when let go, and springs back
// where it was pulled beyond its end. A tap on what is inside stays a tap until the finger has moved some
// way.
//
//     ScrollView& view = window.Add<ScrollView>(content.Rectangle());
#pragma once

#include "engine/base/Event.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

struct Arrangement;

class ScrollView final : public Component, public IDragListener {
public:
    explicit ScrollView(RectTransform& content, bool horizontal = false, bool vertical = true)
        : content_(content.Object()), axes_(horizontal, vertical) {}

    // The content has moved; carries its anchored position.
    Event<Vec2> OnValueChanged;

    RectTransform& Content() const { return content_->Rectangle(); }
    RectTransform& Viewport() const;
    void SetInertia(bool inertia) { inertia_ = inertia; }

    Vec2 Velocity() const { return velocity_; }
    void SetVelocity(Vec2 velocity) { velocity_ = velocity; }
    void StopMovement() { velocity_ = Vec2(0); }
    bool IsDragged() const { return isDragged_; }

    // 0 at the left or lower end, 1 at the other.
    Vec2 NormalizedPosition() const;
    void SetNormalizedPosition(Vec2 position);

    void OnPotentialDrag(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void LateUpdate() override;
    void OnDisabled() override;

private:
    struct Reach {
        Vec2 free;  // how much larger the content is than the viewport; below 0 when it is smaller
        Vec2 back;  // the move that would bring it back within its ends
    };
    Reach GetReach() const;
    void MoveContent(Vec2 by);
    void FollowSpeed(float seconds);
    void Roll(float seconds);

    Ref<SceneObject> content_;
    Vec2 axes_;
    Vec2 velocity_{0, 0};
    Vec2 grabbed_{0, 0};  // the finger, in the viewport, when the drag began
    Vec2 contentStart_{0, 0};
    Vec2 lastPosition_{0, 0};
    Vec2 toldPosition_{0, 0};
    // Where it lay still within its ends, and the sizes then.
    Vec2 restPosition_{NAN};
    uint32_t restSize_ = 0;
    bool inertia_ = true;
    bool isDragged_ = false;
    int finger_ = 0;
};

// Makes an object a window that cuts and scrolls what is added to the view's Content().
ScrollView& AddScrollWindow(SceneObject& window);
// The same for a column of rows that arranges itself.
ScrollView& AddScrollList(SceneObject& window, const Arrangement& arrangement);

}  // namespace Engine
