/*
 * Keeps local values as the truth and derives world matrices and rectangle sizes from them when
 * they are read. A setter stores its value and marks the object and what stands below it as old; a
 * read climbs to the parents, brings them up to date and then computes its own result. Both
 * marking walks stop at what is already old, which holds only because a current value never
 * depends on an old one above it.
 */
#include "engine/scene/Transform.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/scene/World.h"

namespace Engine {
namespace {

// A scale of zero has no way back; the nearest thing to it has.
float NotZero(float value) {
    // Anything nearer to zero than 1e-9, of either sign, becomes +1e-9, so dividing by it gives a
    // huge number, not infinity or NaN.
    return std::abs(value) < 1e-9f ? 1e-9f : value;
}
Vec3 NotZero(Vec3 v) {
    return {NotZero(v.x), NotZero(v.y), NotZero(v.z)};
}

}  // namespace

Transform* Transform::Parent() const {
    SceneObject* parent = object_.Parent();
    return parent ? &parent->GetTransform() : nullptr;
}

// The version rises once between two reads of the world matrix, however many values are set
// meanwhile; compare it for a difference, and don't count changes with it.
void Transform::MarkMoved() {
    if (worldIsOld_) return;  // then everything below is old too
    worldIsOld_ = true;
    ++version_;
    if (object_.RectOrNull()) ++object_.GetWorld().Changes().place;
    if (object_.hearsMoves_) {
        // The size is read anew each round, so the walk stays valid if OnMoved adds a component.
        for (size_t i = 0; i < object_.components_.size(); ++i) object_.components_[i]->OnMoved();
    }
    for (SceneObject* child : object_.Children()) child->GetTransform().MarkMoved();
}

Vec3 Transform::LocalPosition() const {
    return ComputeLocalPosition();
}

void Transform::SetLocalPosition(Vec3 position) {
    StoreLocalPosition(position);
    MarkMoved();
}
void Transform::SetLocalRotation(Quat rotation) {
    if (rotation == localRotation_) return;
    localRotation_ = rotation;
    MarkMoved();
}
void Transform::SetLocalScale(Vec3 scale) {
    if (scale == localScale_) return;
    localScale_ = scale;
    MarkMoved();
}

const Mat4& Transform::ToWorld() const {
    if (worldIsOld_) {
        // Parents first: a clean transform never has an old one above it.
        const Transform* parent = Parent();
        Mat4 local = glm::mat4_cast(localRotation_);
        for (int i = 0; i < 3; ++i) local[i] *= localScale_[i];
        local[3] = Vec4(ComputeLocalPosition(), 1);
        toWorld_ = parent ? parent->ToWorld() * local : local;
        worldIsOld_ = false;
    }
    return toWorld_;
}

Quat Transform::Rotation() const {
    const Transform* parent = Parent();
    return parent ? parent->Rotation() * localRotation_ : localRotation_;
}

Vec3 Transform::Scale() const {
    const Transform* parent = Parent();
    return parent ? parent->Scale() * localScale_ : localScale_;
}

Vec3 Transform::PointToLocal(Vec3 world) const {
    const Transform* parent = Parent();
    Vec3 p = parent ? parent->PointToLocal(world) : world;
    // Undoes ToWorld in reverse: move, turn, scale. With a position of (1, 0, 0), 90 degrees about
    // y and a scale of 2, (3, 0, 0) becomes (2, 0, 0), then (0, 0, 2), then (0, 0, 1).
    return glm::inverse(localRotation_) * (p - ComputeLocalPosition()) / NotZero(localScale_);
}

void Transform::SetPosition(Vec3 position) {
    const Transform* parent = Parent();
    SetLocalPosition(parent ? parent->PointToLocal(position) : position);
}

void Transform::SetRotation(Quat rotation) {
    const Transform* parent = Parent();
    SetLocalRotation(parent ? glm::inverse(parent->Rotation()) * rotation : rotation);
}

// Stores both values before marking, so that OnMoved comes once and sees the finished pose.
void Transform::SetPose(Vec3 position, Quat rotation) {
    const Transform* parent = Parent();
    StoreLocalPosition(parent ? parent->PointToLocal(position) : position);
    localRotation_ = parent ? glm::inverse(parent->Rotation()) * rotation : rotation;
    MarkMoved();
}

// Without a rectangle above, this is empty: the anchors then add nothing and the size is the size
// delta.
Rect RectTransform::ParentRect() const {
    const SceneObject* parent = object_.Parent();
    const RectTransform* rect = parent ? parent->RectOrNull() : nullptr;
    return rect ? rect->GetRect() : Rect{};
}

Vec2 RectTransform::Size() const {
    if (sizeIsOld_) {
        size_ = ParentRect().size * (anchorMax_ - anchorMin_) + sizeDelta_;
        sizeIsOld_ = false;
    }
    return size_;
}

Rect RectTransform::GetRect() const {
    Vec2 size = Size();
    return {-pivot_ * size, size};
}

// With a parent from (0, 0) to (200, 100), anchors (0, 0.5) and (1, 0.5) and a pivot of (0.5, 0),
// the share is (0.5, 0.5) and the point (100, 50).
Vec2 RectTransform::AnchorPoint() const {
    Rect parent = ParentRect();
    return parent.min + parent.size * glm::mix(anchorMin_, anchorMax_, pivot_);
}

Vec3 RectTransform::ComputeLocalPosition() const {
    return Vec3(AnchorPoint() + anchoredPosition_, depth_);
}

void RectTransform::StoreLocalPosition(Vec3 position) {
    anchoredPosition_ = Vec2(position) - AnchorPoint();
    depth_ = position.z;
}

// The parent is told one level up, for its layout. A child whose size is already old is skipped,
// as its own rectangles were marked with it.
void RectTransform::MarkResized() {
    sizeIsOld_ = hasChangedInside_ = true;
    ++object_.GetWorld().Changes().size;
    SceneObject* parent = object_.Parent();
    if (parent && parent->RectOrNull()) parent->RectOrNull()->hasChangedInside_ = true;
    MarkMoved();
    // What is anchored here moves and grows along.
    for (SceneObject* child : object_.Children()) {
        if (RectTransform* rect = child->RectOrNull(); rect && !rect->sizeIsOld_) rect->MarkResized();
    }
}

void RectTransform::SetAnchors(Vec2 min, Vec2 max) {
    if (min == anchorMin_ && max == anchorMax_) return;
    anchorMin_ = min;
    anchorMax_ = max;
    MarkResized();
}
void RectTransform::SetPivot(Vec2 pivot) {
    if (pivot == pivot_) return;
    pivot_ = pivot;
    MarkResized();
}
void RectTransform::SetAnchoredPosition(Vec2 position) {
    if (position == anchoredPosition_) return;
    anchoredPosition_ = position;
    MarkMoved();
}
void RectTransform::SetSizeDelta(Vec2 size) {
    if (size == sizeDelta_) return;
    sizeDelta_ = size;
    MarkResized();
}
// Offsets (10, -5) and (-10, 15) with a pivot of (0.5, 0) give a size delta of (-20, 20) and an
// anchored position of (0, -5).
void RectTransform::SetOffsets(Vec2 min, Vec2 max) {
    sizeDelta_ = max - min;
    anchoredPosition_ = min + sizeDelta_ * pivot_;
    MarkResized();
}
// Fits the parent's present size; between spread anchors the rectangle still grows when the parent
// does.
void RectTransform::SetSize(Vec2 size) {
    SetSizeDelta(size - ParentRect().size * (anchorMax_ - anchorMin_));
}

void RectTransform::Fill() {
    anchorMin_ = Vec2(0);
    anchorMax_ = Vec2(1);
    SetOffsets(Vec2(0), Vec2(0));
}

std::array<Vec3, 4> RectTransform::WorldCorners() const {
    Rect r = GetRect();
    Vec2 max = r.Max();
    return {PointToWorld({r.min, 0}), PointToWorld({r.min.x, max.y, 0}), PointToWorld({max, 0}),
            PointToWorld({max.x, r.min.y, 0})};
}

Rect RectTransform::WorldRect() const {
    auto corners = WorldCorners();
    Vec2 min(corners[0]), max(corners[0]);
    for (const Vec3& corner : corners) {
        min = glm::min(min, Vec2(corner));
        max = glm::max(max, Vec2(corner));
    }
    return {min, max - min};
}

}  // namespace Engine
