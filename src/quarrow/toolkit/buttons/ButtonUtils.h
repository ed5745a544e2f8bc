// What several kinds of buttons do alike.
#pragma once

namespace Engine {
class Selectable;
}

namespace Infrastructure::ButtonUtils {

// Orange while it is pressed, green otherwise, for buttons that are one plain picture.
void SetColorPressed(Engine::Selectable& selectable, bool isPressed);

}  // namespace Infrastructure::ButtonUtils
