// Lets a plain Engine::Button shake and sound when it is clicked. A CustomButton does so by itself: prefer
// that one.
// Nothing in the game uses this yet: it waits for such a button.
#pragma once

#include "engine/ui/Selectable.h"
#include "quarrow/core/senses/Senses.h"

namespace Infrastructure {

class ButtonVibration final : public Engine::Component {
public:
    explicit ButtonVibration(Engine::Button& targetButton, HapticType hapticOnClick = HapticType::Selection,
                             SfxType sfx = SfxType::ClickUI)
        : click_(targetButton.OnClick.Subscribe([=] { Feel(sfx, hapticOnClick); })) {}

private:
    Engine::Subscription click_;
};

}  // namespace Infrastructure
