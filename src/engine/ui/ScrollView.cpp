#include "engine/ui/ScrollView.h"

#include "engine/scene/World.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Place.h"
#include "engine/ui/RectMask.h"

namespace Engine {
namespace {

constexpr float SpeedKeptInASecond = 0.135f;
constexpr float SlowestSpeed = 5;
constexpr float SpringRate = 14;  // the content is back within its ends after about 0.3 s
constexpr float LongestStep = 0.1f;
constexpr float Hair = 0.01f;  // rounding is no gap

// How far a pull beyond the end really moves: less and less, never as much as the viewport.
float Stretched(float pull, float viewport) {
    return viewport <= 0 ? 0
                         : std::copysign((1 - 1 / (std::abs(pull) * 0.55f / viewport + 1)) * viewport, pull);
}

}  // namespace

RectTransform& ScrollView::Viewport() const {
    return GetRectTransform();
}

ScrollView::Reach ScrollView::GetReach() const {
    const RectTransform& viewport = Viewport();
    const RectTransform& content = Content();
    Rect view = viewport.GetRect();
    Rect own = content.GetRect();
    Vec2 min(viewport.PointToLocal(content.PointToWorld(Vec3(own.min, 0))));
    Vec2 max(viewport.PointToLocal(content.PointToWorld(Vec3(own.Max(), 0))));
    Reach reach{.free = max - min - view.size, .back = Vec2(0)};
    // Content that is smaller rests where its pivot says.
    Vec2 spare = glm::max(-reach.free, Vec2(0));
    min -= spare * content.Pivot();
    max += spare * (Vec2(1) - content.Pivot());
    for (int i = 0; i < 2; ++i) {
        if (min[i] > view.min[i] + Hair) reach.back[i] = view.min[i] - min[i];
        if (max[i] < view.Max()[i] - Hair) reach.back[i] = view.Max()[i] - max[i];
    }
    reach.back *= axes_;
    return reach;
}

void ScrollView::MoveContent(Vec2 by) {
    RectTransform& content = Content();
    content.SetAnchoredPosition(content.AnchoredPosition() + by * axes_);
}

Vec2 ScrollView::NormalizedPosition() const {
    const RectTransform& viewport = Viewport();
    const RectTransform& content = Content();
    Vec2 left = viewport.GetRect().min -
                Vec2(viewport.PointToLocal(content.PointToWorld(Vec3(content.GetRect().min, 0))));
    Vec2 free = GetReach().free;
    return {free.x > 0 ? left.x / free.x : 0, free.y > 0 ? left.y / free.y : 1};
}

void ScrollView::SetNormalizedPosition(Vec2 position) {
    StopMovement();
    MoveContent((NormalizedPosition() - position) * glm::max(GetReach().free, Vec2(0)));
}

void ScrollView::OnPotentialDrag(PointerEvent&) {
    StopMovement();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    if (isDragged_) return;  // by another finger
    isDragged_ = true;
    finger_ = event.pointer;
    grabbed_ = Vec2(Viewport().PointToLocal(Vec3(event.position, 0)));
    contentStart_ = Content().AnchoredPosition();
    lastPosition_ = contentStart_;
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!isDragged_ || event.pointer != finger_) return;
    Vec2 finger(Viewport().PointToLocal(Vec3(event.position, 0)));
    MoveContent(contentStart_ + (finger - grabbed_) - Content().AnchoredPosition());
    Vec2 back = GetReach().back;
    if (back == Vec2(0)) return;
    Vec2 view = Viewport().Size();
    MoveContent(back - Vec2(Stretched(back.x, view.x), Stretched(back.y, view.y)));
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    if (event.pointer == finger_) isDragged_ = false;
}

void ScrollView::OnDisabled() {
    isDragged_ = false;
    StopMovement();
}

void ScrollView::LateUpdate() {
    if (!content_) return;
    float seconds = std::min(GetWorld().Clock().UnscaledDelta(), LongestStep);
    if (seconds > 0) {
        if (isDragged_) {
            FollowSpeed(seconds);
        } else {
            Roll(seconds);
        }
    }
    Vec2 position = Content().AnchoredPosition();
    if (position == toldPosition_) return;
    toldPosition_ = position;
    OnValueChanged.Raise(position);
}

void ScrollView::FollowSpeed(float seconds) {
    Vec2 position = Content().AnchoredPosition();
    Vec2 speed = inertia_ ? (position - lastPosition_) / seconds : Vec2(0);
    velocity_ = glm::mix(velocity_, speed, std::min(seconds * 15, 1.0f));
    lastPosition_ = position;
}

void ScrollView::Roll(float seconds) {
    const RectChanges& changes = GetWorld().Changes();
    if (velocity_ == Vec2(0) && restSize_ == changes.size && restPosition_ == Content().AnchoredPosition())
        return;
    if (Viewport().WorldRect().size.y < 1) return;  // a popup that grows can't be measured yet
    Vec2 back = GetReach().back;
    Vec2 move(0);
    for (int i = 0; i < 2; ++i) {
        if (back[i] != 0) {
            // A critically damped spring: fast back, never past the end.
            float away = -back[i];
            float pace = velocity_[i] + SpringRate * away;
            float fade = std::exp(-SpringRate * seconds);
            move[i] = (away + pace * seconds) * fade - away;
            velocity_[i] = (velocity_[i] - SpringRate * pace * seconds) * fade;
            if (std::abs(away + move[i]) < 0.5f && std::abs(velocity_[i]) < SlowestSpeed * 4) {
                move[i] = back[i];
                velocity_[i] = 0;
            }
        } else {
            velocity_[i] *= std::pow(SpeedKeptInASecond, seconds);
            if (std::abs(velocity_[i]) < SlowestSpeed) velocity_[i] = 0;
            move[i] = back[i] + velocity_[i] * seconds;
        }
    }
    MoveContent(move);
    restSize_ = changes.size;
    restPosition_ =
        velocity_ == Vec2(0) && GetReach().back == Vec2(0) ? Content().AnchoredPosition() : Vec2(NAN);
}

ScrollView& AddScrollWindow(SceneObject& window) {
    window.Add<RectMask>();
    window.Add<TapArea>();  // the gaps between the rows can be dragged too
    SceneObject& rows = Place(window.AddChild("Rows")).FillTop(0);
    return window.Add<ScrollView>(rows.Rectangle());
}

ScrollView& AddScrollList(SceneObject& window, const Arrangement& arrangement) {
    ScrollView& view = AddScrollWindow(window);
    SceneObject& rows = view.Content().Object();
    rows.Add<VerticalLayout>(arrangement);
    rows.Add<ContentSizeFitter>(false, true);
    return view;
}

}  // namespace Engine
