// Where a scene object stands: position, rotation and scale below its parent, and the same in the world. The
// maths is immediate: set a value, read a world position in the next line. Nothing is computed until it is
// read.
//
// A RectTransform is a rectangle of the interface. Its anchors are shares of the parent's rectangle, its
// pivot a share of its own; y points up. The pivot is the object's position.
#pragma once

#include <array>
#include <cstdint>

#include "engine/base/Math.h"

namespace Engine {

class SceneObject;
class RectTransform;

class Transform {
public:
    explicit Transform(SceneObject& object) : object_(object) {}
    Transform(const Transform&) = delete;
    Transform& operator=(const Transform&) = delete;
    virtual ~Transform() = default;

    SceneObject& Object() const { return object_; }
    Transform* Parent() const;

    Vec3 LocalPosition() const;
    Quat LocalRotation() const { return localRotation_; }
    Vec3 LocalScale() const { return localScale_; }
    Vec3 LocalEuler() const { return ToEuler(localRotation_); }
    void SetLocalPosition(Vec3 position);
    void SetLocalRotation(Quat rotation);
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale(Vec3(scale)); }
    void SetLocalEuler(Vec3 degrees) { SetLocalRotation(FromEuler(degrees)); }

    Vec3 Position() const { return Vec3(ToWorld()[3]); }
    Quat Rotation() const;
    // The scale in the world, exact as long as no parent is both turned and unevenly scaled.
    Vec3 Scale() const;
    void SetPosition(Vec3 position);
    void SetRotation(Quat rotation);
    void SetPose(Vec3 position, Quat rotation);
    void SetEuler(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
    Vec3 Euler() const { return ToEuler(Rotation()); }

    const Mat4& ToWorld() const;
    Vec3 PointToWorld(Vec3 local) const { return Vec3(ToWorld() * Vec4(local, 1)); }
    Vec3 PointToLocal(Vec3 world) const;
    Vec3 Right() const { return Rotation() * Vec3(1, 0, 0); }
    Vec3 Up() const { return Rotation() * Vec3(0, 1, 0); }
    Vec3 Forward() const { return Rotation() * Vec3(0, 0, 1); }

    // Rises with every change of the place in the world, also one that comes from a parent.
    uint32_t Version() const { return version_; }

protected:
    friend class SceneObject;
    friend class RectTransform;
    // Where the pivot stands below the parent; a rectangle works it out of its anchors.
    virtual Vec3 ComputeLocalPosition() const { return localPosition_; }
    virtual void StoreLocalPosition(Vec3 position) { localPosition_ = position; }
    virtual void OnParentChanged() {}
    void MarkMoved();

    SceneObject& object_;
    Vec3 localPosition_{0};
    Quat localRotation_ = NoRotation;
    Vec3 localScale_{1};
    uint32_t version_ = 1;
    mutable bool worldIsOld_ = true;
    mutable Mat4 toWorld_{1};
};

class RectTransform final : public Transform {
public:
    using Transform::Transform;

    // The rectangle in its own space, the pivot at (0, 0).
    Rect GetRect() const;
    Vec2 Size() const;

    Vec2 AnchorMin() const { return anchorMin_; }
    Vec2 AnchorMax() const { return anchorMax_; }
    Vec2 Pivot() const { return pivot_; }
    // From the anchors' point (taken at the pivot's share) to the pivot.
    Vec2 AnchoredPosition() const { return anchoredPosition_; }
    // How much larger than the rectangle between the anchors.
    Vec2 SizeDelta() const { return sizeDelta_; }
    // The lower left corner from the lower left anchor, the upper right corner from the upper right one.
    Vec2 OffsetMin() const { return anchoredPosition_ - sizeDelta_ * pivot_; }
    Vec2 OffsetMax() const { return anchoredPosition_ + sizeDelta_ * (Vec2(1) - pivot_); }

    void SetAnchors(Vec2 min, Vec2 max);
    void SetPivot(Vec2 pivot);
    void SetAnchoredPosition(Vec2 position);
    void SetSizeDelta(Vec2 size);
    void SetOffsets(Vec2 min, Vec2 max);
    // Makes the rectangle that large, with any anchors.
    void SetSize(Vec2 size);
    void SetWidth(float width) { SetSize({width, Size().y}); }
    void SetHeight(float height) { SetSize({Size().x, height}); }
    // Anchors at the parent's corners and no offsets: as large as the parent.
    void Fill();

    // Whether its size, its children or their sizes have changed since ForgetChangesInside; for layout
    // groups.
    bool HasChangedInside() const { return hasChangedInside_; }
    void ForgetChangesInside() {
        Size();  // one that is read is marked again when it changes
        hasChangedInside_ = false;
    }

    // Lower left, upper left, upper right, lower right, in the world.
    std::array<Vec3, 4> WorldCorners() const;
    // The box around the corners; the interface's world is the screen, in pixels from the lower left.
    Rect WorldRect() const;

private:
    friend class SceneObject;
    Vec3 ComputeLocalPosition() const override;
    void StoreLocalPosition(Vec3 position) override;
    void OnParentChanged() override { MarkResized(); }
    Rect ParentRect() const;
    Vec2 AnchorPoint() const;
    void MarkResized();

    Vec2 anchorMin_{0.5f};
    Vec2 anchorMax_{0.5f};
    Vec2 pivot_{0.5f};
    Vec2 anchoredPosition_{0};
    Vec2 sizeDelta_{100};
    float depth_ = 0;
    bool hasChangedInside_ = true;
    mutable bool sizeIsOld_ = true;
    mutable Vec2 size_{0};
};

}  // namespace Engine
