// A list of rows that scrolls, for screens that keep hold of their rows: they move them, jump to them, and
// hear when one is tapped or comes into sight. What only scrolls needs no more than AddScrollList.
//
//     auto& offers = AddScrollElementList<Offer>(AddBoardWindow(tray), {.spacing = Style::RowGap});
//     click_ = offers.OnElementClicked.Subscribe([this](const Offer& offer, RectTransform&) { Buy(offer); });
//     for (const Offer& offer : all) offers.AddElement(AddOfferRow(offers.ElementsRoot(), offer));
//     offers.RefreshVerticalLayout();                     // once, after all changes
//     offers.Scroll(false, {0, offers.GetPosition(3)});   // from now on it tells what comes into sight
//
// Rows may be of any height. Those out of sight cost nothing, so a thousand scroll like ten.
#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/UiPart.h"
#include "quarrow/toolkit/lists/ScrollElement.h"
#include "quarrow/toolkit/tweens/BroTweenBase.h"

namespace Infrastructure {

struct ScrollListSpec {
    Engine::Edges padding = {};
    float spacing = 0;
    // Of an animated scroll.
    Ease ease = Ease::InOutExpo;
    float scrollDuration = 1;
};

class ScrollElementListBase : public Engine::Component {
public:
    Engine::ScrollView& ScrollRect() const { return *scrollRect_; }
    // The rows' parent, which scrolls.
    Engine::SceneObject& ElementsRoot() const { return scrollRect_->Content().Object(); }
    float VerticalSpacing() const { return spec_.spacing; }
    float ViewportHeight() const { return scrollRect_->Viewport().Size().y; }

    // Stacks the rows that are switched on, the first one at the top, or at the bottom.
    void RefreshVerticalLayout() { Stack(false); }
    void RefreshVerticalLayoutReversed() { Stack(true); }

    // The content's height above the viewport at which a row stands `offset` below the viewport's upper edge,
    // or above its lower one in a list from the bottom; as near to it as the list reaches.
    float GetPosition(int elementIdx, float offset = 0) const;
    // Brings the content there. The player's finger has to wait meanwhile.
    void Scroll(bool isAnimated, Engine::Vec2 to);
    // The same for a sequence of the caller's own, who sets the ease; on unscaled time.
    BroTweenBase& GetScrollTween(Engine::Vec2 to, float duration);
    // Whether it can be dragged. Each time this is switched on, the rows in sight are told anew.
    void SetScrollEnabled(bool isEnabled);

    // Where a row would stand in `viewportRoot` with the content at that height.
    Engine::Vec2 GetFutureLocalYPositionInViewport(const Engine::RectTransform& viewportRoot,
                                                   const Engine::RectTransform& targetRect,
                                                   float futureContentPosY) const;

    void OnEnabled() override;
    void OnDisabled() override;

protected:
    ScrollElementListBase(Engine::ScrollView& scrollRect, const ScrollListSpec& spec)
        : scrollRect_(scrollRect), spec_(spec) {}

    // An index that is not in the list is its end.
    void Insert(ScrollElementBase& element, int index);
    void Remove(ScrollElementBase& element);
    void Move(ScrollElementBase& element, int index);
    void RemoveAll();

    std::vector<Engine::Ref<ScrollElementBase>> elements_;

private:
    enum class Stacking : uint8_t { None, FromTop, FromBottom };
    void Stack(bool isReversed);
    float GetTotalHeightToIdx(int idx) const;
    // Hides the rows that can't be seen, and tells of those that have come into sight.
    void LookAround();

    Engine::Ref<Engine::ScrollView> scrollRect_;
    ScrollListSpec spec_;
    Stacking stacking_ = Stacking::None;
    BroTweenSafe scrollTween_;
    Engine::Subscription beforeRender_;
    Engine::RectChanges seen_;
    bool isScrollEnabled_ = true;
    bool tellsShown_ = false;
};

template <class T>
class ScrollElementList final : public ScrollElementListBase {
public:
    ScrollElementList(Engine::ScrollView& scrollRect, const ScrollListSpec& spec)
        : ScrollElementListBase(scrollRect, spec) {}

    // A row was tapped; its rectangle is where a popup or tooltip about it points to.
    Engine::Event<const T&, Engine::RectTransform&> OnElementClicked;
    Engine::Event<const T&> OnElementShown;

    int Count() const { return static_cast<int>(elements_.size()); }
    ScrollElement<T>& Element(int index) const {
        return static_cast<ScrollElement<T>&>(*elements_.at(static_cast<size_t>(index)));
    }
    // At the end, unless the index is one of the list's. It stands nowhere before the next refresh.
    void AddElement(ScrollElement<T>& element, int index = -1) {
        element.list_ = *this;
        Insert(element, index);
    }
    // Destroys it.
    void RemoveElement(ScrollElement<T>& element) { Remove(element); }
    void MoveElementToIndex(ScrollElement<T>& element, int index) { Move(element, index); }
    // Destroys all that stands in the list, also what is no row of it.
    void Clear() { RemoveAll(); }
};

template <class T>
void ScrollElement<T>::HandleClick() {
    if (list_) list_->OnElementClicked.Raise(datasource_, GetRectTransform());
}
template <class T>
void ScrollElement<T>::HandleShown() {
    if (list_) list_->OnElementShown.Raise(datasource_);
}

template <class T>
ScrollElementList<T>& AddScrollElementList(Engine::ScrollView& window, const ScrollListSpec& spec = {}) {
    return window.Object().Add<ScrollElementList<T>>(window, spec);
}

}  // namespace Infrastructure
