#include "quarrow/toolkit/buttons/ButtonUtils.h"

#include "engine/ui/Selectable.h"
#include "quarrow/core/senses/AudioService.h"
#include "quarrow/core/senses/HapticService.h"

namespace Infrastructure::ButtonUtils {

void SetColorPressed(Engine::Selectable& selectable, bool isPressed) {
    if (Engine::Graphic* picture = selectable.TargetGraphic())
        picture->SetColor(Engine::Color::Rgb(isPressed ? 0xFFA700 : 0x36C839));
}

void PlayFx(HapticType haptic, SfxType sfx) {
    if (HapticService::Exists()) HapticService::I().Haptic(haptic);
    if (AudioService::Exists()) AudioService::I()->PlaySfx(sfx, false);
}

}  // namespace Infrastructure::ButtonUtils
