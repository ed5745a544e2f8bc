// What several kinds of buttons do alike.
#pragma once

namespace Engine {
class Selectable;
}

namespace Infrastructure::ButtonUtils {

// Orange while it is pressed, green otherwise, for buttons that are one plain picture.
// Nothing in the game uses this yet: it waits for such a button.
void SetColorPressed(Engine::Selectable& selectable, bool isPressed);

}  // namespace Infrastructure::ButtonUtils
