// Rectangles that arrange themselves. A group gives its active children places. It gives a size only to those
// that ask for one: texts, objects with a LayoutElement, and groups with a ContentSizeFitter. All others
// keep theirs.
//
//     SceneObject& list = tray.AddChild("List");
//     list.Add<VerticalLayout>(Arrangement{.padding = 56, .spacing = 24});
//     list.Add<ContentSizeFitter>(false, true);     // as high as its rows
//
// UiSystem lays out once a frame what has changed. LayoutNow does it at once, also without being shown, for
// code that reads a size in its next line.
#pragma once

#include <array>
#include <limits>

#include "engine/ui/LayoutSize.h"
#include "engine/ui/UiPart.h"
#include "engine/ui/paint/Painter.h"

namespace Engine {

// Lays out an object, what is below it, and the groups above whose sizes depend on it.
void LayoutNow(SceneObject& object);

// Sizes along one axis. Room that is left goes to the flexible ones by their share, up to their maximum;
// where room is short, all shrink towards their minimum.
struct LayoutSize {
    float min = 0;
    float preferred = 0;
    float flexible = 0;
    float max = std::numeric_limits<float>::infinity();
};

// An object's own wishes; what it does not name comes from its content.
class LayoutElement final : public UiPart {
public:
    static constexpr float Unset = -1;
    struct Sizes {
        Vec2 min{Unset};
        Vec2 preferred{Unset};
        Vec2 flexible{Unset};
        Vec2 max{std::numeric_limits<float>::infinity()};
    };

    LayoutElement() : UiPart(Role::Size) {}
    explicit LayoutElement(const Sizes& sizes) : UiPart(Role::Size), sizes_(sizes) {}

    const Sizes& GetSizes() const { return sizes_; }
    void SetSizes(const Sizes& sizes);
    // The group above leaves the object where it is.
    bool IgnoresLayout() const { return ignoresLayout_; }
    void SetIgnoresLayout(bool ignores);

    void OnEnabled() override { MarkLayout(Object()); }
    void OnDisabled() override { MarkLayout(Object()); }

private:
    Sizes sizes_;
    bool ignoresLayout_ = false;
};

struct Arrangement {
    Edges padding = {};
    float spacing = 0;
    // Where children stand when there is more room than they need.
    AlignX alignX = AlignX::Center;
    AlignY alignY = AlignY::Middle;
    // Across the line, children grow to the group's whole width (or height).
    bool stretch = false;
    bool reversed = false;
};

// What a layout group would give an object along one axis if it had room enough.
struct WishedSize : LayoutSize {
    bool isItsOwn = false;  // no size is asked for: it keeps the one it has
};
WishedSize SizeOf(const SceneObject& object, Axis axis);

// The base of what sets sizes and places below its object, or the object's own size.
class LayoutController : public UiPart {
public:
    LayoutController() : UiPart(Role::Layout) {}

protected:
    friend class LayoutPass;

    // First Measure along X, children first; then Arrange, parents first; then the same along Y. What sets
    // the object's own size comes before what arranges the children in it.
    virtual void Measure(Axis axis) { (void)axis; }
    virtual void Arrange(Axis axis) = 0;
    virtual bool SetsOwnSize() const { return true; }

private:
    bool isOld_ = true;  // its content wishes another size
};

class LayoutGroup : public LayoutController {
public:
    // What the content needs, padding included.
    LayoutSize SizeAlong(Axis axis) const { return size_[static_cast<size_t>(axis)]; }

protected:
    explicit LayoutGroup(const Arrangement& arrangement) : arrangement_(arrangement) {}
    bool SetsOwnSize() const override { return false; }

    Arrangement arrangement_;
    std::array<LayoutSize, 2> size_;
};

class LinearLayout : public LayoutGroup {
protected:
    LinearLayout(Axis along, const Arrangement& arrangement) : LayoutGroup(arrangement), along_(along) {}

private:
    void Measure(Axis axis) override;
    void Arrange(Axis axis) override;

    Axis along_;
};

class HorizontalLayout final : public LinearLayout {
public:
    explicit HorizontalLayout(const Arrangement& arrangement = {}) : LinearLayout(Axis::X, arrangement) {}
};

class VerticalLayout final : public LinearLayout {
public:
    explicit VerticalLayout(const Arrangement& arrangement = {}) : LinearLayout(Axis::Y, arrangement) {}
};

// Rows of equal cells, filled from the upper left.
class GridLayout final : public LayoutGroup {
public:
    // As many columns as fit the width, unless their number is given.
    explicit GridLayout(Vec2 cell, const Arrangement& arrangement = {}, int columns = 0)
        : LayoutGroup(arrangement), cell_(cell), columns_(columns) {}

private:
    void Measure(Axis axis) override;
    void Arrange(Axis axis) override;
    int Columns() const;

    Vec2 cell_;
    int columns_;
};

// Makes its own rectangle as large as what it holds: a group's children or a text.
class ContentSizeFitter final : public LayoutController {
public:
    explicit ContentSizeFitter(bool width = true, bool height = true) : fits_{width, height} {}

    bool Fits(Axis axis) const { return fits_[static_cast<size_t>(axis)]; }

private:
    void Arrange(Axis axis) override;

    std::array<bool, 2> fits_;
};

}  // namespace Engine
