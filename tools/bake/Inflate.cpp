#include "bake/Inflate.h"

#include "bake/Field.h"

namespace Bake {

namespace {

constexpr int FieldSize = 128;
constexpr int GridSize = 52;
constexpr float FilmAtRim = 2.5f;  // what blurring leaves at the edge of the silhouette
constexpr float Step = static_cast<float>(FieldSize - 1) / GridSize;

// The square of the height over the middle plane, in cells. Its slope stays finite at the rim, so that
// normals turn smoothly from the upper to the lower side.
Field SquaredHeight(const Field& silhouette, const Cushion& cushion) {
    if (cushion.thickness <= 0.0f) {
        Field squared = FilmOver(silhouette);
        const float scale = 0.7f * cushion.plumpness;
        Blur(squared, 2);
        for (float& u : squared.values) u = (u - FilmAtRim) * scale * scale;
        return squared;
    }
    const float half = 0.5f * cushion.thickness * FieldSize;
    Field squared = DistanceInside(silhouette);
    Blur(squared, 2);
    for (float& d : squared.values) {
        const float inwards = 1.0f - std::min(d / half, 1.0f);
        d = half * half * (1.0f - inwards * inwards);
    }
    Blur(squared, 2);
    for (float& d : squared.values) d -= FilmAtRim;
    return squared;
}

class Builder {
public:
    explicit Builder(const Field& squared) : squared_(squared) {}

    FineMesh Build() {
        for (int y = 0; y < GridSize; ++y) {
            for (int x = 0; x < GridSize; ++x) AddCell(x, y);
        }
        return std::move(mesh_);
    }

private:
    struct Corner {
        uint32_t upper, lower;
    };

    static Vec2 Node(int x, int y) { return Vec2(x, y) * Step; }
    bool Inside(int x, int y) const { return squared_.Sample(Node(x, y)) > 0; }

    void AddCell(int x, int y) {
        const std::array<glm::ivec2, 4> corners{{{x, y}, {x + 1, y}, {x + 1, y + 1}, {x, y + 1}}};
        std::array<Corner, 8> outline{};
        size_t count = 0;
        for (size_t i = 0; i < 4; ++i) {
            const glm::ivec2 here = corners[i], next = corners[(i + 1) % 4];
            const bool inside = Inside(here.x, here.y);
            if (inside) outline[count++] = Surface(here);
            if (inside != Inside(next.x, next.y)) outline[count++] = Rim(here, next);
        }
        for (size_t i = 2; i < count; ++i) {
            // Picture rows run towards the player: this order is clockwise from above.
            Add(outline[0].upper, outline[i].upper, outline[i - 1].upper);
            Add(outline[0].lower, outline[i - 1].lower, outline[i].lower);
        }
    }

    void Add(uint32_t a, uint32_t b, uint32_t c) {
        if (a != b && b != c && c != a) mesh_.indices.insert(mesh_.indices.end(), {a, b, c});
    }

    Corner Surface(glm::ivec2 node) {
        const auto [found, isNew] = nodes_.try_emplace(node.y * (GridSize + 1) + node.x);
        if (isNew) {
            const Vec2 at = Node(node.x, node.y);
            const float height = std::sqrt(std::max(squared_.Sample(at), 0.01f));
            found->second = {AddVertex(at, height), AddVertex(at, -height)};
        }
        return found->second;
    }

    Corner Rim(glm::ivec2 a, glm::ivec2 b) {
        if (a.x > b.x || a.y > b.y) std::swap(a, b);
        const int key = (a.y * (GridSize + 1) + a.x) * 2 + (a.x == b.x ? 1 : 0);
        const auto [found, isNew] = rims_.try_emplace(key);
        if (isNew) {
            Vec2 inner = Node(a.x, a.y), outer = Node(b.x, b.y);
            if (!Inside(a.x, a.y)) std::swap(inner, outer);
            for (int i = 0; i < 8; ++i) {
                const Vec2 middle = 0.5f * (inner + outer);
                (squared_.Sample(middle) > 0 ? inner : outer) = middle;
            }
            const uint32_t vertex = AddVertex(inner, 0.0f);
            found->second = {vertex, vertex};
        }
        return found->second;
    }

    uint32_t AddVertex(Vec2 at, float height) {
        const Vec2 slope = squared_.Gradient(at);
        Vec3 normal(-0.5f * slope.x, height, 0.5f * slope.y);
        normal = glm::dot(normal, normal) > 1e-8f ? glm::normalize(normal) : Vec3(0, height < 0 ? -1 : 1, 0);
        // A little inwards, or the rim shows what lies beside the picture.
        const Vec2 middle(0.5f * FieldSize);
        const Vec2 uv = (middle + (at + 0.5f - middle) * 0.99f) / static_cast<float>(FieldSize);
        mesh_.vertices.push_back({Vec3(at.x, height, -at.y), normal, uv});
        return static_cast<uint32_t>(mesh_.vertices.size() - 1);
    }

    const Field& squared_;
    std::unordered_map<int, Corner> nodes_, rims_;
    FineMesh mesh_;
};

}  // namespace

Widest WidestPlaceOf(const Picture& picture) {
    constexpr int Size = 64;
    const Field film = FilmOver(SilhouetteOf(picture, Size));
    const size_t top = static_cast<size_t>(std::ranges::max_element(film.values) - film.values.begin());
    return {(Vec2(top % Size, top / Size) + 0.5f) / static_cast<float>(Size),
            std::sqrt(film.values[top]) / Size};
}

FineMesh Inflate(const Picture& picture, const Cushion& cushion) {
    const Field squared = SquaredHeight(SilhouetteOf(picture, FieldSize), cushion);
    return Builder(squared).Build();
}

}  // namespace Bake
