// Shows models over the interface, such as coins that fly to their counter. Put them into World() at points that this
// service gives; they are drawn only while somebody holds the overlay.
//
//     overlay.Acquire(this);
//     Vec3 start = overlay.RectTransformToWorldPointOverlay3DCamera(area, {0, 0}, 1);
//     coin.Add<ModelRenderer>(overlay.World(), model);
//     ...
//     overlay.Release(this);
#pragma once

#include <vector>

#include "engine/ui/WorldImage.h"

namespace Infrastructure {

class MainUIProvider;

// The picture itself, which fills the screen.
class Overlay3dView final : public Engine::WorldImage {
public:
    Overlay3dView();
    Engine::RenderWorld& World() { return world; }
    const Engine::CameraView& Camera();
};

class Overlay3dCameraService {
public:
    explicit Overlay3dCameraService(const MainUIProvider& uiProvider);

    // The same user may hold it several times, and lets go as often.
    void Acquire(const void* user);
    void Release(const void* user);

    Engine::RenderWorld& World() const { return view_.World(); }
    // What lies under a point of the interface, so far behind the nearest that the camera sees.
    Engine::Vec3 RectTransformToWorldPointOverlay3DCamera(const Engine::RectTransform& rect,
                                                          Engine::Vec2 localPoint, float distance) const;

private:
    Overlay3dView& view_;
    std::vector<const void*> users_;
};

}  // namespace Infrastructure
