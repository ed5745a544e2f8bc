#include "engine/ui/UiSystem.h"

#include "engine/base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutPass.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/TextInput.h"

namespace Engine {
namespace {

// Sizes that keep chasing each other are left after that many rounds.
constexpr int MostLayoutRounds = 8;

// Where an object stands in the tree: sibling indexes from the top.
std::vector<int> TreePlace(const SceneObject& object) {
    std::vector<int> place;
    for (const SceneObject* above = &object; above->Parent(); above = above->Parent())
        place.push_back(above->SiblingIndex());
    std::ranges::reverse(place);
    return place;
}

// From a recording, y down from the upper left corner, to the screen.
Affine PlaceOf(const RectTransform& rect) {
    const Mat4& world = rect.ToWorld();
    Rect own = rect.GetRect();
    return {Vec2(world[0]), -Vec2(world[1]), Vec2(world * Vec4(own.min.x, own.Max().y, 0, 1))};
}

bool SameClip(const Clip& a, const Clip& b) {
    return a.min == b.min && a.max == b.max && a.soft == b.soft;
}

}  // namespace

UiSystem::UiSystem(World& world, const Font& font) : world_(world), font_(font) {}
UiSystem::~UiSystem() = default;

void UiSystem::SetScreen(Vec2 size, const Rect& safeArea) {
    if (screen_ == size && safeArea_ == safeArea) return;
    screen_ = size;
    safeArea_ = safeArea;
    isPictureNew_ = true;
    for (Canvas* canvas : canvases_) canvas->FitScreen();
}

TextInput* UiSystem::Focused() const {
    return focused_.Get();
}
void UiSystem::SetFocused(TextInput* input) {
    focused_ = input;
}

void UiSystem::Layout() {
    LayOutChanges();
    OnBeforeRender.Raise();
    LayOutChanges();
}

void UiSystem::LayOutChanges() {
    auto isLaidOut = [&] {
        const RectChanges& now = world_.Changes();
        return now.order == laidOut_.order && now.size == laidOut_.size && now.content == laidOut_.content;
    };
    for (int round = 0; round < MostLayoutRounds && !isLaidOut(); ++round) {
        Refresh();
        laidOut_ = world_.Changes();
        // Parents come first, so that what stands in them meets its new size.
        for (LayoutController* controller : layouts_) {
            if (LayoutPass::IsOld(*controller)) LayoutPass::Run(LayoutPass::RootOf(controller->Object()));
        }
    }
}

void UiSystem::Refresh() {
    if (listedOrder_ == world_.Changes().order) return;
    ListParts();
    listedOrder_ = world_.Changes().order;
    isPictureNew_ = true;
}

void UiSystem::ListParts() {
    frames_.assign(1, {});
    elements_.clear();
    layouts_.clear();
    std::vector<std::tuple<int, std::vector<int>, Canvas*>> canvases;
    for (Canvas* canvas : canvases_) {
        if (!canvas->Object().IsDestroyed())
            canvases.emplace_back(canvas->SortingOrder(), TreePlace(canvas->Object()), canvas);
    }
    std::ranges::sort(canvases);
    for (const auto& [order, place, canvas] : canvases) {
        ListBelow(canvas->Object(), ListFramesAbove(canvas->Object().Parent()));
    }
}

size_t UiSystem::ListFramesAbove(const SceneObject* object) {
    if (!object) return 0;
    size_t frame = ListFramesAbove(object->Parent());
    for (Component* component : object->Components()) {
        auto* part = dynamic_cast<UiPart*>(component);
        if (part && part->IsActiveAndEnabled()) frame = AddFrame(*part, frame);
    }
    return frame;
}

size_t UiSystem::AddFrame(const UiPart& part, size_t parent) {
    if (part.GetRole() == UiPart::Role::Group) {
        frames_.push_back({.parent = parent, .group = static_cast<const CanvasGroup*>(&part)});
    } else if (part.GetRole() == UiPart::Role::Mask) {
        frames_.push_back({.parent = parent, .mask = static_cast<const RectMask*>(&part)});
    } else {
        return parent;
    }
    return frames_.size() - 1;
}

void UiSystem::ListBelow(const SceneObject& object, size_t frame) {
    // A group fades its own object too, a mask only cuts what lies below.
    size_t below = frame;
    size_t firstElement = elements_.size();
    const UiPart* mask = nullptr;
    for (Component* component : object.Components()) {
        auto* part = dynamic_cast<UiPart*>(component);
        if (!part || !part->IsActiveAndEnabled()) continue;
        switch (part->GetRole()) {
            case UiPart::Role::Group:
                below = AddFrame(*part, below);
                break;
            case UiPart::Role::Mask:
                mask = part;
                break;
            case UiPart::Role::Graphic:
                elements_.push_back({static_cast<Graphic*>(part), object.RectOrNull(), frame});
                break;
            case UiPart::Role::Layout:
                layouts_.push_back(static_cast<LayoutController*>(part));
                break;
            case UiPart::Role::Canvas:
            case UiPart::Role::Size:
                break;
        }
    }
    for (size_t i = firstElement; i < elements_.size(); ++i) elements_[i].frame = below;
    if (mask) below = AddFrame(*mask, below);

    for (const SceneObject* child : object.Children()) {
        if (!child->IsActive() || child->IsDestroyed()) continue;
        const Canvas* canvas = child->Find<Canvas>();
        bool hasOwnTurn = canvas && (canvas->IsActiveAndEnabled() || !canvas->Enabled());
        if (!hasOwnTurn) ListBelow(*child, below);
    }
}

void UiSystem::RefreshFrames() {
    for (Frame& frame : std::span(frames_).subspan(1)) {
        const Frame& above = frames_[frame.parent];
        float opacity = above.opacity;
        Clip clip = above.clip;
        frame.catchesTaps = above.catchesTaps;
        if (frame.group) {
            opacity *= frame.group->Alpha();
            frame.catchesTaps = frame.catchesTaps && frame.group->BlocksRaycasts();
        } else {
            Vec2 scale(frame.mask->GetTransform().Scale());
            clip = clip.And(Clip::To(frame.mask->VisibleRect(), frame.mask->Softness() * scale));
        }
        if (opacity == frame.opacity && SameClip(clip, frame.clip)) continue;
        frame.opacity = opacity;
        frame.clip = clip;
        frame.hasChanged = true;
    }
}

DisplayList& UiSystem::Compose() {
    Refresh();
    if (!isPictureNew_ && shown_ == world_.Changes()) return picture_;
    RefreshFrames();
    if (isPictureNew_ || !ShowChanges()) ShowAll();
    for (Frame& frame : frames_) frame.hasChanged = false;
    isPictureNew_ = false;
    shown_ = world_.Changes();
    return picture_;
}

std::pair<const Recording*, Placement> UiSystem::Show(Element& element) {
    // What can't be seen is not painted, and takes no room in the picture.
    static const Recording nothing;
    const Frame& frame = frames_[element.frame];
    if (frame.opacity <= 0) return {&nothing, {}};

    Graphic& graphic = *element.graphic;
    float opacity = frame.opacity * graphic.Alpha();
    element.version = element.rect->Version();
    graphic.looksChanged_ = false;
    if (opacity <= 0) return {&nothing, {}};

    Placement placement{PlaceOf(*element.rect), opacity, frame.clip};
    Vec2 size = element.rect->Size();
    if (std::exchange(graphic.isOld_, false) || graphic.paintedSize_ != size) {
        graphic.paintedSize_ = size;
        Painter painter(graphic.recording_);
        try {
            graphic.Paint(painter, {{0, 0}, size});
        } catch (...) {
            Log::Exception("[UI] painting '" + graphic.Object().Path() + "' failed",
                           std::current_exception());
        }
    }
    return {&graphic.recording_, placement};
}

bool UiSystem::ShowChanges() {
    for (Element& element : elements_) {
        const Frame& frame = frames_[element.frame];
        if (!frame.hasChanged && (frame.opacity <= 0 || (!element.graphic->looksChanged_ &&
                                                         element.version == element.rect->Version()))) {
            continue;
        }
        auto [recording, placement] = Show(element);
        if (!picture_.Update(element.entry, *recording, placement)) return false;
    }
    return true;
}

void UiSystem::ShowAll() {
    picture_.Begin(screen_);
    for (Element& element : elements_) {
        auto [recording, placement] = Show(element);
        element.entry = picture_.Add(*recording, placement);
    }
}

SceneObject* UiSystem::HitTest(Vec2 point) {
    Refresh();
    RefreshFrames();
    for (size_t i = elements_.size(); i-- > 0;) {
        const Element& element = elements_[i];
        const Frame& frame = frames_[element.frame];
        if (!element.graphic->RaycastTarget() || !frame.catchesTaps || !frame.clip.Shows({point, {0, 0}}))
            continue;
        if (element.graphic->IsHit(point)) return &element.graphic->Object();
    }
    return nullptr;
}

}  // namespace Engine
