/*
 * Shows a pooled text or plate at a point, kept within the safe area, and lets its animator decide
 * when it goes back. Show fills, measures, places and clamps before it starts the animation, whose
 * end releases the item.
 */
#include "quarrow/toolkit/pools/FloatingText.h"

#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Text.h"
#include "quarrow/toolkit/main_ui/CanvasHelper.h"
#include "quarrow/toolkit/tweens/FloatingTextAnimator.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Infrastructure::Pool {

namespace {

constexpr float EdgeMargin = 10;  // in pixels

}  // namespace

PoolableFloatingText::PoolableFloatingText(const Pieces& pieces)
    : canvasGroup_(pieces.canvasGroup),
      textAnimator_(pieces.textAnimator),
      countTxt_(pieces.countTxt),
      plate_(pieces.plate) {}

void PoolableFloatingText::Show(std::string text, Engine::Vec2 position, float scale, bool isAnchorPos) {
    Engine::RectTransform& own = GetRectTransform();
    if (plate_) {
        plate_->SetText(std::move(text));
        own.SetSize(plate_->GetRectTransform().Size());
    } else {
        countTxt_->SetText(std::move(text));
        const Engine::Vec2 room = countTxt_->GetRectTransform().Size();
        // Shrinks to the words, but never beyond the room: in 1000 by 160, words of 300 by 80 take
        // 300 by 80, and a width of 1400 is cut to 1000. The clamping below works on this size.
        own.SetSize(glm::min(countTxt_->PreferredSize(), room));
    }
    own.SetLocalScale(scale);
    isAnchorPos ? own.SetAnchoredPosition(position) : own.SetPosition({position, 0});
    // Whole sentences, also beside something at the screen's edge.
    own.SetPosition(CanvasHelper::GetClampedPositionToSafeArea(own, EdgeMargin));
    textAnimator_->StartPlay();
    canvasGroup_->SetAlpha(1);
}

void PoolableFloatingText::ForceStop() {
    if (!IsInPool()) textAnimator_->StopPlay();
}

void PoolableFloatingText::OnCreate() {
    Object().SetActive(true);
    // Bound once, serves each later Show.
    textAnimator_->Bind({}, [this] { ReleaseToPool(); });
}

void PoolableFloatingText::OnPoolRelease() {
    canvasGroup_->SetAlpha(0);
    textAnimator_->ResetState();
}

}  // namespace Infrastructure::Pool
