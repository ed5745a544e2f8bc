/*
 * Turns the raw events of a frame into calls on the listeners of the interface. Process notes each
 * touch first and passes the event to HandOn only while the action map is on. Press picks the
 * objects a finger will deal with and keeps them in its Finger; Move and Release work with those
 * and use a fresh hit test only for what lies under the finger. Release also deletes the Finger,
 * so no reference to it may be used afterwards.
 */
#include "engine/ui/UiInput.h"

#include "engine/platform/Display.h"
#include "engine/ui/TapLock.h"
#include "engine/ui/TextInput.h"
#include "engine/ui/UiSystem.h"

namespace Engine {
namespace {

// An object counts as below itself. Null gives false, so a tap on nothing is outside every text
// field.
bool IsBelow(const SceneObject* object, const SceneObject& above) {
    while (object && object != &above) object = object->Parent();
    return object != nullptr;
}

}  // namespace

struct UiInput::Finger {
    PointerEvent event;
    std::vector<Ref<SceneObject>> entered;  // from the object under the finger upwards
    Vec3 grip{0};                           // where it came down, as the pressed object sees it
};

// The search starts at the parent, so the giver can't be handed its own drag back. The old target
// gets no OnEndDrag, since Release tells only the one that holds the drag then. If nobody above
// listens, the drag is left without a target.
bool HandDragOn(PointerEvent& event, const SceneObject& from) {
    SceneObject* target = FindListener<IDragListener>(from.Parent());
    event.dragTarget = target;
    if (!target) return false;
    event.isDragging = true;
    event.clickable = nullptr;
    Tell(event.dragTarget, &IDragListener::OnPotentialDrag, event);
    Tell(event.dragTarget, &IDragListener::OnBeginDrag, event);
    Tell(event.dragTarget, &IDragListener::OnDrag, event);
    return true;
}

UiInput::UiInput(UiSystem& ui) : ui_(ui) {}
// Defined here because deleting the fingers needs the full Finger, which the header only declares.
UiInput::~UiInput() = default;

ActionMap* UiInput::FindActionMap(std::string_view name) {
    return name == map_.Name() ? &map_ : nullptr;
}

void UiInput::Process(std::span<const InputEvent> events) {
    wasPressed_ = false;
    // The map may have been switched off since the last frame. The same call after each event
    // catches a listener that switches it off midway.
    ReleaseAllWhenOff();
    for (const InputEvent& event : events) {
        FollowTouches(event);
        if (!map_.Enabled()) continue;
        HandOn(event);
        ReleaseAllWhenOff();
    }
}

void UiInput::HandOn(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Kind::PointerDown:
            Press(event.pointer, event.position, ui_.HitTest(event.position));
            break;
        case InputEvent::Kind::PointerMove:
            if (Finger* finger = FingerOf(event.pointer)) Move(*finger, event.position);
            break;
        case InputEvent::Kind::PointerUp:
            if (Finger* finger = FingerOf(event.pointer)) {
                // The finger may come up at a place no move has told of, so drags and hover catch
                // up first.
                Move(*finger, event.position);
                Release(*finger, false);
            }
            break;
        case InputEvent::Kind::Text:
        case InputEvent::Kind::KeyDown:
            if (TextInput* input = ui_.Focused()) input->Type(event);
            break;
        case InputEvent::Kind::FocusLost:
        case InputEvent::Kind::Pause:
            ReleaseAll();
            break;
        default:
            break;
    }
}

void UiInput::FollowTouches(const InputEvent& event) {
    switch (event.kind) {
        case InputEvent::Kind::PointerDown:
            touches_[event.pointer] = event.position;
            wasPressed_ |= event.pointer == 0;
            break;
        case InputEvent::Kind::PointerMove:
            // A pointer that moves without being down, as a mouse does, is no touch and must not
            // become one.
            if (auto touch = touches_.find(event.pointer); touch != touches_.end())
                touch->second = event.position;
            break;
        case InputEvent::Kind::PointerUp:
            touches_.erase(event.pointer);
            break;
        case InputEvent::Kind::Pause:
        case InputEvent::Kind::FocusLost:
            touches_.clear();
            break;
        default:
            break;
    }
}

UiInput::Finger* UiInput::FingerOf(int pointer) {
    for (auto& finger : fingers_) {
        if (finger->event.pointer == pointer) return finger.get();
    }
    return nullptr;
}

// The loop ends only because Release removes the finger from fingers_.
void UiInput::ReleaseAll() {
    while (!fingers_.empty()) Release(*fingers_.back(), true);
}

void UiInput::ReleaseAllWhenOff() {
    if (!map_.Enabled()) ReleaseAll();
}

void UiInput::PressAgain(SceneObject& target) {
    if (!map_.Enabled()) return;
    // A finger is free if what it holds is gone, inactive or the target itself.
    auto isFree = [&](const Ref<SceneObject>& held) { return !held || held == &target || !held->IsActive(); };
    for (const auto& [pointer, position] : touches_) {
        const Finger* finger = FingerOf(pointer);
        if (finger && !(isFree(finger->event.pressed) && isFree(finger->event.dragTarget))) continue;
        Press(pointer, position, &target);
        return;
    }
}

void UiInput::Press(int pointer, Vec2 position, SceneObject* hit) {
    // A second down without an up between them: the old press ends as cancelled, so there is one
    // Finger per pointer.
    if (Finger* lost = FingerOf(pointer)) Release(*lost, true);
    fingers_.push_back(std::make_unique<Finger>());
    Finger& finger = *fingers_.back();
    PointerEvent& event = finger.event;
    event.pointer = pointer;
    event.position = event.pressPosition = position;
    event.pressTime = ui_.GetWorld().Clock().UnscaledTime();

    TextInput* typing = ui_.Focused();
    if (typing && !IsBelow(hit, typing->Object())) typing->EndEdit();

    Hover(finger, hit);
    // Under a lock the finger is still followed and hovers, but it has pressed nothing, so no
    // click or drag can come of it.
    if (hit && TapLock::Covers(*hit)) return;
    event.pressed = FindListener<IPointerDownListener>(hit);
    event.clickable = FindListener<IPointerClickListener>(hit);
    event.dragTarget = FindListener<IDragListener>(hit);
    // An object that listens only for clicks counts as pressed too, so that the grip holds on to
    // it.
    if (!event.pressed) event.pressed = event.clickable;
    if (event.pressed) finger.grip = event.pressed->GetTransform().PointToLocal(Vec3(position, 0));
    Tell(event.pressed, &IPointerDownListener::OnPointerDown, event);
    Tell(event.dragTarget, &IDragListener::OnPotentialDrag, event);
}

void UiInput::Move(Finger& finger, Vec2 position) {
    PointerEvent& event = finger.event;
    event.delta = position - event.position;
    event.position = position;
    Hover(finger, Under(finger));
    // Hover is brought up to date even for a finger at rest, as things may move beneath it; a drag
    // call needs a real way.
    if (event.delta == Vec2(0) || !event.dragTarget) return;
    if (!event.isDragging) {
        float threshold = event.usesDragThreshold ? DragThreshold() : 0;
        if (glm::distance(position, event.pressPosition) <= threshold) return;
        event.isDragging = true;
        Tell(event.dragTarget, &IDragListener::OnBeginDrag, event);
        // The finger now drags: what it had pressed is released.
        if (event.pressed != event.dragTarget) {
            event.isCancelled = true;
            // Cleared before the call, so Release can't send a second up to the same object.
            Tell(std::exchange(event.pressed, nullptr), &IPointerUpListener::OnPointerUp, event);
            event.isCancelled = false;
            event.clickable = nullptr;
        }
    }
    Tell(event.dragTarget, &IDragListener::OnDrag, event);
}

void UiInput::Release(Finger& finger, bool cancelled) {
    PointerEvent& event = finger.event;
    event.isCancelled = cancelled || (event.pressed && TapLock::Covers(*event.pressed));
    if (event.isCancelled) {
        event.hit = nullptr;
        event.clickable = nullptr;
        // It is on nothing any more, so a press ends as a finger that has slid off.
        Hover(finger, nullptr);
    }
    Tell(event.pressed, &IPointerUpListener::OnPointerUp, event);
    // A click needs the same click listener at both ends. Sliding from a button's icon to its
    // label still counts, sliding to its neighbour doesn't.
    if (event.clickable && FindListener<IPointerClickListener>(event.hit.Get()) == event.clickable.Get()) {
        Tell(event.clickable, &IPointerClickListener::OnPointerClick, event);
    }
    if (event.isDragging) {
        // A cancelled drag has no hit and so no drop, but its target still hears the end.
        Tell(Ref<SceneObject>(FindListener<IDropListener>(event.hit.Get())), &IDropListener::OnDrop, event);
        Tell(event.dragTarget, &IDragListener::OnEndDrag, event);
    }
    Hover(finger, nullptr);
    std::erase_if(fingers_, [&](const auto& item) { return item.get() == &finger; });
}

float UiInput::DragThreshold() const {
    Vec2 scale = ui_.Screen() / Vec2(1080, 1920);
    // The smaller side decides: on 540 by 1920 the scales are 0.5 and 1, and 20 becomes 10 pixels.
    return dragThreshold_ * std::min(scale.x, scale.y);
}

SceneObject* UiInput::Under(const Finger& finger) const {
    const PointerEvent& event = finger.event;
    const bool hasStrayed = glm::distance(event.position, event.pressPosition) > DragThreshold();
    if (hasStrayed || !event.pressed) return ui_.HitTest(event.position);
    // Tests the point that was gripped, wherever it is now: a button that slides 100 up under a
    // resting finger is still hit.
    return ui_.HitTest(Vec2(event.pressed->GetTransform().PointToWorld(finger.grip)));
}

void UiInput::Hover(Finger& finger, SceneObject* object) {
    PointerEvent& event = finger.event;
    // Release clears the hit before it calls this, so with null the entered list tells whether
    // exits are still due.
    if (event.hit == object && (object || finger.entered.empty())) return;
    event.hit = object;
    auto left = std::exchange(finger.entered, {});
    for (SceneObject* above = object; above; above = above->Parent()) finger.entered.push_back(above);
    auto isIn = [](const std::vector<Ref<SceneObject>>& list, const Ref<SceneObject>& item) {
        return std::ranges::find(list, item) != list.end();
    };
    // Parents in both lists hear nothing: from an icon to the button around it only the icon is
    // left.
    for (const Ref<SceneObject>& item : left) {
        if (item && !isIn(finger.entered, item)) Tell(item, &IPointerExitListener::OnPointerExit, event);
    }
    auto entered = finger.entered;
    for (const Ref<SceneObject>& item : entered) {
        if (item && !isIn(left, item)) Tell(item, &IPointerEnterListener::OnPointerEnter, event);
    }
}

}  // namespace Engine
