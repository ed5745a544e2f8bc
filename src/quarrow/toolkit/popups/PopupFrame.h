// What the layout of nearly every popup begins with: the screen behind it grows dim, and the content grows
// from the middle. Returns the content, as large as the screen; put the tray into it.
//
//     SceneObject& tray = Place(AddPopupContent(popup).AddChild("Tray")).Size(900, 1100);
#pragma once

namespace Engine {
class SceneObject;
}

namespace Infrastructure {

Engine::SceneObject& AddPopupContent(Engine::SceneObject& popup);
// The same for a moment that deserves a place of its own: rays of light, and nothing shows through.
Engine::SceneObject& AddStageContent(Engine::SceneObject& popup);

}  // namespace Infrastructure
