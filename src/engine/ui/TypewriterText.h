// Lets the text beside it appear letter by letter, in real time. OnTextShown comes when all is there, at the
// next frame at the earliest and for an empty text too, so that it also reaches those who subscribe after the
// start.
#pragma once

#include "engine/base/Event.h"
#include "engine/ui/Text.h"

namespace Engine {

class TypewriterText final : public Component {
public:
    explicit TypewriterText(float charactersPerSecond = 30) : charactersPerSecond_(charactersPerSecond) {}

    Event<> OnTextShown;

    // Hides the text and shows it anew from its first letter.
    void StartShowingText();
    // Shows the rest in the next frame.
    void SkipTypewriter() { shown_ = 1e9f; }

    void Update() override;

private:
    float charactersPerSecond_;
    float shown_ = 0;
    bool isShowing_ = false;
};

}  // namespace Engine
