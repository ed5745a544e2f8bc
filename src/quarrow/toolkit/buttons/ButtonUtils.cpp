/*
 * Colours a button's target graphic by whether it is pressed; a button without one stays as it is.
 */
#include "quarrow/toolkit/buttons/ButtonUtils.h"

#include "engine/ui/Selectable.h"

namespace Infrastructure::ButtonUtils {

void SetColorPressed(Engine::Selectable& selectable, bool isPressed) {
    if (Engine::Graphic* picture = selectable.TargetGraphic())
        picture->SetColor(Engine::Color::Rgb(isPressed ? 0xFFA700 : 0x36C839));
}

}  // namespace Infrastructure::ButtonUtils
