// Shows models over the interface, such as coins that fly to their counter. Put them into World() at points
// that this service gives; they are drawn only between Acquire and Release.
//
//     overlay.Acquire(this);
//     Vec3 start = overlay.RectTransformToWorldPointOverlay3DCamera(area, {0, 0}, 1);
//     coin.Add<ModelRenderer>(overlay.World(), model);
//     ...
//     overlay.Release(this);
#pragma once

#include <vector>

#include "engine/base/Math.h"

namespace Engine {
class RectTransform;
class RenderWorld;
class WorldImage;
}  // namespace Engine

namespace Infrastructure {

class GraphicsQualityHandler;
class MainUIProvider;

class Overlay3dCameraService {
public:
    Overlay3dCameraService(const MainUIProvider& uiProvider,
                           const GraphicsQualityHandler& graphicsQualityHandler);

    void Initialize();
    // Releases the overlay for all users; what is shown stays until the next release.
    void Deinitialize() { users_.clear(); }
    // After a change of the graphics level.
    void Overlay3DCameraRefreshRt();

    // The same user may hold it several times, and lets go as often.
    void Acquire(const void* user);
    void Release(const void* user);

    Engine::RenderWorld& World() const;
    // What lies under a point of the interface, so far behind the nearest that the camera sees.
    Engine::Vec3 RectTransformToWorldPointOverlay3DCamera(const Engine::RectTransform& rect,
                                                          Engine::Vec2 localPoint, float distance) const;

private:
    Engine::WorldImage& rtImage_;
    const GraphicsQualityHandler& graphicsQualityHandler_;
    std::vector<const void*> users_;
};

}  // namespace Infrastructure
