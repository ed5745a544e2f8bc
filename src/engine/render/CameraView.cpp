#include "engine/render/CameraView.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

void CameraView::FitScreen(Vec2 pixels) {
    constexpr float Usual = 50;
    float taller = std::max(9.0f / 16 * pixels.y / pixels.x, 1.0f);
    screen = pixels;
    fieldOfView = 2 * glm::degrees(std::atan(taller * std::tan(glm::radians(Usual / 2))));
}

Mat4 CameraView::View() const {
    return glm::mat4_cast(glm::conjugate(rotation)) * glm::translate(Mat4(1), -position);
}

Mat4 CameraView::Projection() const {
    return glm::perspectiveLH_NO(glm::radians(fieldOfView), screen.x / screen.y, nearest, farthest);
}

float CameraView::PixelsPerUnit() const {
    return screen.y * 0.5f / std::tan(glm::radians(fieldOfView) * 0.5f);
}

Vec3 CameraView::WorldToScreen(const Vec3& world) const {
    Vec3 seen = glm::conjugate(rotation) * (world - position);
    // Exactly beside the camera there is no answer; a far one is good enough to be clamped.
    float depth = std::abs(seen.z) < 1e-6f ? 1e-6f : seen.z;
    return Vec3(screen * 0.5f + Vec2(seen) * (PixelsPerUnit() / depth), seen.z);
}

Vec3 CameraView::WorldToViewport(const Vec3& world) const {
    return WorldToScreen(world) / Vec3(screen, 1);
}

Vec3 CameraView::ScreenToWorld(const Vec3& point) const {
    Vec2 sideways = (Vec2(point) - screen * 0.5f) * (point.z / PixelsPerUnit());
    return position + rotation * Vec3(sideways, point.z);
}

Vec3 CameraView::ViewportToWorld(const Vec3& viewport) const {
    return ScreenToWorld(viewport * Vec3(screen, 1));
}

Vec3 CameraView::ScreenToPlane(Vec2 point, float height) const {
    Vec3 ray = ScreenToWorld(Vec3(point, 1)) - position;
    float distance = (height - position.y) / ray.y;
    if (!(distance > 0 && distance < farthest)) distance = farthest;
    return position + ray * distance;
}

}  // namespace Engine
