#include "engine/base/Math.h"

namespace Engine {

Quat FromEuler(Vec3 degrees) {
    Vec3 r = glm::radians(degrees);
    return glm::angleAxis(r.y, Vec3(0, 1, 0)) * glm::angleAxis(r.x, Vec3(1, 0, 0)) *
           glm::angleAxis(r.z, Vec3(0, 0, 1));
}

Vec3 ToEuler(const Quat& q) {
    // The rotation is Ry * Rx * Rz; its matrix gives the three angles, with z taken as 0 when x points
    // straight up or down and the other two can't be told apart.
    glm::mat3 m = glm::mat3_cast(q);
    float sinX = std::clamp(-m[2][1], -1.0f, 1.0f);
    Vec3 r;
    r.x = std::asin(sinX);
    if (std::abs(sinX) < 0.99999f) {
        r.y = std::atan2(m[2][0], m[2][2]);
        r.z = std::atan2(m[0][1], m[1][1]);
    } else {
        r.y = std::atan2(-m[0][2], m[0][0]);
        r.z = 0;
    }
    r = glm::degrees(r);
    for (int i = 0; i < 3; ++i) {
        if (r[i] < 0) r[i] += 360.0f;
        if (r[i] >= 360.0f) r[i] -= 360.0f;
    }
    return r;
}

}  // namespace Engine
