#include "bake/Preview.h"

#include <limits>

#include "bake/PictureTools.h"

namespace Bake {

namespace {

constexpr int Samples = 3;

// Tables in place of powers: a sheet has millions of pixels.
const std::array<float, 256>& LinearTable() {
    static const auto table = [] {
        std::array<float, 256> values{};
        for (int i = 0; i < 256; ++i) values[i] = ToLinear(Vec3(static_cast<float>(i) / 255.0f)).x;
        return values;
    }();
    return table;
}

Vec3 SampleSkin(const Picture& skin, Vec2 uv) {
    const float x =
        std::clamp(uv.x * static_cast<float>(skin.width) - 0.5f, 0.0f, static_cast<float>(skin.width - 1));
    const float y =
        std::clamp(uv.y * static_cast<float>(skin.height) - 0.5f, 0.0f, static_cast<float>(skin.height - 1));
    const int x0 = std::min(static_cast<int>(x), skin.width - 2),
              y0 = std::min(static_cast<int>(y), skin.height - 2);
    const float fx = x - static_cast<float>(x0), fy = y - static_cast<float>(y0);
    auto at = [&](int px, int py) {
        const uint8_t* pixel = skin.At(px, py);
        return Vec3(LinearTable()[pixel[0]], LinearTable()[pixel[1]], LinearTable()[pixel[2]]);
    };
    return glm::mix(glm::mix(at(x0, y0), at(x0 + 1, y0), fx),
                    glm::mix(at(x0, y0 + 1), at(x0 + 1, y0 + 1), fx), fy);
}

// Half-Lambert sun, sky and ground, and a small glint; together near 1.1, or yellows wash out.
Vec3 Light(Vec3 albedo, Vec3 normal, Vec3 toEye) {
    const Vec3 toSun = glm::normalize(Vec3(-0.45f, 1.0f, -0.1f));
    const float wrapped = 0.5f + 0.5f * glm::dot(normal, toSun);
    const Vec3 sun = Vec3(0.78f, 0.74f, 0.68f) * wrapped * wrapped;
    const Vec3 sky = glm::mix(Vec3(0.28f, 0.22f, 0.30f), Vec3(0.36f, 0.38f, 0.42f), 0.5f + 0.5f * normal.y);
    const float glint = std::pow(std::max(glm::dot(normal, glm::normalize(toSun + toEye)), 0.0f), 48.0f);
    return albedo * (sun + sky) + Vec3(0.22f * glint);
}

struct Camera {
    Vec3 right, up, toEye;

    explicit Camera(const View& view) {
        const float e = view.elevation * Pi / 180.0f, t = view.turn * Pi / 180.0f;
        right = Vec3(std::cos(t), 0, std::sin(t));
        const Vec3 away(-std::sin(t), 0, std::cos(t));
        toEye = Vec3(0, std::sin(e), 0) - away * std::cos(e);
        up = Vec3(0, std::cos(e), 0) + away * std::sin(e);
    }
    Vec3 Project(Vec3 p) const { return {glm::dot(p, right), glm::dot(p, up), glm::dot(p, toEye)}; }
};

}  // namespace

Picture Render(const Mesh& mesh, const Picture& skin, int size, const View& view) {
    const Camera camera(view);
    std::vector<Vec3> places;
    Vec2 low(std::numeric_limits<float>::max()), high(std::numeric_limits<float>::lowest());
    for (const Vertex& vertex : mesh.vertices) {
        const Vec3 place = places.emplace_back(camera.Project(vertex.position));
        low = glm::min(low, Vec2(place));
        high = glm::max(high, Vec2(place));
    }
    const int fine = size * Samples;
    const float scale = static_cast<float>(fine) * view.fill / std::max(high.x - low.x, high.y - low.y);
    const Vec2 middle = 0.5f * (low + high);
    for (Vec3& place : places) {
        place.x = (place.x - middle.x) * scale + 0.5f * static_cast<float>(fine);
        place.y = 0.5f * static_cast<float>(fine) - (place.y - middle.y) * scale;
    }

    Picture picture(fine, fine);
    std::vector<float> depth(static_cast<size_t>(fine) * fine, std::numeric_limits<float>::lowest());
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const std::array<int, 3> corner{mesh.indices[i], mesh.indices[i + 1], mesh.indices[i + 2]};
        const Vec3 a = places[corner[0]], b = places[corner[1]], c = places[corner[2]];
        const float area = (b.x - a.x) * (c.y - a.y) - (c.x - a.x) * (b.y - a.y);
        if (area >= 0) continue;  // counter-clockwise ones face us; rows run down
        const int x0 = static_cast<int>(std::min({a.x, b.x, c.x})),
                  x1 = static_cast<int>(std::max({a.x, b.x, c.x})) + 1;
        const int y0 = static_cast<int>(std::min({a.y, b.y, c.y})),
                  y1 = static_cast<int>(std::max({a.y, b.y, c.y})) + 1;
        for (int y = std::max(y0, 0); y <= std::min(y1, fine - 1); ++y) {
            for (int x = std::max(x0, 0); x <= std::min(x1, fine - 1); ++x) {
                const Vec2 p(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
                const float wa = ((b.x - p.x) * (c.y - p.y) - (c.x - p.x) * (b.y - p.y)) / area;
                const float wb = ((c.x - p.x) * (a.y - p.y) - (a.x - p.x) * (c.y - p.y)) / area;
                const float wc = 1.0f - wa - wb;
                if (wa < 0 || wb < 0 || wc < 0) continue;
                const float z = wa * a.z + wb * b.z + wc * c.z;
                float& nearest = depth[static_cast<size_t>(y) * fine + x];
                if (z <= nearest) continue;
                nearest = z;
                const Vertex &va = mesh.vertices[corner[0]], &vb = mesh.vertices[corner[1]],
                             &vc = mesh.vertices[corner[2]];
                const Vec3 normal = glm::normalize(va.normal * wa + vb.normal * wb + vc.normal * wc);
                const Vec3 albedo = SampleSkin(skin, va.uv * wa + vb.uv * wb + vc.uv * wc);
                const Vec3 colour = ToSrgb(Light(albedo, normal, camera.toEye));
                uint8_t* pixel = picture.At(x, y);
                for (int k = 0; k < 3; ++k) pixel[k] = static_cast<uint8_t>(colour[k] * 255.0f + 0.5f);
                pixel[3] = 255;
            }
        }
    }
    return Resize(picture, size, size);
}

Picture RenderSheet(std::span<const SheetEntry> entries, int tile, int columns) {
    const int rows = (static_cast<int>(entries.size()) + columns - 1) / columns;
    Picture sheet(columns * tile, rows * tile);
    for (int y = 0; y < sheet.height; ++y) {
        for (int x = 0; x < sheet.width; ++x) {
            const Vec3 colour = (x / tile + y / tile) % 2 ? Vec3(0x91, 0xD6, 0xF4) : Vec3(0x85, 0xCC, 0xED);
            BlendPixel(sheet.At(x, y), colour / 255.0f, 1.0f);
        }
    }
    const Vec3 shadow = Vec3(0x1B, 0x1F, 0x5C) / 255.0f;
    for (size_t i = 0; i < entries.size(); ++i) {
        const Picture thing = Render(*entries[i].mesh, *entries[i].skin, tile, {62, 0, 0.82f});
        const int left = static_cast<int>(i) % columns * tile, top = static_cast<int>(i) / columns * tile;
        const int drop = tile / 24;
        for (int y = 0; y < tile; ++y) {
            for (int x = 0; x < tile; ++x) {
                float cover = 0;
                for (int dy = -2; dy <= 2; ++dy) {
                    for (int dx = -2; dx <= 2; ++dx) {
                        const int sx = x - drop / 2 + dx * 2, sy = y - drop + dy * 2;
                        if (sx >= 0 && sy >= 0 && sx < tile && sy < tile) cover += thing.At(sx, sy)[3];
                    }
                }
                BlendPixel(sheet.At(left + x, top + y), shadow, 0.4f * cover / (25 * 255.0f));
            }
        }
        for (int y = 0; y < tile; ++y) {
            for (int x = 0; x < tile; ++x) {
                const uint8_t* pixel = thing.At(x, y);
                BlendPixel(sheet.At(left + x, top + y), Vec3(pixel[0], pixel[1], pixel[2]) / 255.0f,
                           static_cast<float>(pixel[3]) / 255.0f);
            }
        }
    }
    return sheet;
}

}  // namespace Bake
