// What a finger does to the interface. A component that wants to know implements the listener it needs. An
// event goes to the topmost object under the finger, or to the nearest object above that listens to it.
//
//     press:   OnPointerDown, OnPointerUp, and OnPointerClick when both met the same listener
//     hover:   OnPointerEnter and OnPointerExit of everything from the object up, while the finger is down
//     drag:    OnPotentialDrag with the press; OnBeginDrag once the finger has moved some way (no click any
//              more); OnDrag with each move; OnEndDrag, and OnDrop on what lies under the finger then
//
// A component may hand an event on by calling another one's listener, or a whole drag with HandDragOn.
#pragma once

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// One finger from its press to its release; the same object comes with all its events.
struct PointerEvent {
    int pointer = 0;
    Vec2 position{0, 0};  // pixels from the lower left
    Vec2 delta{0, 0};     // since the event before
    Vec2 pressPosition{0, 0};
    double pressTime = 0;  // unscaled

    Ref<SceneObject> hit;         // under the finger now
    Ref<SceneObject> pressed;     // what took the press
    Ref<SceneObject> clickable;   // what would get the click
    Ref<SceneObject> dragTarget;  // what is dragged, or would be

    bool isDragging = false;
    // The press ends because something took the finger away: a drag, a call, a popup that closes. It is no
    // tap, even if the finger is still on it.
    bool isCancelled = false;
    // Cleared in OnPotentialDrag to be dragged from the first move on.
    bool usesDragThreshold = true;
};

struct IPointerDownListener {
    virtual ~IPointerDownListener() = default;
    virtual void OnPointerDown(PointerEvent& event) = 0;
};
struct IPointerUpListener {
    virtual ~IPointerUpListener() = default;
    virtual void OnPointerUp(PointerEvent& event) = 0;
};
struct IPointerClickListener {
    virtual ~IPointerClickListener() = default;
    virtual void OnPointerClick(PointerEvent& event) = 0;
};
struct IPointerEnterListener {
    virtual ~IPointerEnterListener() = default;
    virtual void OnPointerEnter(PointerEvent& event) = 0;
};
struct IPointerExitListener {
    virtual ~IPointerExitListener() = default;
    virtual void OnPointerExit(PointerEvent& event) = 0;
};
struct IDragListener {
    virtual ~IDragListener() = default;
    virtual void OnPotentialDrag(PointerEvent& event) { (void)event; }
    virtual void OnBeginDrag(PointerEvent& event) { (void)event; }
    virtual void OnDrag(PointerEvent& event) = 0;
    virtual void OnEndDrag(PointerEvent& event) { (void)event; }
};
struct IDropListener {
    virtual ~IDropListener() = default;
    virtual void OnDrop(PointerEvent& event) = 0;
};

// Whether a component of the object listens; those that are switched off don't.
template <class Listener>
bool Listens(const SceneObject& object) {
    if (object.IsDestroyed()) return false;
    return std::ranges::any_of(object.Components(), [](Component* component) {
        return component->IsActiveAndEnabled() && dynamic_cast<Listener*>(component);
    });
}

// The nearest object that listens, from this one upwards; null when none does.
template <class Listener>
SceneObject* FindListener(SceneObject* object) {
    while (object && !Listens<Listener>(*object)) object = object->Parent();
    return object;
}

// Calls every component of an object that listens. What one throws is logged, and the others are still
// called.
template <class Listener>
void Tell(Ref<SceneObject> object, void (Listener::*call)(PointerEvent&), PointerEvent& event) {
    for (size_t i = 0; object && i < object->Components().size(); ++i) {
        Component* component = object->Components()[i];
        Listener* listener = component->IsActiveAndEnabled() ? dynamic_cast<Listener*>(component) : nullptr;
        if (!listener) continue;
        try {
            (listener->*call)(event);
        } catch (...) {
            Log::Exception("[UI] a pointer event failed", std::current_exception());
        }
    }
}

// Makes the nearest drag listener above `from` the owner of a drag that is under way: it gets the potential
// drag, its begin and the drag itself. False when there is none.
bool HandDragOn(PointerEvent& event, const SceneObject& from);

}  // namespace Engine
