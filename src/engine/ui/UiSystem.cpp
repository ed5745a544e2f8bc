#include "engine/ui/UiSystem.h"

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
    OnBeforeRender.Raise();
}

void UiSystem::Refresh() {
    if (listedOrder_ == world_.Changes().order) return;
    ListParts();
    listedOrder_ = world_.Changes().order;
    isPictureNew_ = true;
}

void UiSystem::ListParts() {
    frames_.clear();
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

int UiSystem::ListFramesAbove(const SceneObject* object) {
    if (!object) return -1;
    int frame = ListFramesAbove(object->Parent());
    for (Component* component : object->Components()) {
        auto* part = dynamic_cast<UiPart*>(component);
        if (part && part->IsActiveAndEnabled()) frame = AddFrame(*part, frame);
    }
    return frame;
}

int UiSystem::AddFrame(const UiPart& part, int parent) {
    if (part.GetRole() == UiPart::Role::Group) {
        frames_.push_back({.parent = parent, .group = static_cast<const CanvasGroup*>(&part)});
    } else if (part.GetRole() == UiPart::Role::Mask) {
        frames_.push_back({.parent = parent, .mask = static_cast<const RectMask*>(&part)});
    } else {
        return parent;
    }
    return static_cast<int>(frames_.size()) - 1;
}

void UiSystem::ListBelow(const SceneObject& object, int frame) {
    // A group fades its own object too, a mask only cuts what lies below.
    int below = frame;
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
                elements_.push_back({.graphic = static_cast<Graphic*>(part), .frame = frame});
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
    for (Frame& frame : frames_) {
        Frame above = frame.parent >= 0 ? frames_[static_cast<size_t>(frame.parent)] : Frame{};
        frame.opacity = above.opacity;
        frame.clip = above.clip;
        frame.catchesTaps = above.catchesTaps;
        if (frame.group) {
            frame.opacity *= frame.group->Alpha();
            frame.catchesTaps = frame.catchesTaps && frame.group->BlocksRaycasts();
        } else {
            Vec2 scale = Vec2(frame.mask->GetTransform().Scale());
            frame.clip = frame.clip.And(Clip::To(frame.mask->VisibleRect(), frame.mask->Softness() * scale));
        }
    }
}

DisplayList& UiSystem::Compose() {
    Refresh();
    if (!isPictureNew_ && shown_ == world_.Changes()) return picture_;
    RefreshFrames();
    if (isPictureNew_ || !ShowChanges()) ShowAll();
    isPictureNew_ = false;
    shown_ = world_.Changes();
    return picture_;
}

const Recording& UiSystem::RecordingOf(Element& element, float opacity) {
    // What can't be seen is not painted, and takes no room in the picture.
    static const Recording nothing;
    if (opacity <= 0) return nothing;
    Graphic& graphic = *element.graphic;
    Vec2 size = graphic.GetRectTransform().Size();
    if (graphic.isOld_ || graphic.paintedSize_ != size) {
        graphic.isOld_ = false;
        graphic.paintedSize_ = size;
        Painter painter(graphic.recording_);
        graphic.Paint(painter, {{0, 0}, size});
    }
    return graphic.recording_;
}

bool UiSystem::ShowChanges() {
    for (Element& element : elements_) {
        const Graphic& graphic = *element.graphic;
        const RectTransform& rect = graphic.GetRectTransform();
        auto [opacity, clip] = LookOf(element);
        bool hasChanged = graphic.isOld_ || element.version != rect.Version() || element.opacity != opacity ||
                          !SameClip(element.clip, clip);
        if (!hasChanged) continue;
        const Recording& recording = RecordingOf(element, opacity);
        if (!picture_.Update(element.entry, recording, {PlaceOf(rect), opacity, clip})) return false;
        element.version = rect.Version();
        element.opacity = opacity;
        element.clip = clip;
    }
    return true;
}

void UiSystem::ShowAll() {
    picture_.Begin(screen_);
    for (Element& element : elements_) {
        const RectTransform& rect = element.graphic->GetRectTransform();
        auto [opacity, clip] = LookOf(element);
        element.entry = picture_.Add(RecordingOf(element, opacity), {PlaceOf(rect), opacity, clip});
        element.version = rect.Version();
        element.opacity = opacity;
        element.clip = clip;
    }
}

std::pair<float, Clip> UiSystem::LookOf(const Element& element) const {
    float alpha = element.graphic->Alpha();
    if (element.frame < 0) return {alpha, {}};
    const Frame& frame = frames_[static_cast<size_t>(element.frame)];
    return {alpha * frame.opacity, frame.clip};
}

SceneObject* UiSystem::HitTest(Vec2 point) {
    Refresh();
    RefreshFrames();
    for (size_t i = elements_.size(); i-- > 0;) {
        const Element& element = elements_[i];
        if (!element.graphic->RaycastTarget()) continue;
        if (element.frame >= 0) {
            const Frame& frame = frames_[static_cast<size_t>(element.frame)];
            if (!frame.catchesTaps || !frame.clip.Shows({point, {0, 0}})) continue;
        }
        if (element.graphic->IsHit(point)) return &element.graphic->Object();
    }
    return nullptr;
}

}  // namespace Engine
