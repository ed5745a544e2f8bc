// The pass's button in the menu: it fills up towards the next step, and counts the rewards to be taken.
#pragma once

#include "quarrow/toolkit/tweens/BroTweenSafe.h"
#include "quarrow/toolkit/widgets/Widget.h"

namespace Features::SeasonPass {

class SeasonPassWidget final : public MainMenu::Widget {
public:
    using Widget::Widget;

    void SetLocked(bool isLocked);
    // At once, or from what it shows now.
    void SetProgress(float share);
    void PlayAnimatedProgress(float share);
    // None for 0.
    void SetNotifierCount(int count);

    void OnDestroyed() override { progress_.Kill(); }

private:
    float shown_ = 0;
    Infrastructure::BroTweenSafe progress_;
};

SeasonPassWidget& BuildSeasonPassWidget(Engine::SceneObject& widget);

}  // namespace Features::SeasonPass
