#include "quarrow/toolkit/pools/FloatingText.h"

#include "engine/ui/CanvasGroup.h"
#include "quarrow/toolkit/tweens/FloatingTextAnimator.h"
#include "quarrow/toolkit/ui/Texts.h"

namespace Infrastructure::Pool {

PoolableFloatingText::PoolableFloatingText(const Pieces& pieces)
    : canvasGroup_(pieces.canvasGroup),
      textAnimator_(pieces.textAnimator),
      countTxt_(pieces.countTxt),
      plate_(pieces.plate) {}

void PoolableFloatingText::Show(std::string text, Engine::Vec2 position, float scale, bool isAnchorPos) {
    plate_ ? plate_->SetText(std::move(text)) : countTxt_->SetText(std::move(text));
    if (isAnchorPos) {
        GetRectTransform().SetAnchoredPosition(position);
    } else {
        GetTransform().SetPosition({position, 0});
    }
    GetTransform().SetLocalScale(scale);
    textAnimator_->StartPlay();
    canvasGroup_->SetAlpha(1);
}

void PoolableFloatingText::ForceStop() {
    if (!IsInPool()) textAnimator_->StopPlay();
}

void PoolableFloatingText::OnCreate() {
    Object().SetActive(true);
    textAnimator_->Bind({}, [this] { ReleaseToPool(); });
}

void PoolableFloatingText::OnPoolRelease() {
    canvasGroup_->SetAlpha(0);
    textAnimator_->ResetState();
}

}  // namespace Infrastructure::Pool
