// How a solid is told in JSON; content/things/README.md explains every field.
#include <map>

#include "bake/Solid.h"

namespace Bake {

namespace {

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
    if (name == "wavy") {
        std::vector<Vec2> outline;
        for (int side = 0; side < 4; ++side) {
            for (Vec2 p : {Vec2(-0.5f, -0.38f),
                           {-0.47f, -0.47f},
                           {-0.38f, -0.5f},
                           {-0.32f, -0.45f},
                           {-0.255f, -0.5f},
                           {-0.165f, -0.5f},
                           {-0.105f, -0.45f},
                           {-0.045f, -0.5f},
                           {0.045f, -0.5f},
                           {0.105f, -0.45f},
                           {0.165f, -0.5f},
                           {0.255f, -0.5f},
                           {0.32f, -0.45f}}) {
                for (int turn = 0; turn < side; ++turn) p = {-p.y, p.x};
                outline.push_back(p);
            }
        }
        return outline;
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

}  // namespace Bake
