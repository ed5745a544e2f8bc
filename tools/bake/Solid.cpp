#include "bake/Solid.h"

#include <limits>

namespace Bake {

namespace {

constexpr float Far = std::numeric_limits<float>::max();

float BallDistance(Vec3 p, Vec3 radius) {
    const float k0 = glm::length(p / radius), k1 = glm::length(p / (radius * radius));
    return k1 > 1e-6f ? k0 * (k0 - 1.0f) / k1 : -std::min({radius.x, radius.y, radius.z});
}

float BoxDistance(Vec3 p, Vec3 half, float round) {
    const Vec3 q = glm::abs(p) - half + round;
    return glm::length(glm::max(q, Vec3(0))) + std::min(std::max({q.x, q.y, q.z}), 0.0f) - round;
}

// What two distances at right angles to each other make, with a round edge.
float Corner(float across, float along, float round) {
    const Vec2 q(across + round, along + round);
    return glm::length(glm::max(q, Vec2(0))) + std::min(std::max(q.x, q.y), 0.0f) - round;
}

float RodDistance(Vec3 p, Vec3 from, Vec3 to, Vec2 radii) {
    const Vec3 way = to - from;
    const float part = std::clamp(glm::dot(p - from, way) / std::max(glm::dot(way, way), 1e-6f), 0.0f, 1.0f);
    return glm::distance(p, from + way * part) - glm::mix(radii.x, radii.y, part);
}

// Distance to a closed outline. A lathe's edge along its axis is no surface: `axisFree` leaves it out.
float OutlineDistance(Vec2 p, const std::vector<Vec2>& outline, bool axisFree) {
    float nearest = Far;
    bool inside = false;
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        const Vec2 a = outline[i], b = outline[j];
        if (!axisFree || a.x > 1e-4f || b.x > 1e-4f) {
            const Vec2 edge = b - a, offset = p - a;
            const float part =
                std::clamp(glm::dot(offset, edge) / std::max(glm::dot(edge, edge), 1e-9f), 0.0f, 1.0f);
            const Vec2 gap = offset - edge * part;
            nearest = std::min(nearest, glm::dot(gap, gap));
        }
        if ((a.y > p.y) != (b.y > p.y) && p.x < (b.x - a.x) * (p.y - a.y) / (b.y - a.y) + a.x)
            inside = !inside;
    }
    return inside ? -std::sqrt(nearest) : std::sqrt(nearest);
}

float Noise(glm::ivec3 cell, int salt) {
    uint32_t h = static_cast<uint32_t>(cell.x) * 73856093u ^ static_cast<uint32_t>(cell.y) * 19349663u ^
                 static_cast<uint32_t>(cell.z) * 83492791u ^ static_cast<uint32_t>(salt) * 2654435761u;
    h = (h ^ (h >> 15)) * 2246822519u;
    h = (h ^ (h >> 13)) * 3266489917u;
    return static_cast<float>((h ^ (h >> 16)) & 0xFFFFFF) / static_cast<float>(0x1000000);
}

// Marks take their colours in turn.
Vec3 ColourOfMark(const Coat& coat, int number) {
    return coat.colours[static_cast<size_t>(number) % coat.colours.size()];
}

// One mark in each cell of a grid, moved a little; answers whether `p` lies in one.
std::optional<Vec3> DotAt(const Coat& coat, Vec3 p, float extent) {
    const float cell = extent / coat.count;
    const glm::ivec3 home(glm::floor(p / cell));
    for (int i = 0; i < 27; ++i) {
        const glm::ivec3 c = home + glm::ivec3(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1);
        const Vec3 middle =
            (Vec3(c) + 0.5f + 0.9f * (Vec3(Noise(c, 1), Noise(c, 2), Noise(c, 3)) - 0.5f)) * cell;
        if (glm::distance(p, middle) < 0.5f * coat.size * cell)
            return ColourOfMark(coat, static_cast<int>(Noise(c, 4) * 1000));
    }
    return std::nullopt;
}

float SmoothUnion(float a, float b, float blend) {
    if (blend <= 0) return std::min(a, b);
    const float h = std::max(blend - std::abs(a - b), 0.0f) / blend;
    return std::min(a, b) - h * h * blend * 0.25f;
}

}  // namespace

float Shape::Distance(Vec3 p) const {
    switch (kind) {
        case ShapeKind::Ball:
            return BallDistance(p, 0.5f * size);
        case ShapeKind::Box:
            return BoxDistance(p, 0.5f * size, round);
        case ShapeKind::Cylinder:
            return Corner(glm::length(Vec2(p.x, p.z * size.x / size.z)) - 0.5f * size.x,
                          std::abs(p.y) - 0.5f * size.y, round);
        case ShapeKind::Ring:
            return glm::length(Vec2(glm::length(Vec2(p.x, p.z)) - 0.5f * (size.x - size.y), p.y)) -
                   0.5f * size.y;
        case ShapeKind::Rod:
            return RodDistance(p, from, to, 0.5f * Vec2(size.x, size.y));
        case ShapeKind::Lathe:
            return OutlineDistance(
                       {square ? std::max(std::abs(p.x), std::abs(p.z)) : glm::length(Vec2(p.x, p.z)), p.y},
                       outline, true) -
                   round;
        case ShapeKind::Plate:
            return Corner(OutlineDistance({p.x, p.z}, outline, false), std::abs(p.y) - 0.5f * size.y, round);
    }
    return Far;
}

Vec3 Shape::ColourAt(Vec3 p, Vec3 normal) const {
    Vec3 result = colour;
    const float extent = std::max({size.x, size.y, size.z});
    const float angle = std::atan2(p.z, p.x) / (2 * Pi) + 0.5f;
    const float radius = glm::length(Vec2(p.x, p.z));
    for (const Coat& coat : coats) {
        if (coat.upOnly && normal.y < 0.5f) continue;
        switch (coat.kind) {
            case Coat::Kind::Stripes: {
                const float place = (p[coat.axis] / extent + 0.5f) * coat.count;
                const float number = std::floor(place);
                if (place - number < coat.size) result = ColourOfMark(coat, static_cast<int>(number) + 1000);
                break;
            }
            case Coat::Kind::Dots:
                if (const auto dot = DotAt(coat, p, extent)) result = *dot;
                break;
            case Coat::Kind::Icing: {
                const float edge =
                    coat.from - coat.wave * (0.5f + 0.32f * std::sin(angle * 2 * Pi * coat.count) +
                                             0.18f * std::sin(angle * 2 * Pi * (coat.count + 3) + 1));
                if (p.y > edge) result = coat.colours[0];
                break;
            }
            case Coat::Kind::Inset:
                if (OutlineDistance({p.x, p.z}, outline, false) < -coat.size) result = coat.colours[0];
                break;
            case Coat::Kind::Rings:
                if (radius < coat.size) result = coat.colours[0];
                break;
            case Coat::Kind::Wedges: {
                // Segments of a cut fruit: round-cornered, with a thin skin between them.
                const float place = angle * coat.count;
                const float middle = std::abs(place - std::floor(place) - 0.5f);
                const float gap = 0.045f * coat.size;
                const bool inside = (0.5f - middle) * 2 * Pi / coat.count * radius > gap && radius > gap * 2;
                if (inside && radius < coat.size * (1.0f - 0.10f * std::pow(2 * middle, 4.0f)))
                    result = coat.colours[0];
                break;
            }
            case Coat::Kind::Swirl: {
                const float place = (angle + radius / extent * coat.wave) * coat.count;
                const float number = std::floor(place);
                if (place - number < coat.size) result = ColourOfMark(coat, static_cast<int>(number) + 1000);
                break;
            }
        }
    }
    return result;
}

Solid::Hit Solid::Evaluate(Vec3 at) const {
    Hit hit{Far, nullptr};
    float nearest = Far;
    for (const Shape& shape : shapes_) {
        const float distance = shape.Distance(glm::conjugate(shape.turn) * (at - shape.at));
        if (shape.cut) {
            if (-distance > hit.distance && !shape.bare) hit.shape = &shape;
            hit.distance = std::max(hit.distance, -distance);
            nearest = std::max(nearest, -distance);
            continue;
        }
        if (distance < nearest) {
            nearest = distance;
            hit.shape = &shape;
        }
        hit.distance = SmoothUnion(hit.distance, distance, shape.blend);
    }
    return hit;
}

Vec3 Solid::ColourAt(Vec3 at, Vec3 normal) const {
    const Shape* shape = Evaluate(at).shape;
    const Quat back = glm::conjugate(shape->turn);
    return shape->ColourAt(back * (at - shape->at), back * normal);
}

}  // namespace Bake
