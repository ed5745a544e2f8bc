/*
 * Works out sizes and places for children, one axis at a time. Measure combines the children's
 * wishes, which SizeOf collects, into the group's own size; Arrange then divides the room the
 * group really has and writes it into the children's rectangles. Widths must be settled before
 * heights are measured, because a grid without fixed columns derives its rows from its width.
 * Changed wishes mark the object and its parent for a later pass, and LayoutNow runs one at once.
 */
#include "engine/ui/Layout.h"

#include <cstring>

#include "engine/ui/LayoutPass.h"

namespace Engine {
namespace {

float Along(Vec2 v, Axis axis) {
    return axis == Axis::X ? v.x : v.y;
}

bool TakesPart(const SceneObject& child) {
    if (!child.ActiveSelf() || child.IsDestroyed() || !child.RectOrNull()) return false;
    const LayoutElement* element = child.Find<LayoutElement>();
    // A disabled element has no say, so its child takes part even if it is set to ignore layout.
    return !element || !element->Enabled() || !element->IgnoresLayout();
}

std::vector<SceneObject*> ChildrenOf(const SceneObject& object, bool reversed = false) {
    std::vector<SceneObject*> children;
    for (SceneObject* child : object.Children()) {
        if (TakesPart(*child)) children.push_back(child);
    }
    if (reversed) std::ranges::reverse(children);
    return children;
}

// Puts a child at a distance from its parent's left or upper edge.
void PlaceAlong(SceneObject& child, Axis axis, float at, float size) {
    RectTransform& rect = child.Rectangle();
    Vec2 min = rect.AnchorMin(), max = rect.AnchorMax(), position = rect.AnchoredPosition(),
         sizes = rect.SizeDelta();
    if (axis == Axis::X) {
        // With both anchors on one edge the size delta is the size itself, and the position is the
        // pivot's: at 10, size 100 and pivot 0.5 give 60. The other axis is written back
        // unchanged.
        min.x = max.x = 0;
        position.x = at + size * rect.Pivot().x;
        sizes.x = size;
    } else {
        min.y = max.y = 1;
        // Anchored to the top with y up, so distances down are negative: at 10, size 100 and pivot
        // 0.5 give -60.
        position.y = -at - size * (1 - rect.Pivot().y);
        sizes.y = size;
    }
    rect.SetAnchors(min, max);
    rect.SetSizeDelta(sizes);
    rect.SetAnchoredPosition(position);
}

float Before(const Edges& padding, Axis axis) {
    return axis == Axis::X ? padding.left : padding.top;
}
float Both(const Edges& padding, Axis axis) {
    return axis == Axis::X ? padding.left + padding.right : padding.top + padding.bottom;
}

// The share of free room that comes before the content.
float ShareBefore(const Arrangement& arrangement, Axis axis) {
    // The alignment's number is halved, so 1 puts half of the free room before the content.
    return static_cast<float>(axis == Axis::X ? static_cast<int>(arrangement.alignX)
                                              : static_cast<int>(arrangement.alignY)) /
           2;
}

// Shares out `room` among the wishes.
std::vector<float> Share(const std::vector<WishedSize>& wishes, float room) {
    float preferred = 0, least = 0;
    for (const WishedSize& wish : wishes) {
        preferred += wish.preferred;
        least += wish.min;
    }
    std::vector<float> sizes;
    if (preferred > room) {
        // Too little room shrinks all by the same share of what lies between minimum and
        // preferred. Wishes of 50 to 100 and 50 to 200 in a room of 200 give (200 - 100) / (300 -
        // 100) = 0.5, so 75 and 125. Below the sum of minimums the share stays 0 and the content
        // overflows; equal sums would divide by zero, hence the 1.
        float share = preferred > least ? std::clamp((room - least) / (preferred - least), 0.0f, 1.0f) : 1;
        for (const WishedSize& wish : wishes) sizes.push_back(glm::mix(wish.min, wish.preferred, share));
        return sizes;
    }
    for (const WishedSize& wish : wishes) sizes.push_back(wish.preferred);
    // One that reaches its maximum leaves the rest to the others.
    for (float free = room - preferred; free > 0.01f;) {
        float shares = 0;
        for (size_t i = 0; i < wishes.size(); ++i)
            shares += sizes[i] < wishes[i].max ? wishes[i].flexible : 0;
        if (shares <= 0) break;
        float given = 0;
        for (size_t i = 0; i < wishes.size(); ++i) {
            if (sizes[i] >= wishes[i].max) continue;
            float more = std::min(free * wishes[i].flexible / shares, wishes[i].max - sizes[i]);
            sizes[i] += more;
            given += more;
        }
        free -= given;
    }
    return sizes;
}

}  // namespace

// Settles a wish in steps: measured content first, then whatever the LayoutElement names over it,
// and the present rectangle if neither gave a size.
WishedSize SizeOf(const SceneObject& object, Axis axis) {
    WishedSize size;
    size.isItsOwn = true;
    const LayoutElement* element = nullptr;
    const auto* fitter = object.Find<ContentSizeFitter>();
    bool fits = fitter && fitter->Enabled() && fitter->Fits(axis);
    for (Component* component : object.Components()) {
        if (!component->Enabled()) continue;
        if (auto* group = dynamic_cast<LayoutGroup*>(component)) {
            // Without a fitter for this axis a group's content doesn't count, and the object keeps
            // the size of its rectangle.
            if (fits) size = {group->SizeAlong(axis)};
        } else if (auto* content = dynamic_cast<ISizedContent*>(component)) {
            size = {{.preferred = content->PreferredAlong(axis)}};
        } else if (auto* found = dynamic_cast<LayoutElement*>(component)) {
            element = found;
        }
    }
    if (element) {
        const LayoutElement::Sizes& own = element->GetSizes();
        auto take = [&](Vec2 named, float& value) {
            // A negative value means not named; zero is a real wish.
            if (Along(named, axis) < 0) return;
            value = Along(named, axis);
            size.isItsOwn = false;
        };
        take(own.min, size.min);
        take(own.preferred, size.preferred);
        take(own.flexible, size.flexible);
        // A maximum alone caps the size but still leaves it the object's own.
        size.max = Along(own.max, axis);
    }
    if (size.isItsOwn) size.min = size.preferred = Along(object.Rectangle().Size(), axis);
    // The minimum wins over a smaller maximum: minimum 100, maximum 80 and preferred 60 give 100.
    size.preferred = std::min(std::max(size.preferred, size.min), std::max(size.max, size.min));
    return size;
}

void LayoutElement::SetSizes(const Sizes& sizes) {
    sizes_ = sizes;
    MarkLayout(Object());
}

void LayoutElement::SetIgnoresLayout(bool ignores) {
    ignoresLayout_ = ignores;
    MarkLayout(Object());
}

void LinearLayout::Measure(Axis axis) {
    LayoutSize total;
    auto children = ChildrenOf(Object());
    for (SceneObject* child : children) {
        WishedSize wish = SizeOf(*child, axis);
        // Sizes add up along the layout's direction; across it the largest child decides.
        if (axis == along_) {
            total.min += wish.min;
            total.preferred += wish.preferred;
            total.flexible += wish.flexible;
        } else if (!arrangement_.stretch || !wish.isItsOwn) {  // a stretched child has no size of its own
            total.min = std::max(total.min, wish.min);
            total.preferred = std::max(total.preferred, wish.preferred);
        }
    }
    float extra = Both(arrangement_.padding, axis);
    // There is one gap fewer than children. The check for none matters, as the unsigned count less
    // one would wrap to a huge number.
    if (axis == along_ && !children.empty())
        extra += arrangement_.spacing * static_cast<float>(children.size() - 1);
    total.min += extra;
    total.preferred += extra;
    size_[static_cast<size_t>(axis)] = total;
}

void LinearLayout::Arrange(Axis axis) {
    auto children = ChildrenOf(Object(), arrangement_.reversed);
    if (children.empty()) return;
    std::vector<WishedSize> wishes;
    for (SceneObject* child : children) wishes.push_back(SizeOf(*child, axis));

    float room = Along(GetRectTransform().Size(), axis) - Both(arrangement_.padding, axis);
    float start = Before(arrangement_.padding, axis);
    float before = ShareBefore(arrangement_, axis);
    if (axis != along_) {
        for (size_t i = 0; i < children.size(); ++i) {
            bool grows = arrangement_.stretch || wishes[i].flexible > 0;
            // A growing child takes the room up to its maximum, but no child goes below its
            // minimum. Stretched in a room of 300 with a maximum of 200 it gets 200, and centring
            // puts 50 before it.
            float size = std::min(grows ? wishes[i].max : wishes[i].preferred, std::max(room, wishes[i].min));
            PlaceAlong(*children[i], axis, start + (room - size) * before, size);
        }
        return;
    }
    float spacing = arrangement_.spacing * static_cast<float>(children.size() - 1);
    std::vector<float> sizes = Share(wishes, room - spacing);
    float used = spacing;
    for (float size : sizes) used += size;
    // Content larger than the room makes this share negative, so a centred row sticks out equally
    // on both sides.
    float at = start + (room - used) * before;
    for (size_t i = 0; i < children.size(); ++i) {
        PlaceAlong(*children[i], axis, at, sizes[i]);
        at += sizes[i] + arrangement_.spacing;
    }
}

int GridLayout::Columns() const {
    if (columns_ > 0) return columns_;
    // The last column needs no gap, so one is added to the room: 320 + 10 over 100 + 10 gives 3
    // columns. The small addition below keeps a rounding error from losing one.
    float room = GetRectTransform().Size().x - Both(arrangement_.padding, Axis::X) + arrangement_.spacing;
    return std::max(static_cast<int>(room / (cell_.x + arrangement_.spacing) + 0.001f), 1);
}

void GridLayout::Measure(Axis axis) {
    auto count = static_cast<int>(ChildrenOf(Object()).size());
    float size = Both(arrangement_.padding, axis);
    if (axis == Axis::X) {
        // Without a fixed number of columns the grid takes any width.
        int columns = std::min(columns_ > 0 ? columns_ : 1, count);
        if (columns > 0)
            size += static_cast<float>(columns) * (cell_.x + arrangement_.spacing) - arrangement_.spacing;
    } else if (count > 0) {
        // Rounds up, so 7 children in 3 columns take 3 rows.
        int rows = (count + Columns() - 1) / Columns();
        size += static_cast<float>(rows) * (cell_.y + arrangement_.spacing) - arrangement_.spacing;
    }
    size_[static_cast<size_t>(axis)] = {.min = size, .preferred = size};
}

void GridLayout::Arrange(Axis axis) {
    auto children = ChildrenOf(Object(), arrangement_.reversed);
    if (children.empty()) return;
    auto count = static_cast<int>(children.size());
    // Fewer children than columns shrink the block, so alignment centres the cells that are really
    // filled.
    int columns = std::min(Columns(), count);
    int lines = axis == Axis::X ? columns : (count + columns - 1) / columns;
    float cell = Along(cell_, axis);
    float step = cell + (axis == Axis::X ? arrangement_.spacing : arrangement_.spacing);
    // The block is its cells with the gaps between them: 3 lines of 100 with spacing 10 take 330 -
    // 110 + 100 = 320.
    float free = Along(GetRectTransform().Size(), axis) - Both(arrangement_.padding, axis) -
                 (step * static_cast<float>(lines) - step + cell);
    float start = Before(arrangement_.padding, axis) + free * ShareBefore(arrangement_, axis);
    for (int i = 0; i < count; ++i) {
        // Fills row by row: with 3 columns, index 4 lands in column 1 of row 1, counted from 0.
        int line = axis == Axis::X ? i % columns : i / columns;
        PlaceAlong(*children[static_cast<size_t>(i)], axis, start + step * static_cast<float>(line), cell);
    }
}

void ContentSizeFitter::Arrange(Axis axis) {
    if (!Fits(axis)) return;
    // SizeOf finds this very fitter on the object, which is what makes a group's content count
    // here.
    WishedSize wish = SizeOf(Object(), axis);
    RectTransform& rect = GetRectTransform();
    if (axis == Axis::X) {
        rect.SetWidth(wish.preferred);
    } else {
        rect.SetHeight(wish.preferred);
    }
}

void LayoutNow(SceneObject& object) {
    LayoutPass::RunBelow(LayoutPass::RootOf(object));
}

void MarkLayout(SceneObject& object) {
    LayoutPass::MarkOld(object);
    // The parent's layout depends on this object's wishes, so it is out of date as well.
    if (SceneObject* parent = object.Parent()) LayoutPass::MarkOld(*parent);
    ++object.GetWorld().Changes().content;
}

}  // namespace Engine
