#include "bake/Solid.h"

#include <limits>
#include <map>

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

std::vector<Vec2> Curve(int points, const std::function<Vec2(float)>& at) {
    std::vector<Vec2> outline;
    for (int i = 0; i < points; ++i)
        outline.push_back(at(2 * Pi * static_cast<float>(i) / static_cast<float>(points)));
    return outline;
}

// Outlines that have a name, 1 wide and 1 deep, their tops away from the player.
std::vector<Vec2> NamedOutline(const std::string& name) {
    if (name == "heart") {
        return Curve(40, [](float t) {
            const float x = std::pow(std::sin(t), 3.0f);
            const float z = 13 * std::cos(t) - 5 * std::cos(2 * t) - 2 * std::cos(3 * t) - std::cos(4 * t);
            return Vec2(0.5f * x, (z + 2.5f) / 29.0f);
        });
    }
    if (name == "star") {
        return Curve(10, [i = 0](float t) mutable {
            const float radius = i++ % 2 ? 0.29f : 0.53f;
            return radius * Vec2(std::sin(t), std::cos(t));
        });
    }
    if (name == "fish") {
        return {{-0.5f, 0},     {-0.38f, 0.2f},  {-0.18f, 0.3f},  {0.05f, 0.26f}, {0.25f, 0.1f},
                {0.42f, 0.28f}, {0.5f, 0.24f},   {0.44f, 0},      {0.5f, -0.24f}, {0.42f, -0.28f},
                {0.25f, -0.1f}, {0.05f, -0.26f}, {-0.18f, -0.3f}, {-0.38f, -0.2f}};
    }
    if (name == "apple") {
        return Curve(48, [](float t) {
            const float dent =
                0.09f * std::exp(-8.0f * t * t) + 0.09f * std::exp(-8.0f * (t - 2 * Pi) * (t - 2 * Pi));
            const float foot = 0.04f * std::exp(-10.0f * (t - Pi) * (t - Pi));
            return (0.5f - dent - foot) * Vec2(1.04f * std::sin(t), std::cos(t));
        });
    }
    if (name == "pear") {
        return Curve(40, [](float t) {
            const float z = std::cos(t);
            return Vec2(std::sin(t) * (0.37f - 0.17f * z - 0.06f * z * z * z), 0.5f * z);
        });
    }
    if (name == "berry") {
        return Curve(40, [](float t) {
            const float z = std::cos(t);
            return Vec2(std::sin(t) * (0.39f + 0.16f * z), 0.5f * z - 0.04f * std::sin(t) * std::sin(t));
        });
    }
    if (name == "triangle") return {{-0.5f, -0.5f}, {0.5f, -0.5f}, {0, 0.5f}};
    if (name == "trapezoid") return {{-0.5f, -0.5f}, {0.5f, -0.5f}, {0.28f, 0.5f}, {-0.28f, 0.5f}};
    if (name == "half-disc") {
        return Curve(24, [](float t) {
            return Vec2(0.5f * std::cos(0.5f * t * 24 / 23), std::sin(0.5f * t * 24 / 23) - 0.5f);
        });
    }
    if (name == "flower") {
        return Curve(
            60, [](float t) { return (0.44f + 0.06f * std::cos(8 * t)) * Vec2(std::cos(t), std::sin(t)); });
    }
    throw std::runtime_error(fmt::format("no outline is called '{}'", name));
}

Vec3 PaintFrom(const Json& json) {
    const Color colour = ColourFrom(json);
    return {colour.r, colour.g, colour.b};
}

Vec3 TripleFrom(const Json& json) {
    return {json.at(0).get<float>(), json.at(1).get<float>(), json.at(2).get<float>()};
}

std::vector<Vec2> PointsFrom(const Json& json) {
    std::vector<Vec2> points;
    for (const Json& point : json) points.push_back(PairFrom(point));
    return points;
}

// Cuts the corners of a lathe's profile; its ends stay where they are.
std::vector<Vec2> Soften(const std::vector<Vec2>& profile) {
    std::vector<Vec2> soft{profile.front()};
    for (size_t i = 0; i + 1 < profile.size(); ++i) {
        if (i > 0) soft.push_back(glm::mix(profile[i], profile[i + 1], 0.25f));
        if (i + 2 < profile.size()) soft.push_back(glm::mix(profile[i], profile[i + 1], 0.75f));
    }
    soft.push_back(profile.back());
    return soft;
}

Coat CoatFrom(const Json& json) {
    static const std::map<std::string, Coat::Kind> Kinds{
        {"stripes", Coat::Kind::Stripes}, {"dots", Coat::Kind::Dots},   {"icing", Coat::Kind::Icing},
        {"rings", Coat::Kind::Rings},     {"inset", Coat::Kind::Inset}, {"wedges", Coat::Kind::Wedges},
        {"swirl", Coat::Kind::Swirl}};
    Coat coat;
    for (const auto& [field, value] : json.items()) {
        if (const auto kind = Kinds.find(field); kind != Kinds.end()) {
            coat.kind = kind->second;
            if (value.is_string())
                coat.colours.push_back(PaintFrom(value));
            else
                for (const Json& colour : value) coat.colours.push_back(PaintFrom(colour));
        } else if (field == "across") {
            coat.axis = static_cast<int>(std::string("xyz").find(value.get<std::string>()));
            if (coat.axis < 0 || coat.axis > 2) throw std::runtime_error("stripes run across x, y or z");
        } else if (field == "count") {
            coat.count = value.get<float>();
        } else if (field == "size") {
            coat.size = value.get<float>();
        } else if (field == "from") {
            coat.from = value.get<float>();
        } else if (field == "wave") {
            coat.wave = value.get<float>();
        } else if (field == "top") {
            coat.upOnly = value.get<bool>();
        } else {
            UnknownField(field);
        }
    }
    if (coat.colours.empty()) throw std::runtime_error("a coat needs a kind and a colour");
    return coat;
}

// Copies that a shape asks for.
struct Copies {
    bool mirror = false;
    int around = 1;
    int row = 1;
    Vec3 step{0};
};

void ReadSize(Shape& shape, const std::string& kind, const Json& value) {
    if (kind == "ball") {
        shape.kind = ShapeKind::Ball;
        shape.size = value.is_number() ? Vec3(value.get<float>()) : TripleFrom(value);
    } else if (kind == "box") {
        shape.kind = ShapeKind::Box;
        shape.size = value.is_number() ? Vec3(value.get<float>()) : TripleFrom(value);
    } else if (kind == "cylinder") {
        shape.kind = ShapeKind::Cylinder;
        shape.size = {value.at(0).get<float>(), value.at(1).get<float>(), value.at(0).get<float>()};
    } else if (kind == "ring") {
        shape.kind = ShapeKind::Ring;
        shape.size = {value.at(0).get<float>(), value.at(1).get<float>(), value.at(0).get<float>()};
    } else if (kind == "rod") {
        shape.kind = ShapeKind::Rod;
        shape.size = value.is_number() ? Vec3(value.get<float>()) : Vec3(PairFrom(value), 0);
    } else if (kind == "lathe") {
        shape.kind = ShapeKind::Lathe;
        shape.outline = PointsFrom(value);
        Vec2 reach(0);
        for (Vec2 point : shape.outline) reach = glm::max(reach, glm::abs(point));
        shape.size = 2.0f * Vec3(reach.x, reach.y, reach.x);
    } else {
        shape.kind = ShapeKind::Plate;
        shape.outline = value.is_string() ? NamedOutline(value.get<std::string>()) : PointsFrom(value);
    }
}

bool IsShapeKind(const std::string& field) {
    constexpr std::array Kinds{"ball", "box", "cylinder", "ring", "rod", "lathe", "plate"};
    return std::ranges::any_of(Kinds, [&](const char* kind) { return field == kind; });
}

Shape ShapeFrom(const Json& json, Copies& copies) {
    Shape shape;
    bool known = false, bare = true;
    for (const auto& [field, value] : json.items()) {
        if (IsShapeKind(field)) {
            ReadSize(shape, field, value);
            known = true;
        } else if (field == "size") {
            shape.size = TripleFrom(value);
        } else if (field == "soft") {
            for (int i = 0; i < value.get<int>(); ++i) shape.outline = Soften(shape.outline);
        } else if (field == "round") {
            shape.round = value.get<float>();
        } else if (field == "from") {
            shape.from = TripleFrom(value);
        } else if (field == "to") {
            shape.to = TripleFrom(value);
        } else if (field == "at") {
            shape.at = TripleFrom(value);
        } else if (field == "turn") {
            shape.turn = FromEuler(TripleFrom(value));
        } else if (field == "blend") {
            shape.blend = value.get<float>();
        } else if (field == "cut") {
            shape.cut = value.get<bool>();
        } else if (field == "colour") {
            shape.colour = PaintFrom(value);
            bare = false;
        } else if (field == "coats") {
            for (const Json& coat : value) shape.coats.push_back(CoatFrom(coat));
        } else if (field == "square") {
            shape.square = value.get<bool>();
        } else if (field == "mirror") {
            copies.mirror = value.get<bool>();
        } else if (field == "around") {
            copies.around = value.get<int>();
        } else if (field == "row") {
            copies.row = value.at(0).get<int>();
            copies.step = {value.at(1).get<float>(), value.at(2).get<float>(), value.at(3).get<float>()};
        } else {
            UnknownField(field);
        }
    }
    const bool hasInset =
        std::ranges::any_of(shape.coats, [](const Coat& c) { return c.kind == Coat::Kind::Inset; });
    if (hasInset && shape.kind != ShapeKind::Plate)
        throw std::runtime_error("only a plate can have an inset");
    if (!known) throw std::runtime_error("a part of a solid needs a shape");
    if (shape.kind == ShapeKind::Plate) {
        for (Vec2& point : shape.outline) point *= Vec2(shape.size.x, shape.size.z);
    }
    shape.bare = bare;
    return shape;
}

}  // namespace

Solid Solid::FromJson(const Json& parts, Vec3 pose) {
    Solid solid;
    const Quat whole = FromEuler(pose);
    auto add = [&](Shape shape, const Quat& turn) {
        shape.at = whole * (turn * shape.at);
        shape.turn = whole * turn * shape.turn;
        solid.shapes_.push_back(std::move(shape));
    };
    for (const Json& part : parts) {
        Copies copies;
        const Shape shape = ShapeFrom(part, copies);
        for (int i = 0; i < copies.row; ++i) {
            Shape moved = shape;
            moved.at += copies.step * (static_cast<float>(i) - 0.5f * static_cast<float>(copies.row - 1));
            for (int k = 0; k < copies.around; ++k) {
                const float turn = 360.0f * static_cast<float>(k) / static_cast<float>(copies.around);
                add(moved, FromEuler({0, turn, 0}));
            }
            if (copies.mirror) {
                // Shapes are their own mirror image but for their place and turn.
                moved.at.x = -moved.at.x;
                moved.from.x = -moved.from.x;
                moved.to.x = -moved.to.x;
                moved.turn = Quat(moved.turn.w, moved.turn.x, -moved.turn.y, -moved.turn.z);
                add(moved, NoRotation);
            }
        }
    }
    if (solid.shapes_.empty()) throw std::runtime_error("a solid needs at least one shape");
    return solid;
}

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
