#include "quarrow/toolkit/lists/ScrollElementList.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Place.h"
#include "engine/ui/UiSystem.h"
#include "quarrow/toolkit/tweens/BroTween.h"
#include "quarrow/toolkit/ui/RectTransformExtensions.h"

namespace Infrastructure {

using namespace Engine;

namespace {

// How far a flag, a badge or a shadow may stand out of its row.
constexpr float Overhang = 100;

}  // namespace

void ScrollElementBase::SetInSight(bool isInSight) {
    if (isInSight_ == isInSight) return;
    isInSight_ = isInSight;
    group_->SetAlpha(isInSight ? 1 : 0);
    group_->SetBlocksRaycasts(isInSight);
}

void ScrollElementListBase::Insert(ScrollElementBase& element, int index) {
    SceneObject& object = element.Object();
    if (object.Parent() != &ElementsRoot()) object.SetParent(ElementsRoot(), false);
    element.group_ = &object.Add<CanvasGroup>();
    elements_.emplace_back(element);
    Move(element, index);
}

void ScrollElementListBase::Move(ScrollElementBase& element, int index) {
    auto from = std::ranges::find(elements_, &element, &Ref<ScrollElementBase>::Get);
    if (from == elements_.end()) return;
    auto last = static_cast<int>(elements_.size()) - 1;
    if (index < 0 || index > last) index = last;
    auto to = elements_.begin() + index;
    from < to ? std::rotate(from, from + 1, to + 1) : std::rotate(to, from, from + 1);
    // One that is pinned elsewhere finds its place when it comes back.
    if (element.Object().Parent() == &ElementsRoot()) element.Object().SetSiblingIndex(index);
}

void ScrollElementListBase::Remove(ScrollElementBase& element) {
    std::erase(elements_, &element);
    element.Object().Destroy();
}

void ScrollElementListBase::RemoveAll() {
    for (const Ref<ScrollElementBase>& element : elements_) {
        if (element) element->Object().Destroy();
    }
    elements_.clear();
    for (SceneObject* child : ElementsRoot().Children()) child->Destroy();
}

void ScrollElementListBase::Stack(bool isReversed) {
    if (elements_.empty()) return;
    const Edges& padding = spec_.padding;
    float height = isReversed ? padding.bottom : padding.top;
    for (const Ref<ScrollElementBase>& element : elements_) {
        if (!element->Object().ActiveSelf()) continue;
        float own = element->RectHeight();
        Place place(*element);
        if (isReversed) {
            place.FillBottom(own, {padding.left, padding.right, 0, height});
        } else {
            place.FillTop(own, {padding.left, padding.right, height, 0});
        }
        element->SetAnchoredPositionDefault(element->GetRectTransform().AnchoredPosition());
        height += own + (element == elements_.back() ? 0 : spec_.spacing);
    }
    height += isReversed ? padding.top : padding.bottom;

    Stacking stacking = isReversed ? Stacking::FromBottom : Stacking::FromTop;
    RectTransform& content = scrollRect_->Content();
    float scrolled = stacking == stacking_ ? content.AnchoredPosition().y : 0;
    stacking_ = stacking;
    isReversed ? Place(content.Object()).FillBottom(height) : Place(content.Object()).FillTop(height);
    content.SetAnchoredPosition({0, scrolled});
}

// The gap before the row is left out, so that it can be seen.
float ScrollElementListBase::GetTotalHeightToIdx(int idx) const {
    float height = stacking_ == Stacking::FromBottom ? spec_.padding.bottom : spec_.padding.top;
    for (size_t i = 0; i < std::min(static_cast<size_t>(idx), elements_.size() - 1); ++i) {
        if (elements_[i]->Object().ActiveSelf())
            height += elements_[i]->RectHeight() + (i > 0 ? spec_.spacing : 0);
    }
    return height;
}

float ScrollElementListBase::GetPosition(int elementIdx, float offset) const {
    if (elementIdx <= 0 || elements_.empty() || stacking_ == Stacking::None) return 0;
    float farthest = scrollRect_->Content().Size().y - ViewportHeight();
    float position = GetTotalHeightToIdx(elementIdx) - offset;
    if (stacking_ == Stacking::FromTop) return std::clamp(position, 0.0f, std::max(farthest, 0.0f));
    return std::max(-farthest, std::min(-position, 0.0f));
}

void ScrollElementListBase::Scroll(bool isAnimated, Vec2 to) {
    scrollTween_.Kill();
    SetScrollEnabled(false);
    if (isAnimated) {
        scrollTween_ = GetScrollTween(to, spec_.scrollDuration)
                           .SetEase(spec_.ease)
                           .OnComplete(*this, [this] { SetScrollEnabled(true); })
                           .Play();
    } else {
        scrollRect_->Content().SetAnchoredPosition(to);
        SetScrollEnabled(true);
    }
}

BroTweenBase& ScrollElementListBase::GetScrollTween(Vec2 to, float duration) {
    return BroTween::AnchoredPosition(scrollRect_->Content(), to, duration).SetUpdate(true);
}

void ScrollElementListBase::SetScrollEnabled(bool isEnabled) {
    if (isScrollEnabled_ == isEnabled) return;
    isScrollEnabled_ = isEnabled;
    scrollRect_->SetEnabled(isEnabled);
    if (!isEnabled) return;
    tellsShown_ = true;
    seen_ = {};
    for (const Ref<ScrollElementBase>& element : elements_) element->isInsideScreen_ = false;
}

Vec2 ScrollElementListBase::GetFutureLocalYPositionInViewport(const RectTransform& viewportRoot,
                                                              const RectTransform& targetRect,
                                                              float futureContentPosY) const {
    const RectTransform& content = scrollRect_->Content();
    const Transform& window = *content.Parent();
    float way = futureContentPosY - content.AnchoredPosition().y;
    Vec3 move = window.PointToWorld({0, way, 0}) - window.Position();
    return Vec2(viewportRoot.PointToLocal(targetRect.Position() + move));
}

void ScrollElementListBase::OnEnabled() {
    UiSystem& ui = Object().FindAbove<Canvas>()->GetUi();
    beforeRender_ = ui.OnBeforeRender.Subscribe([this] { LookAround(); });
    seen_ = {};
}

void ScrollElementListBase::OnDisabled() {
    beforeRender_.Dispose();
    // Else the list could not be dragged when it comes again.
    if (!scrollTween_.IsValid() || Object().IsDestroyed()) return;
    scrollTween_.Kill();
    SetScrollEnabled(true);
}

void ScrollElementListBase::LookAround() {
    if (Object().IsDestroyed()) return;
    const RectChanges& now = GetWorld().Changes();
    if (now.place == seen_.place && now.size == seen_.size && now.order == seen_.order) return;
    seen_ = now;
    const RectTransform& content = scrollRect_->Content();
    const RectTransform& viewport = scrollRect_->Viewport();
    // The window as the rows see it.
    float up = viewport.PointToLocal(content.Position()).y;
    float bottom = viewport.GetRect().min.y - up, top = viewport.GetRect().Max().y - up;
    // A handler may change the list.
    for (size_t i = 0; i < elements_.size(); ++i) {
        ScrollElementBase* element = elements_[i].Get();
        if (!element || !element->Object().IsActive()) continue;
        const RectTransform& rect = element->GetRectTransform();
        bool isInside, isInSight = true;
        if (element->Object().Parent() == &content.Object()) {
            Rect own = rect.GetRect();
            float foot = rect.LocalPosition().y + own.min.y, head = foot + own.size.y;
            isInside = head > bottom && foot < top;
            isInSight = head + Overhang > bottom && foot - Overhang < top;
        } else {  // pinned over the list
            isInside = Overlaps(rect, viewport);
        }
        element->SetInSight(isInSight);
        if (!tellsShown_ || !element->checksPosition_ || element->isInsideScreen_ == isInside) continue;
        element->isInsideScreen_ = isInside;
        if (isInside) element->HandleShown();
    }
}

}  // namespace Infrastructure
