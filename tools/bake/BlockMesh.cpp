#include "bake/BlockMesh.h"

namespace Bake {

namespace {

// Flat sides catch the light as if they bulged a little: what is moulded looks soft.
constexpr float Bulge = 0.28f;
constexpr size_t MostBlocks = 24;  // a thinned mesh needs fewer triangles than many little blocks

// A plate with more corners has a wavy or round outline.
bool IsWavy(const Shape& shape) {
    return shape.kind == ShapeKind::Plate && shape.outline.size() > 10;
}

bool IsBlock(const Shape& shape) {
    constexpr float SlightBlend = 0.03f, SmallBall = 0.21f;
    if (shape.blend > SlightBlend) return false;
    if (shape.kind == ShapeKind::Plate) {
        // The rounding must leave something of every side.
        for (size_t i = 0, j = shape.outline.size() - 1; i < shape.outline.size(); j = i++) {
            if (glm::distance(shape.outline[i], shape.outline[j]) < 0.25f * shape.round) return false;
        }
        return true;
    }
    return shape.kind == ShapeKind::Box || shape.kind == ShapeKind::Cylinder ||
           (shape.kind == ShapeKind::Ball && shape.size.x < SmallBall);
}

// So shallow a cut that the skin alone can show it.
bool IsDimple(const Shape& shape) {
    return shape.cut && std::min({shape.size.x, shape.size.y, shape.size.z}) < 0.11f;
}

// How many chords an arc needs so as to be off by at most `error`.
int ChordsOf(float angle, float radius, float error) {
    const float half = std::acos(1 - std::min(error / std::max(radius, 1e-6f), 1.0f));
    return std::max(static_cast<int>(std::ceil(0.5f * angle / half)), 1);
}

// A corner of a block's outline, seen from above. A sharp one stands there twice, lit from either side.
struct Rim {
    Vec2 middle;  // of its rounding
    Vec2 out;     // the way from there to the outline
    Vec2 light;
    Vec2 bulge;  // how the light on the flat side leans there
};

std::vector<Rim> RoundRim(float width, float round, float error) {
    std::vector<Rim> rim;
    const int sides = 2 * std::max(ChordsOf(Pi, 0.5f * width, error), 3);
    const float inner = 0.5f * width - round;
    for (int i = 0; i < sides; ++i) {
        const float turn = 2 * Pi * static_cast<float>(i) / static_cast<float>(sides);
        const Vec2 out(std::cos(turn), std::sin(turn));
        rim.push_back({out * inner, out, out, inner > 1e-3f ? out : Vec2(0)});
    }
    return rim;
}

std::vector<Rim> BoxRim(Vec2 size, float round, float error) {
    std::vector<Rim> rim;
    const int chords = ChordsOf(0.5f * Pi, round, 2 * error);
    for (int quarter = 0; quarter < 4; ++quarter) {
        const Vec2 corner(quarter == 0 || quarter == 3 ? 1 : -1, quarter < 2 ? 1 : -1);
        for (int i = 0; i <= chords; ++i) {
            const float part = static_cast<float>(i) / static_cast<float>(chords);
            const float turn = 0.5f * Pi * (static_cast<float>(quarter) + part);
            const Vec2 out(std::cos(turn), std::sin(turn));
            rim.push_back({corner * (0.5f * size - round), out, out, glm::normalize(corner)});
        }
    }
    return rim;
}

float Cross(Vec2 a, Vec2 b) {
    return a.x * b.y - a.y * b.x;
}

std::vector<Rim> PlateRim(const Shape& shape, float round) {
    std::vector<Vec2> outline = shape.outline;
    const size_t count = outline.size();
    float area = 0;
    for (size_t i = 0; i < count; ++i) area += Cross(outline[i], outline[(i + 1) % count]);
    if (area < 0) std::ranges::reverse(outline);
    std::vector<Rim> rim;
    for (size_t i = 0; i < count; ++i) {
        const Vec2 here = outline[i];
        const Vec2 in = glm::normalize(here - outline[(i + count - 1) % count]),
                   on = glm::normalize(outline[(i + 1) % count] - here);
        const Vec2 before(in.y, -in.x), after(on.y, -on.x);
        const Vec2 out = (before + after) / (1 + glm::dot(before, after));
        const Vec2 bulge = here * (2 / shape.size.x);
        if (IsWavy(shape)) {
            rim.push_back({here - out * round, out, glm::normalize(out), bulge});
        } else {
            for (Vec2 light : {before, after}) rim.push_back({here - out * round, out, light, bulge});
        }
    }
    return rim;
}

std::vector<Rim> RimOf(const Shape& shape, float round, float error) {
    if (shape.kind == ShapeKind::Box) return BoxRim({shape.size.x, shape.size.z}, round, error);
    if (shape.kind == ShapeKind::Plate) return PlateRim(shape, round);
    return RoundRim(shape.size.x, round, error);
}

// How far the corners of an upper edge look up. The light carries most of the edge's roundness; a small
// knob is a single dome to it.
std::vector<float> EdgeOf(const Shape& shape, float round, float error) {
    const bool isRound = shape.kind == ShapeKind::Cylinder || shape.kind == ShapeKind::Ball;
    if ((isRound && shape.size.x < 25 * error) || IsWavy(shape)) return {0.25f * Pi};
    const int chords = ChordsOf(0.5f * Pi, round, 3.5f * error);
    std::vector<float> edge;
    for (int i = 0; i <= chords; ++i)
        edge.push_back(0.5f * Pi * static_cast<float>(i) / static_cast<float>(chords));
    return edge;
}

// Cuts ears off an outline until nothing is left. It may have a corner several times.
std::vector<std::array<size_t, 3>> Triangulate(const std::vector<Vec2>& outline) {
    std::vector<size_t> left;
    for (size_t i = 0; i < outline.size(); ++i) {
        if (glm::distance(outline[i], outline[(i + 1) % outline.size()]) > 1e-5f) left.push_back(i);
    }
    std::vector<std::array<size_t, 3>> triangles;
    for (size_t i = 0, missed = 0; left.size() > 2 && missed < left.size(); ++i) {
        const size_t n = left.size();
        const std::array<size_t, 3> ear{left[(i + n - 1) % n], left[i % n], left[(i + 1) % n]};
        const Vec2 a = outline[ear[0]], b = outline[ear[1]], c = outline[ear[2]];
        const bool isEar = Cross(b - a, c - b) > 0 && std::ranges::none_of(left, [&](size_t other) {
                               const Vec2 p = outline[other];
                               return other != ear[0] && other != ear[1] && other != ear[2] &&
                                      Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 &&
                                      Cross(a - c, p - c) >= 0;
                           });
        ++missed;
        if (!isEar) continue;
        triangles.push_back(ear);
        left.erase(left.begin() + static_cast<ptrdiff_t>(i % n));
        missed = 0;
    }
    return triangles;
}

// Between rings of corners, `places` telling where each lies in the mesh, and over the flat sides at both ends.
void AddFaces(FineMesh& mesh, const std::vector<uint32_t>& places, const std::vector<Vec2>& flat) {
    auto add = [&](size_t a, size_t b, size_t c) {
        const Vec3 from = mesh.vertices[places[a]].position;
        const Vec3 facing =
            glm::cross(mesh.vertices[places[c]].position - from, mesh.vertices[places[b]].position - from);
        if (glm::dot(facing, facing) > 1e-12f)
            mesh.indices.insert(mesh.indices.end(), {places[a], places[b], places[c]});
    };
    const size_t around = flat.size(), top = places.size() - around;
    for (size_t low = 0; low < top; low += around) {
        for (size_t i = 0; i < around; ++i) {
            const size_t next = (i + 1) % around;
            add(low + i, low + next, low + around + next);
            add(low + i, low + around + next, low + around + i);
        }
    }
    for (const auto& [a, b, c] : Triangulate(flat)) {
        add(a, c, b);
        add(top + a, top + b, top + c);
    }
}

// Rings of corners from the lower flat side up to the upper one.
FineMesh MeshOf(Shape shape, float error) {
    // A ball is a cylinder that is all edge, pressed into its form.
    const Vec3 whole = shape.kind == ShapeKind::Ball
                           ? Vec3(std::max({shape.size.x, shape.size.y, shape.size.z}))
                           : shape.size;
    const Vec3 pressed = shape.size / whole;
    if (shape.kind == ShapeKind::Ball) shape.round = 0.5f * whole.x;
    shape.size = whole;
    float round =
        std::clamp(shape.round, 0.25f * error, 0.5f * std::min({shape.size.x, shape.size.y, shape.size.z}));
    const std::vector<float> edge = EdgeOf(shape, round, error);
    if (edge.size() == 2) round *= 0.8f;  // a single slope lies partly inside the roundness, partly outside
    const std::vector<Rim> rim = RimOf(shape, round, error);
    std::vector<float> rings;
    for (size_t i = edge.size(); i > 0; --i) rings.push_back(-edge[i - 1]);
    rings.insert(rings.end(), edge.begin(), edge.end());

    FineMesh mesh;
    std::vector<uint32_t> places;  // some fall together
    std::vector<Vec2> flat;
    for (size_t ring = 0; ring < rings.size(); ++ring) {
        const float up = std::sin(rings[ring]), across = std::cos(rings[ring]);
        const float height = (ring < edge.size() ? -1.0f : 1.0f) * (0.5f * shape.size.y - round) + up * round;
        for (const Rim& at : rim) {
            const Vec2 place = at.middle + at.out * (across * round);
            const Vec2 light = across > 1e-3f ? at.light * across : at.bulge * Bulge;
            if (ring + 1 == rings.size()) flat.push_back(place);
            const Vertex vertex{shape.at + shape.turn * (Vec3(place.x, height, place.y) * pressed),
                                shape.turn * glm::normalize(Vec3(light.x, up, light.y) / pressed), Vec2(0)};
            const auto known = std::ranges::find_if(mesh.vertices, [&](const Vertex& other) {
                return glm::distance(other.position, vertex.position) < 1e-4f &&
                       glm::distance(other.normal, vertex.normal) < 1e-4f;
            });
            places.push_back(static_cast<uint32_t>(known - mesh.vertices.begin()));
            if (known == mesh.vertices.end()) mesh.vertices.push_back(vertex);
        }
    }
    AddFaces(mesh, places, flat);
    return mesh;
}

float DistanceTo(const Shape& shape, Vec3 at) {
    return shape.Distance(glm::conjugate(shape.turn) * (at - shape.at));
}

}  // namespace

std::optional<FineMesh> MeshOfBlocks(const Solid& solid, float error) {
    const std::vector<Shape>& shapes = solid.Shapes();
    const bool isPlain = std::ranges::all_of(
        shapes, [](const Shape& shape) { return shape.cut ? IsDimple(shape) : IsBlock(shape); });
    if (!isPlain || shapes.size() > MostBlocks) return std::nullopt;

    std::vector<std::pair<const Shape*, FineMesh>> made;
    for (const Shape& shape : shapes) {
        const bool isSpeck = shape.kind == ShapeKind::Ball && shape.size.x < 8 * error;
        if (shape.cut || isSpeck) continue;  // the skin shows them
        FineMesh mesh = MeshOf(shape, error);
        // Nor is there more to see of what hardly stands out of another.
        const bool isFlush = std::ranges::any_of(made, [&](const auto& other) {
            return std::ranges::all_of(mesh.vertices, [&](const Vertex& vertex) {
                return DistanceTo(*other.first, vertex.position) < 1.7f * error;
            });
        });
        if (!isFlush) made.emplace_back(&shape, std::move(mesh));
    }

    FineMesh all;
    for (const auto& [shape, mesh] : made) {
        const auto first = static_cast<uint32_t>(all.vertices.size());
        all.vertices.insert(all.vertices.end(), mesh.vertices.begin(), mesh.vertices.end());
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            const std::array<Vec3, 3> corners{mesh.vertices[mesh.indices[i]].position,
                                              mesh.vertices[mesh.indices[i + 1]].position,
                                              mesh.vertices[mesh.indices[i + 2]].position};
            // Only plates have dents: what has its corners in another block is hidden.
            const bool isHidden = std::ranges::any_of(made, [&](const auto& other) {
                const bool hides = other.first != shape && other.first->kind != ShapeKind::Plate;
                return hides && std::ranges::all_of(corners, [&](Vec3 corner) {
                           return DistanceTo(*other.first, corner) < -error;
                       });
            });
            if (isHidden) continue;
            for (size_t k = i; k < i + 3; ++k) all.indices.push_back(first + mesh.indices[k]);
        }
    }
    return all;
}

}  // namespace Bake
