/*
 * Counts letters up in unscaled time each frame and lifts the limit once all are shown.
 */
#include "engine/ui/TypewriterText.h"

namespace Engine {

void TypewriterText::StartShowingText() {
    Object().Get<Text>().SetMaxVisibleCharacters(0);
    shown_ = 0;
    isShowing_ = true;
}

void TypewriterText::Update() {
    if (!isShowing_) return;
    Text& text = Object().Get<Text>();
    shown_ += charactersPerSecond_ * GetWorld().Clock().UnscaledDelta();
    isShowing_ = shown_ < static_cast<float>(text.CharacterCount());
    text.SetMaxVisibleCharacters(isShowing_ ? static_cast<int>(shown_) : INT32_MAX);
    // isShowing_ is already false here, so a listener may call StartShowingText again at once.
    if (!isShowing_) OnTextShown.Raise();
}

}  // namespace Engine
