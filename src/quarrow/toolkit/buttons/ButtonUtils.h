// What several kinds of buttons do alike.
#pragma once

#include "quarrow/words/HapticType.h"
#include "quarrow/words/SfxType.h"

namespace Engine {
class Selectable;
}

namespace Infrastructure::ButtonUtils {

// Orange while it is pressed, green otherwise, for buttons that are one plain picture.
// Nothing in the game uses this yet: it waits for such a button.
void SetColorPressed(Engine::Selectable& selectable, bool isPressed);
// How a tap feels and sounds, as far as the device can tell.
void PlayFx(HapticType haptic, SfxType sfx);

}  // namespace Infrastructure::ButtonUtils
