#include "quarrow/toolkit/buttons/ButtonUtils.h"

#include "engine/ui/Selectable.h"
#include "quarrow/core/senses/Senses.h"

namespace Infrastructure::ButtonUtils {

void SetColorPressed(Engine::Selectable& selectable, bool isPressed) {
    if (Engine::Graphic* picture = selectable.TargetGraphic())
        picture->SetColor(Engine::Color::Rgb(isPressed ? 0xFFA700 : 0x36C839));
}

void PlayFx(HapticType haptic, SfxType sfx) {
    Feel(sfx, haptic);
}

}  // namespace Infrastructure::ButtonUtils
